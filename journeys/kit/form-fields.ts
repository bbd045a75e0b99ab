/*
 * Lays out form fields in several states, and shows the stored values a second time as cells of a
 * table. `TYPES` pairs a shared column with its states, and `STATES` merges them once, when the
 * module loads. `formFields` makes a form of each merged column through `field`, while
 * `fieldsInTable` flattens the same list, leaves out what has no value and puts the rest into a
 * single row. A change to one line of `TYPES` therefore shows in both places. The lookup tables on
 * `window` are set at load too, before any form is built.
 */
import type { Column } from '../../src/deferred/forms/definition';
import { isUnset } from '../../src/pure/nothing';
import { LISTS_AND_TILES } from './form-lists';

/**
 * Read while the module loads, so the global `vrel` must exist before this file is imported.
 */
const { div } = vrel.ele;

// Fields reach these tables by name, through `localCache_scope` or `search_scope`, so renaming
// `kitTables`, `houses` or `rooms` means changing those strings too. The `house` of a room is a
// key of `houses`: rooms 1 and 2 belong to the Harbour house, room 3 to the Boat shed.
Object.assign(window, {
  kitTables: {
    houses: { 1: { name: 'Harbour house' }, 2: { name: 'Boat shed' } },
    rooms: {
      1: { name: 'Terrace', house: 1 },
      2: { name: 'Fish &amp; Chips bar', house: 1 },
      3: { name: 'Loft', house: 2 },
    },
  },
});

const PICTURE = '/app/media/image/harbour.png';
/**
 * The name goes in as it is, without encoding, so it has to be free of characters with a meaning
 * in an address. Used directly in `map`, it ignores the index that `map` passes as well.
 */
const storedFile = (name: string): string => `https://files.example/o/uploads%2Fa1-Z-${name}?alt=media`;
const STROKE = 'M20 70 45 20 55 65 80 25Q80 80 105 55T135 55 165 50 230 45';
/**
 * `btoa` throws on characters above U+00FF, so the drawing must stay within that range; the path
 * and the markup are plain ASCII.
 */
