/*
 * Draws a table cell for each type in SAMPLES, once with a value the type knows and once with a
 * hostile one that should come out as mere text. cells() first fills the app's global caches, as
 * some samples are just ids to be looked up there, and then lets one table object draw all the
 * types in turn. A new type needs an entry in SAMPLES and, if it looks something up, a record in
 * fillCache.
 */
import type { Column } from '../../src/deferred/forms/definition';

const PICTURE = '/app/media/image/harbour.png';
const FILE = 'https://files.example/o/uploads%2Fa1-Z-Menu.pdf?alt=media';
/**
 * Starts with both kinds of quote and a bracket, so it would also end an attribute it was pasted
 * into. A template engine that evaluated the braces would show 49.
 */
const HOSTILE = `"'><img src=x onerror=alert(1)><b>{{7*7}}`;
const MOMENT = 1768469400;
const LINES = { dish: { type: 'text', label: 'Dish' }, price: { type: 'cash', label: 'Price' } };
const NAMES = { values: { new: 'New', done: 'label:finished' } };
/**
 * Must agree with the records in fillCache. Guest 8 has the hostile name, which is why samples
 * that use this give 8 as their hostile value: the markup arrives through the lookup.
 */
const GUESTS = { localCache: 'kit_guests', localCache_out: 'name' };
const LINE_VALUES = [
  { dish: 'Soup', price: 9.5 },
  { dish: 'Risotto', price: 28 },
];

/** By type: a value that it knows, what its column says, and a hostile value where plain text wouldn't get far. */
const SAMPLES: Record<string, [value: unknown, column?: Column, hostile?: unknown]> = {
  id: [1041],
  boolean: [1],
  text: ['Mira Keller'],
  link: ['harbour.example/menu', {}, 'javascript:alert(1)//http://x'],
  number: [12.345, { round: true }],
  numbers: [0, { validate: 'money', zero_is_free: true }],
  cash: [1234.5],
  tax: [1.23456],
  location: ['Seestrasse 12, 8002 Zürich', { qable_cut_after: 13 }],
  password: ['secret'],
  textarea: ['No onions,<br>please.'],
  select: ['DE', { values: 'countries' }],
  list: ['new,done', NAMES],
  upload: [JSON.stringify([FILE, PICTURE])],
  document_upload: [FILE],
  photo_upload: [PICTURE],
  video_upload: [FILE.replace('Menu.pdf', 'Tour.mp4')],
  archive_upload: [FILE.replace('Menu.pdf', 'Menus.zip')],
  croppie: [PICTURE],
  gallery: ['kit'],
  localCache: [7, GUESTS, 8],
  color: ['#1f7a5a', {}, 'red;position:fixed;inset:0'],
  grid: ['7,9', { values: 'localCache', ...GUESTS, localCache_show_id: true }, 8],
  join: [
    7,
    { join_to: 'guest', join_output: ['name'], join_structure: { cols: { name: { type: 'text', label: 'Name' } } } },
  ],
  datetime: [MOMENT],
  datetimeonly: [MOMENT],
  datemonthonly: [MOMENT],
  dateweekdayonly: [MOMENT],
  datetimeseconds: [MOMENT],
  seconds: [95400],
  time: ['12:30'],
  duration: [95400],
  duration_decimal: [5400],
  date_and_passed: [{ date: MOMENT, by: 'Kitchen' }, {}, { date: MOMENT, by: HOSTILE }],
  date: [MOMENT],
  json: [LINE_VALUES[0], { jsonData: LINES }, { dish: HOSTILE }],
  icons: ['ion-star'],
  rows: [LINE_VALUES, { values: { rows: { data: LINES } } }, [{ dish: HOSTILE }]],
  output_pic: ['', { static_picture: PICTURE }],
  image: [PICTURE],
  profilePhoto: [''],
  signature: [PICTURE],
  address: ['Seestrasse 12'],
  'object-article-amount': [{ kit: 2 }, {}, { kit: HOSTILE }],
  'object-key-value': [{ Adults: 2, Children: 1 }, {}, { [HOSTILE]: HOSTILE }],
  array: [['Terrace', 'High chair'], {}, [HOSTILE]],
  badges: ['vegan,spicy'],
  values: [LINE_VALUES, { values: LINES }, [{ dish: HOSTILE }]],
  user: [0],
  progress: [60],
  flags: ['CH'],
  article_type: ['voucher'],
  bestArticleData: ['kit'],
};

/** Each type of cell, beside what it makes of a value that wants to be markup. */
export function cells(): JQuery[] {
  const { div, new: create } = vrel.ele;
  // Has to run before the first cell is drawn, or the ids in the samples lead nowhere.
  fillCache();
  const table = new vrel.qable.init();
  table.ORM = 'kit_visits';
  // A sample without a third item gets HOSTILE, since the default stands in for undefined; a
  // missing column adds nothing when it is spread.
  return Object.entries(SAMPLES).map(([type, [value, column, hostile = HOSTILE]]) => {
    // The table is shared, so its structure is replaced in each round and must be set before the
    // cell is drawn.
    table.head_structure = { [type]: { type, ...column } };
    // The known value gets row id 0 and the hostile one 1, the same ids that the rows of
    // kit_visits have. A type the table doesn't know leaves its box empty instead of throwing.
    const shown = [value, hostile].map((given, id) => div('', table.form_types[type]?.(type, given, id, '', table)));
    return div('kit-cell', [create('code', type), shown], { 'data-type': type });
  });
}

function fillCache(): void {
  // Object.assign is shallow and would replace all articles, so the ones already there are spread
  // back in before "kit" is added.
  Object.assign(localCache, {
    kit_guests: { 7: { name: 'Mira Keller' }, 8: { name: HOSTILE }, 9: { name: 'Jonas Vogt' } },
    kit_visits: [{ 0: { guest_name: 'Mira Keller' }, 1: { guest_name: HOSTILE } }, {}],
    articles: { ...localCache.articles, kit: { article_name: 'kit_soup' } },
  });
  // Ends a chain of lookups: article "kit" has the name "kit_soup", which stands here for "Pumpkin
  // soup".
  Object.assign(locales, { kit_soup: { en: 'Pumpkin soup' } });
  Object.assign(pics, { kit: PICTURE });
  window.$KESTO_REGISTER_ARTICLE_BEST_DATA ??= {};
}
