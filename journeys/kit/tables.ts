/*
 * Shows the same bookings as tables in several modes, then a static table with its own rows.
 * `STRUCTURE` describes the columns for all modes, and each entry of `MODES` adds only what
 * differs. For each mode `tables` stores rows and structure in `localCache` under an id, returns
 * the container at once and creates the table a moment later.
 */
import type { Structure, TableDefinition } from '../../src/deferred/tables/definition';

const { div, new: create } = vrel.ele;

/**
 * `email` names another column in `qable_put`, so `guest` can't be renamed alone. The state
 * colours use the same keys as its `values`.
 */
const STRUCTURE: Structure = {
  id: { type: 'id', label: 'No.', qable: 1, qable_size: '0-5' },
  guest: { type: 'text', label: 'Guest', qable: 1, qable_size: '2-5' },
  email: { type: 'text', label: 'E-mail', qable: 1, qable_put: 'guest', qable_hide_on_null: 1, style: 'opacity:0.8' },
  day: { type: 'date', label: 'Day', qable: 1, qable_size: '1-5', qable_ago: false },
  table: { type: 'text', label: 'Table', qable: 1, qable_icon: 'ion-android-restaurant', qable_size: '1-5' },
  state: {
    type: 'select',
    label: 'Status',
    qable: 1,
    qable_size: '1-5',
    values: { asked: 'Asked', fixed: 'Confirmed', off: 'Canceled' },
    qable_colors: {
      asked: 'button-yellow ion-clock',
      fixed: 'button-green ion-checkmark',
      off: 'button-red ion-close-circled',
    },
  },
  deposit: { type: 'cash', label: 'Deposit', qable: 1, qable_size: '1-5' },
  wish: { type: 'textarea', label: 'Wish', qable_optional: 1, qable_size: 2 },
};

/**
 * The order within each array must match the names taken out below. Ids start at 1, so Mira Keller
 * has 1 and Ana Rossi 4.
 */
const BOOKINGS = [
  ['Mira Keller', 'mira.keller@example.com', '05.03.2026', 'Window', 'fixed', 120, 'A high chair'],
  ['Jonas Vogt', '', '28.02.2026', 'Terrace', 'asked', 28, ''],
  ['<b>Tom</b> Featherstonehaugh-Cholmondeley', 'tom@example.com', '14.03.2026', '12', 'off', 1050.5, ''],
  ['Ana Rossi', '', '01.04.2026', 'Bar', 'fixed', 0, 'No nuts'],
].map(([guest, email, day, table, state, deposit, wish], id) => ({
  id: id + 1,
  guest,
  email,
  day,
  table,
  state,
  deposit,
  wish,
}));

const MODES: Record<string, Partial<TableDefinition>> = {
  Table: { checkable: 1, print: 1, excel: 1, customiqable: 1, shrink: 1, buttons_size: '1-5' },
  Classic: { classic: 1, checkable: 1, pixeling: false },
  List: { list: true, print: 1, excel: 1, disable_columns: ['id', 'table', 'day'] },
  'One column': { list: 'one-column', disable_columns: ['id', 'table', 'day', 'state'] },
  Cards: { card: 1, checkable: 1, disable_columns: ['id'] },
};

export function tables(): JQuery[] {
  // Nobody is logged in here: layouts last as long as the page.
  globalThis.$usermeta ??= {};
  const paged = Object.entries(MODES).map(([name, mode], index) => {
    // The id doubles as the key in `localCache` and as `ORM`, so it must differ for each mode; the
    // index sees to that.
    const [id, container] = [`kit_bookings_${index}`, div('kesto-block')];
    // Each table gets copies of the rows, so replacing a value in one doesn't show in the others.
    const rows = Object.fromEntries(BOOKINGS.map((row) => [row.id, { ...row }]));
    // Only the first mode, with index 0, passes totals. They are written by hand and follow the
    // bookings: 120 + 28 + 1050.5 + 0 makes 1198.5, over 4 rows.
    const count = index ? {} : { revenue: 1198.5, count: 4, rating: 4.256 };
    const call = { label: 'Call', icon: 'ion-android-call', class: 'button-white', click: () => vrel.toast.new(name) };
    Object.assign(localCache, { [id]: [rows, STRUCTURE] });
    // A table measures its place, so it waits until that is in the page.
    setTimeout(() => {
      // All rows fit on page 1. For a further page the condition is false and `answer` isn't
      // called.
      const getter: TableDefinition['getter'] = (page, answer) => page === 1 && answer(rows, BOOKINGS.length, count);
      // `mode` is spread last, so its settings win over the shared ones.
      new vrel.qable.lazy({
        id,
        ORM: id,
        container,
        getter,
        header: STRUCTURE,
        buttons: { call },
        'overflow-y': false,
        ...mode,
      });
    });
    return div('kesto-block', [create('h3', name), container]);
  });
  return [...paged, div('kesto-block', [create('h3', 'Static'), staticTable()])];
}

function staticTable(): JQuery {
  const header = [
    { label: { en: 'Dish', de: 'Gericht' }, size: 5 },
    { label: 'Sold', size: 2 },
    { label: 'Revenue', size: 2 },
  ];
  // Each row has one value more than there are headers: the leading number has no column of its
  // own.
  const rows = [
    [1, '<strong>Fish soup</strong>', 14, '231.00'],
    [2, 'Harbour burger<br><small>with fries</small>', 31, '759.50'],
    [3, '=1+1', 0, '0.00'],
  ];
  // Joining an empty list gives an empty string, so clearing the last tick reports `Ticked: none`.
  const ticked = (ids: string[]): void => void vrel.toast.new(`Ticked: ${ids.join(', ') || 'none'}`);
  return new vrel.qable.custom(header, rows, true, true, ticked, { excel: true, print: true }).table;
}
