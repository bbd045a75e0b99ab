type Bag = Record<string, any>;

const types = () => ({
  articles: {} as Bag,
  cats: {} as Bag,
  offers: {} as Bag,
  headings: {} as Bag,
  headers: {} as Bag,
  bars: {} as Bag,
  splash_buttons: {} as Bag,
  hotels: {} as Bag,
  basketItems: {} as Bag,
});

/**
 * What elements look like and do, by element type and then by template; `_all` serves all of a type, or of every type.
 * Plug-ins add to the registries at any time, so they are read anew for each element.
 */
export const registries = {
  /** Build the parts of an element. */
  templates: { ...types() },
  /** What taps do, by environment. */
  bindings: { ...types() },
  /** What bindings call. */
  methods: { _all: {} as Bag, ...types() },
  /** Called with the view of an article. */
  mounted: { _all: {} as Bag, ...types() },
  updated: { _all: {} as Bag, ...types() },
  created: { _all: {} as Bag, ...types() },
  watchers: { _all: {} as Bag, ...types() },
  /** What the data of a view holds beside its row. */
  properties: { ...types(), bars: { bars: { pending_counter: 0, finished_counter: 0 } } as Bag },
};