const SIGNATURE = `data:image/svg+xml;base64,${btoa(
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 250 90"><path d="${STROKE}" fill="none" stroke="#000" stroke-width="2"/></svg>`,
)}`;
/**
 * Returns the click handler for one opacity. An empty string makes jQuery remove the inline value,
 * which is how Clear undoes the 0.5 that Pale has set. Only the first element of the part is
 * changed.
 */
const dress = (opacity: string) => (part: JQuery) => part.first().css({ opacity });
const LOOKS = [
  { icon: 'ion-eye', title: 'Clear', click: dress(''), active: true },
  { icon: 'ion-image', title: 'Pale', click: dress('0.5') },
];
/**
 * The buttons are nested: the one outer entry, Look, carries the two `LOOKS` as its own `buttons`.
 */
const TOOL = { buttons: [{ title: 'Look', buttons: LOOKS }] };
const GUEST = { name: { type: 'text', label: 'Name' }, email: { type: 'text', label: 'E-mail' } };
/**
 * The names in `join_output` are keys of `GUEST`. `COPIES` below holds the same columns with the
 * table's name in front, such as `guests_name`, so a new output column needs its copy there.
 */
const JOIN = { join_to: 'guests', join_output: ['name', 'email'], join_structure: { cols: GUEST } };
/**
 * Here `disabled` is the name of a column, not the setting of the same name that some states
 * switch on for their field.
 */
const PRICES = { menu_price: { type: 'cash', label: 'Price' }, disabled: { type: 'boolean', label: 'Sold out' } };
/**
 * Spread into the shared column of the search line, so these settings reach each of its states,
 * even the one that changes its type to `backend_search`: merging replaces keys but removes none.
 */
const ROOMS = { search_scope: 'kitTables', search: 'rooms', search_columns: ['name'], search_show_columns: ['name'] };
/**
 * Setting a value by script fires no event, so `keyup` is triggered by hand for the handlers that
 * listen to typing. It is passed as a column's `style`, as a function that takes the root of the
 * field.
 */
const typed = (text: string) => (root: JQuery) => root.find('input').val(text).trigger('keyup');

/** A line for each type: its column, and for each state what differs. `stored` is the record's value. */
const TYPES: [column: Column, ...states: Column[]][] = [
  [
    { type: 'text', label: 'Guest' },
    { required: 1 },
    { stored: 'Mira Keller', helper: 'As it stands on the booking.' },
    { stored: 'mira.keller', label: 'E-mail', validate: 'email' },
    { stored: 'Mira Keller', readonly: 1 },
  ],
  [
    { type: 'text', label: 'Name' },
    { placeholder: 'search', input_icon: 'ion-search' },
    { stored: 'Fish soup', counter: 40 },
    { stored: '12.50', label: 'Price', onNull: { label: 'Default' } },
    { stored: null, label: 'Price', onNull: { label: 'Default' }, onNullKeepSize: 1 },
  ],
  [
    { type: 'number', label: 'Price' },
    { minValue: 10, maxValue: 500, placeholder: '10 to 500' },
    { stored: '120' },
    { stored: '1.3', label: 'Hours', validate: 'quarter_hours' },
    { stored: '120', readonly: 1 },
  ],
  [
    { type: 'password', label: 'Password' },
    { placeholder: 'Your password' },
    { stored: 'Lemon-7-H' },
    { stored: 'Le', validate: 'three_chars' },
    { stored: 'Lemon-7-H', readonly: 1 },
  ],
  [
    { type: 'textarea', label: 'Why not?' },
    { auto_height: 1 },
    { stored: 'The soup was lovely,<br>the wait was long.' },
    { stored: '', required: 1 },
    { stored: 'The wait was long.', disabled: 1 },
  ],
  [
    { type: 'select', label: 'Country', values: 'countries', allowEmpty: 1, select_sort: 1 },
    {},
    { stored: 'CH' },
    { stored: '', required: 1 },
    { stored: 'CH', readonly: 1 },
  ],
  [
    { type: 'select', label: 'Occasion', values: { Birthday: 'Birthday', Wedding: 'Wedding' } },
    { create_new: 1 },
    { stored: 'Christening', create_new: 1 },
    { stored: 2, type: 'localCache', label: 'Room', localCache_scope: 'kitTables', localCache: 'rooms' },
    { stored: 'Wedding', disabled: 1 },
  ],
  [
    { type: 'iconrating', label: 'Rating' },
    {},
    { stored: 4 },
    { stored: '', required: 1 },
    { stored: 2, max: 3, ratingicon: 'ion-heart', selected_class: 'error-red' },
  ],
  [
    { type: 'date', label: 'Visit' },
    { min_workdays: 1, disable_days: '0' },
    { stored: '15.01.2026', allow_no_date: 1 },
    { stored: '15.01.2026', required: 1, style: (root: JQuery) => root.find('.datepicker').val('') },
    { stored: '15.01.2026', readonly: 1 },
  ],
  [
    { type: 'datetime', label: 'Visit' },
    { required: 1, min_time: '11:45', max_time: '22:00' },
    { allow_now: 1, default_now: 1 },
    { stored: '15.01.2026 12:30', style: (root: JQuery) => root.find('.timepicker').val('') },
    { stored: '15.01.2026 12:30', readonly: 1 },
  ],
  [
    { type: 'time', label: 'Kitchen closes' },
    { interval: 30 },
    { stored: 79200, selected_is_seconds: 1 },
    { stored: '22:00', noLabel: 1 },
    { stored: '22:00', readonly: 1 },
  ],
  [
    { type: 'text', label: 'Name', multilanguage: 1 },
    { helper: 'As it stands on the menu.', show_helper: 1 },
    { stored: { en: 'Fish soup', de: 'Fischsuppe' }, counter: 40 },
    { stored: { en: 'Fish soup' }, label: 'Name on the kitchen’s ticket', 'multilanguage-required': 'en,de' },
    { stored: { en: 'Fish soup', de: 'Fischsuppe' }, readonly: 1 },
  ],
  [
    { type: 'textarea', label: 'Description', multilanguage: 1 },
    { stored: { en: 'Contains fish<br>and gluten.' } },
    { stored: { en: 'Ask us about <b>allergens</b>.', de: 'Fragen Sie uns zu <b>Allergenen</b>.' }, tiny: 1 },
    { stored: '', required: 1, onNull: { label: 'As the original' }, onNullKeepSize: 1 },
    { stored: { en: 'Contains fish and gluten.' }, disabled: 1 },
  ],
  [
    { type: 'bigNumber', label: 'Pieces' },
    {},
    { stored: 2 },
    { stored: 0, validate: 'min_1' },
    { stored: 8, maxVal: 8 },
  ],
  [
    { type: 'birthday', label: 'Birthday' },
    {},
    { stored: '02.11.1989' },
    { stored: '24.12.2020', min_age: 18 },
    { stored: '2.11.1989', readonly: 1 },
  ],
  [
    { type: 'address', label: 'Address', validate: 'google_maps' },
    { placeholder: 'Try “weg”' },
    { stored: 'Seeweg 4, 8001 Zürich, Switzerland' },
    { stored: '', required: 1, validate: '' },
    { stored: 'Seeweg 4', readonly: 1 },
  ],
  [
    { type: 'icons', label: 'Icon' },
    {},
    { stored: 'ion-wineglass' },
    { stored: '', required: 1, selected_groups: ['ionicons'] },
    { stored: 'kesto-icon kesto-icon-room' },
  ],
  [
    { label: 'To look at' },
    {
      type: 'output_text',
      value: { en: 'The terrace opens at <b>noon</b>.', de: 'Die Terrasse öffnet am <b>Mittag</b>.' },
    },
    { type: 'output_pic', value: 15 },
    { type: 'output_vid', value: 951 },
    { type: 'output_doc', value: 901 },
  ],
  [
    { label: 'From the content' },
    { type: 'cms', stored: '501,502' },
    { type: 'categoryBrowser', stored: '0,51', multiple: 1 },
    { type: 'htmlgen', stored: { html: { 479: '<h3>Tonight</h3>Live music on the terrace' }, styles: {} } },
  ],
  [
    { type: 'ace', label: 'Settings' },
    {},
    { stored: '{ "seats": 4, "terrace": true, "note": "<b>Window</b>" }' },
    { stored: '.menu { color: teal; }', language: 'css' },
  ],
  [
    {
      type: 'typeSelector',
      label: 'Booking',
      types: {
        table: { label: 'A table', img: '/media/demo/restaurant.svg' },
        trip: { label: 'A boat trip', img: '/media/demo/boat.svg' },
      },
    },
    {},
    { stored: 'trip' },
    { stored: '', required: 1 },
  ],
  [{ type: 'location', label: 'Location' }, {}, { stored: 'coords;47.366;8.541' }, { stored: '', required: 1 }],
  [
    { type: 'photo_upload', label: 'Photo' },
    { file_accept: 'image/png;image/jpeg', file_max_size: 5 },
    { stored: JSON.stringify([PICTURE, storedFile('Menu.pdf')]), multiple: 1 },
    { stored: '', required: 1 },
    { stored: JSON.stringify(['Menu.pdf', 'Prices.xlsx'].map(storedFile)), label: 'Files', multiple: 1, no_upload: 1 },
  ],
  [
    { type: 'signature', label: 'Sign consent' },
    { signature_tooltip: 'With your full name, please.' },
    { stored: SIGNATURE },
    { stored: '', required: 1 },
    {
      type: 'upload',
      label: 'Screenshot',
      html2canvas: 1,
      html2canvas_selector: '.kit-states',
      html2canvas_args: TOOL,
    },
  ],
  [
    { type: 'list', label: 'Language', values: { en: 'English', de: 'German', fr: 'French' } },
    { max: 1 },
    { stored: 'en,de' },
    { stored: 'fr', min: 2 },
    { stored: 'fr', search: 1, hide_unselected: 1, selected_top: 1, max_height: 130 },
  ],
  [
    { type: 'color', label: 'Colour' },
    { allow_no_color: 1 },
    { stored: '#1f7a5a', allow_no_color: 1, no_transparency: 1 },
    { stored: '', required: 1 },
    { stored: 'rgba(242, 176, 74, 0.5)' },
  ],
  ...LISTS_AND_TILES,
  [
    { type: 'join', label: 'Known guest', ...JOIN },
    { join_create_new: 1, join_create_new_put: 'name', style: typed('e') },
    { stored: 7 },
    { stored: '', required: 1 },
    { stored: 501, label: 'Dish', join_to: 'articles', join_output: '*', join_structure: { cols: PRICES } },
  ],
  [
    { type: 'frontend_search', label: 'Rooms', ...ROOMS, selected_show_columns: ['name'] },
    { selectable: 'unlimited', search_min_length: 1, style: typed('t') },
    { stored: '1,3', selectable: 'unlimited' },
    { stored: '', required: 1 },
    { type: 'backend_search', label: 'Search the archive', placeholder: 'search' },
  ],
  [{ type: 'boolean', label: 'Would come again' }, {}, { stored: 1 }, { stored: 0, required: 1 }, { disabled: 1 }],
];

/**
 * A state's keys win over those of the shared column, and the merge is shallow, so nested objects
 * are replaced whole. For example, `{ type: 'text', label: 'Name' }` with `{ stored: '12.50',
 * label: 'Price', … }` becomes a text field labelled Price. An empty state `{}` gives the shared
 * column as it stands. The grouping by line is kept, because `formFields` makes a block of each
 * group.
 */
export const STATES = TYPES.map(([column, ...states]) => states.map((state) => ({ ...column, ...state })));

/** Each state is a form of its own, which is tested at once when it holds something: what is wrong shows. */
function field({ stored, ...column }: Column): JQuery {
  // `stored` has been taken out of the column by now: it goes to the form as the value of `field`,
  // not as a setting. `edit` and `formWidth` come before the spread, so a column can replace them.
  const options = { container_no_padding: true };
  const form = new vrel.form(
    '',
    { field: { edit: 1, formWidth: '100%', ...column } },
    { field: stored },
    '',
    null,
    true,
    options,
  );
  form.firstCollectNoErrors = true;
  // Only `undefined` counts as holding nothing. An empty string, 0 and null are collected too, so
  // `{ stored: '', required: 1 }` is tested at once, while `{ required: 1 }` alone waits for the
  // user.
  if (stored !== undefined) form.collect();
  return div('', form.container, { 'data-stored': isUnset(stored) ? null : 1 });
}

/**
 * Makes new forms on each call, in one `kit-states` block for each line of `TYPES`.
 */
export const formFields = (): JQuery[] => STATES.map((states) => div('kit-states', states.map(field)));

/** The copies of joined rows that servers send with a row. */
const COPIES = {
  guests_name: 'Mira Keller',
  guests_email: 'mira.keller@example.com',
  articles_menu_price: 9.5,
  articles_disabled: 0,
};

/** The stored values once more, as a table shows them: one definition describes field and cell. */
export function fieldsInTable(): JQuery {
  // One table row holds the values side by side, so the grouping by type is dropped. States
  // without a value would only add empty columns.
  const shown = STATES.flat().filter(({ stored }) => !isUnset(stored));
  // Labels and types repeat among the states, so the place in `shown` serves as the key. `row`
  // below numbers the same array, which is what keeps `field0` of the structure and `field0` of
  // the row together; filter or sort one of them alone and values land under the wrong column.
  // `qable` follows the spread, so it is set whatever the column says.
  const structure = Object.fromEntries(shown.map((column, place) => [`field${place}`, { ...column, qable: 1 }]));
  const row = Object.fromEntries(shown.map(({ stored }, place) => [`field${place}`, stored]));
  const container = div('kesto-block');
  // The table is built only after the running code has finished. By then the caller has received
  // `container` and can have put it into the page.
  setTimeout(() => {
    const table = new vrel.qable.init(container, '', '', true, '', '', '', '', '', { list: true });
    table.createHeader(structure);
    // Rows are given by their id, here a single row 1. The copies and the `field…` keys don't
    // overlap, so neither overwrites the other.
    table.put({ 1: { ...COPIES, ...row } });
  });
  return container;
}
