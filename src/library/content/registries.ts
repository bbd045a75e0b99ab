import { articles } from './articles/registry';
import { bottomBar } from './bottom-bar/registry';
import { categoryTemplates } from './categories/templates';
import { methods } from './every-element/methods';
import { groupTiles } from './group-tiles/registry';
import { header } from './header/registry';
import { headings } from './headings/registry';
import { offerTemplates } from './offers/templates';
import { splashButtonMethods } from './splash-button';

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

/** Beside what single templates bring, these have members for all of a type, and for all elements. */
const levels = () => ({
  ...types(),
  _all: {} as Bag,
  articles: { _all: {} } as Bag,
  cats: { _all: {} } as Bag,
  offers: { _all: {} } as Bag,
});

/**
 * What elements look like and do, by element type and then by template; `_all` serves all of a type, or of every type.
 * Plug-ins add to the registries at any time, so they are read anew for each element.
 */
export const registries = {
  /** Build the parts of an element. */
  templates: {
    ...types(),
    articles: articles.templates,
    cats: categoryTemplates,
    offers: offerTemplates,
    headings: headings.templates,
    headers: header.templates,
    bars: bottomBar.templates,
    hotels: groupTiles.templates,
  },
  /** What taps do, by environment. */
  bindings: {
    ...types(),
    articles: articles.bindings,
    headings: headings.bindings,
    headers: header.bindings,
  },
  /** What bindings call. */
  methods: {
    ...levels(),
    _all: methods,
    articles: articles.methods,
    headings: headings.methods,
    headers: header.methods,
    bars: bottomBar.methods,
    splash_buttons: { _all: splashButtonMethods },
    hotels: groupTiles.methods,
  },
  /** Called with the instance of an article. */
  mounted: { ...types(), articles: articles.mounted, _all: {} as Bag },
  updated: { ...types(), _all: {} as Bag },
  created: { ...types(), _all: {} as Bag },
  watchers: { ...levels(), articles: articles.watchers as Bag },
  /** What the data of an instance holds beside its row. */
  properties: { ...types(), bars: { bars: { pending_counter: 0, finished_counter: 0 } } as Bag },
};
