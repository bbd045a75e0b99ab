/*
 * Offers buttons that open forms in dialogs with different layouts, widths and stored values, and
 * one form that stands directly in the page. The buttons share `open`, which builds a new form at
 * each click and, on saving, closes it and shows the collected values as JSON. Column sets for new
 * entries pass through `forNew`; those opened with stored data carry `edit` instead.
 */
import FORMS from '../../platform/demo/harbour-kitchen/forms.json';
import type { Columns, FormOptions, Group } from '../../src/deferred/forms/definition';

const { btn, div } = vrel.ele;

/**
 * Gives each column `new: 1` in a copy, leaving the definition passed in unchanged. The flag comes
 * before the spread, so a column that sets its own `new` keeps it.
 */
const forNew = (columns: Columns): Columns =>
  Object.fromEntries(Object.entries(columns).map(([key, column]) => [key, { new: 1, ...column }]));

const BOOKING = forNew({
  guest: { type: 'text', label: 'Guest', required: 1, helper: 'As it stands on the <b>booking</b>.' },
  email: { type: 'text', label: 'E-mail', validate: 'email', input_icon: 'ion-email' },
  zip: { type: 'text', label: 'ZIP', formWidth: '30%', mobileWidth: '30%' },
  city: { type: 'text', label: 'City', formWidth: '70%', mobileWidth: '70%' },
  children: { type: 'boolean', label: 'With children', helper: 'We bring high chairs.', show_helper: 1 },
  ages: { type: 'text', label: 'Their ages', required: 1, dependency: [{ children: 1 }] },
  wishes: { type: 'text', label: 'Wishes', collapse: 1, formWidth: '100%' },
  price: { type: 'text', label: 'Price of the menu', onNull: { label: 'As on the card' } },
  code: { type: 'text', label: 'Voucher', required: 1, icon: 'kesto-icon-voucher', formWidth: '100%' },
});

/**
 * Each `collection` lists keys of `BOOKING`, and together they name all of its columns. A column
 * added there needs a place here as well.
 */
const GROUPS: Record<string, Group> = {
  general: { collection: ['guest', 'email', 'zip', 'city'] },
  content: { collection: ['children', 'ages', 'wishes'] },
  price: { collection: ['price', 'code'] },
};

/** Opens a form whose values, once they are right, stand in a dialog of their own. */
function open(
  title: string,
  columns: Columns,
  groups: Record<string, Group>,
  options: FormOptions,
  data?: object,
): void {
  // `form` is declared further down, which works because this function runs only on saving, when
  // the constructor has long returned.
  const saved = (values: object): void => {
    form.close();
    // `text` inserts the JSON as plain text, so markup typed into a field is shown as it was
    // typed.
    vrel.modal.new('Values', $('<pre class="kit-values">').text(JSON.stringify(values, null, 1)), true);
  };
  // `!!data` tells the form whether it has stored values: true for the visit and the party, false
  // for the bookings and the dish. The options are copied, so the form receives an object of its
  // own and not the shared entry of `LAYOUTS`.
  const form = new vrel.form(title, columns, data, groups, saved, !!data, { ...options });
  form.onDelete = form.close;
  form.show();
}

const VISIT = { name: 'Mira Keller', email: 'mira.keller@example.com', country: 'CH', again: 0, stars: 4 };

const CACHED = { type: 'localCache', localCache_scope: 'kitTables', edit: 1 };

/**
 * The options of `house` and `room` come from `kitTables`, which form-fields.ts sets on `window`.
 * `onChange` names the `room` column and the `house` key that each room carries.
 */
const PARTY: Columns = {
  deleted: { type: 'delete', name: 'deleted', edit: 1 },
  house: { ...CACHED, label: 'House', localCache: 'houses', onChange: { room: 'house' } },
  room: { ...CACHED, label: 'Room', localCache: 'rooms' },
  occasion: { type: 'select', label: 'Occasion', values: { Birthday: 'Birthday' }, create_new: 1, edit: 1 },
  menu: { type: 'select', label: 'Menu', values: { fish: 'Fish', garden: 'Garden' }, edit: 1 },
  host: { type: 'select', label: 'Host', values: { mira: 'Mira', jon: 'Jon' }, readonly: 1, edit: 1 },
  review: {
    type: 'json',
    name: 'review',
    label: 'Afterwards',
    edit: 1,
    jsonData: {
      stars: { type: 'iconrating', label: 'Rating', required: 1, edit: 1 },
      words: { type: 'text', label: 'In a few words', edit: 1 },
    },
  },
};

/**
 * Some of these values don't fit their columns: `winter` is not among the choices for the menu,
 * and `review`, a JSON string, lacks the required `stars`. Room 2 does belong to house 1.
 */
const STORED_PARTY = { house: 1, room: 2, menu: 'winter', host: 'mira', review: '{"words":"Lovely"}' };
/**
 * `name` and `story` point at each other through `connectWith`, so renaming either key means
 * changing the other column.
 */
const DISH = forNew({
  name: { type: 'text', label: 'Name', multilanguage: 1, connectWith: 'story', 'multilanguage-required': 'en,de' },
  price: { type: 'cash', label: 'Price', minValue: 10 },
  story: { type: 'textarea', label: 'Description', multilanguage: 1, tiny: 1, connectWith: 'name', formWidth: '100%' },
  pieces: { type: 'bigNumber', label: 'Pieces', maxVal: 12 },
  note: { type: 'textarea', label: 'For the kitchen', multilanguage: 1, auto_height: 1 },
});

const LAYOUTS: Record<string, FormOptions> = {
  Tabs: {},
  'Tabs at the left': { groups_left: true, withReset: true },
  'Tabs that fold': { collapsible: true },
  'Step by step': { step_system: true, allow_save: true },
};

/**
 * The guest visit's columns serve twice, in a dialog built on click and in the last entry, which
 * is built at once without groups or a save handler.
 */
export const forms = (): JQuery[] => {
  const { struct, groups } = FORMS.guest_visit;
  return [
    btn('button-white', 'Guest visit', () => open('Guest visit', struct, groups, { width: 1000 }, VISIT)),
    btn('button-white', 'Party', () => open('Party', PARTY, {}, { width: 800 }, STORED_PARTY)),
    ...Object.entries(LAYOUTS).map(([name, options]) =>
      btn('button-white', name, () => open('Booking', BOOKING, GROUPS, options)),
    ),
    btn('button-white', 'In three languages', () => open('Dish', DISH, {}, { width: 800 })),
    div('kit-page-wide', new vrel.form('', struct, VISIT, '', null, true, { container_no_padding: true }).container),
  ];
};
