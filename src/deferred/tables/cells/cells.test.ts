import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Column } from '../../forms/definition';
import { Renderer } from '../renderer';
import { formatCell } from '.';

declare let localCache: Record<string, any>;

/** Thursday, 15 January 2026, 10:30:05 in Zurich. */
const MOMENT = 1768469405;
const HOSTILE = `"'><img src=x onerror=alert(1)><script>alert(1)</script>`;
const LINES = { dish: { type: 'text', label: 'Dish' }, price: { type: 'cash', label: 'Price', no_currency: true } };
const GUESTS = { localCache: 'guests', localCache_out: 'name' };
/** Few types of fields have a cell of their own. */
const GUEST = { guest: { type: 'localCache', ...GUESTS, label: 'Guest' }, pieces: { type: 'hidden' } };
const COLOURED = { type: 'select', values: { a: 'yes' }, qable_colors: { a: 'button-green' }, label: 'Wish' };
const GRID = { values: 'localCache', ...GUESTS };
const JOIN = { join_to: 'guest', join_output: ['name'], join_structure: { cols: { name: { type: 'text' } } } };

function draw(type: string, value: unknown, column: Column = {}, state: Partial<Renderer> = {}): JQuery {
  const table = Object.assign(new Renderer(), { ORM: 'visits', head_structure: { a: { type, ...column } } }, state);
  return vrel.ele.div('', formatCell(table, type, 'a', value, 1));
}

/** What people see of a cell, with a bar where a line or an element ends. */
function seen(cell: JQuery): string {
  cell.find('.displayNone').remove();
  cell.find('*').after('|');
  return cell
    .text()
    .split('|')
    .map((part) => part.trim())
    .filter(Boolean)
    .join('|');
}

beforeEach(() => {
  vi.useFakeTimers({ now: (MOMENT + 3 * 3600) * 1000 });
  timezone = 'Europe/Zurich';
  qk_currency = 'CHF';
  Object.assign(locales, { 5: { en: '<em>Soup</em>' }, 6: { en: HOSTILE } });
  Object.assign(localCache, {
    guests: {
      7: { name: 'Mira', last: 'Keller', owes: 3, friend: 8 },
      8: { name: 'Jonas' },
      9: { name: HOSTILE },
      10: { name: 'Fish &amp; <b>Chips</b>' },
    },
    stations: { 2: { name: 'Bar' }, 9: { name: HOSTILE } },
    articles: { 3: { article_name: 5, type: 'dish' }, 9: { article_name: 6 } },
    visits: [
      { 1: { id: 1, guest_name: 'Mira', guest_age: 30, guest_city: 4, city_zip: '8002', host_name: 'Jonas' } },
      {},
    ],
  });
});

afterEach(() => {
  vi.runOnlyPendingTimers();
  vi.useRealTimers();
  delete window.$KESTO_REGISTER_QABLE_TYPE;
});

test.each<[type: string, value: unknown, column: Column, expected: string]>([
  ['boolean', '1', {}, 'Yes'],
  ['boolean', 'yes', {}, 'No'],
  ['text', 'Tom & <b>Eva</b>', { qable_cut_after: 8 }, 'Tom & <b...'],
  ['text', '🍋🍋🍋', { qable_cut_after: '3' }, '🍋🍋🍋'],
  ['text', null, { qable_onValue: { '': '<i>none</i>' } }, 'none'],
  ['text', 'constructor', { qable_onValue: {} }, 'constructor'],
  ['text', '{"de":"Suppe","en":"Soup"}', { multilanguage: true }, 'Soup'],
  ['text', 5, { localize: true }, 'Soup'],
  ['text', 'save', { qable_to_button: true }, 'save'],
  ['textarea', 'a<br><b>b</b>', {}, 'a|<b>b</b>'],
  ['textarea', 'a<br>bcd', { qable_cut_after: 3 }, 'a|b...'],
  ['textarea', '<p>a</p><b>b</b>', { tiny: true }, 'a|b'],
  ['link', 'HTTPS://a.example', {}, 'HTTPS://a.example'],
  ['link', 'javascript:x//http://a', {}, 'http://javascript:x//http://a'],
  ['link', '', {}, 'No Website'],
  ['password', 'secret', {}, '••••••••'],
  ['password', 'secret', { encrypt: true }, 'Encrypted'],
  ['number', '1.005', { round: true }, '1.01'],
  ['number', 1234.5, { validate: 'money', append_currency: true }, '1234.50 CHF'],
  ['number', 2, { validate: 'money', append_currency: '%' }, '2.00 %'],
  ['cash', '1234.5', {}, '1,234.50 CHF'],
  ['cash', '0.00', { zero_is_free: true }, 'Free'],
  ['cash', 0, { no_currency: true }, '0.00'],
  ['cash', null, { zero_is_free: true }, ''],
  ['cash', '12,50', {}, '12.50 CHF'],
  ['cash', "-1'250.50", {}, '-1,250.50 CHF'],
  ['cash', '1,250.50 net', {}, '1,250.50 CHF'],
  ['cash', '1.250,50', {}, '1,250.50 CHF'],
  ['cash', '1.250.000', {}, '1,250,000.00 CHF'],
  ['cash', '1,250', {}, '1,250.00 CHF'],
  ['cash', '1.250', {}, '1.25 CHF'],
  ['cash', '12.05.2026', {}, '12.05 CHF'],
  ['number', '0,00', { validate: 'money', zero_is_free: true }, 'Free'],
  ['number', '1250,505', { round: true }, '1250.51'],
  ['tax', '0,125', {}, '0.125 CHF'],
  ['tax', '1,234', {}, '1.234 CHF'],
  ['tax', '1,250.5', {}, '1250.500 CHF'],
  ['tax', 1.23456, {}, '1.235 CHF'],
  ['select', 'DE', { values: 'countries' }, 'Germany'],
  ['select', '', { values: 'countries' }, ''],
  ['select', false, { values: 'countries' }, ''],
  ['select', 'fr', { values: 'languages' }, 'French'],
  ['select', 0, { values: ['label:no', 'label:yes'] }, 'No'],
  ['select', 'CHF', { values: 'currencies' }, 'Swiss Franc (CHF)'],
  ['select', 'ME', { values: 'continents' }, 'Middle East'],
  ['select', '3', { values: [{ value: 3, title: 'label:yes' }] }, 'Yes'],
  ['select', 'a', { values: '{"a":"yes"}', qable_colors: { a: 'button-green' } }, 'Yes'],
  ['select', 'a', { values: 'eval: ({ [form.data.guest_name]: "No", a: "<img src=x>Yes" })' }, 'Yes'],
  ['select', 'Christening', { values: ['Wedding'] }, 'Christening'],
  ['select', '0', { values: { 1: 'Wedding' } }, ''],
  ['list', 'a,,b', { values: { a: 'yes', b: { en: 'Bee' } } }, 'Yes|Bee'],
  ['list', 'en; de', { values: 'languages', delimiter: '; ' }, 'English|German'],
  ['upload', '0', {}, ''],
  ['upload', '[broken', {}, ''],
  ['datetime', MOMENT, {}, '15.01.2026 10:30|3 hours ago'],
  ['datetime', String(MOMENT), { qable_seconds: true }, '15.01.2026 10:30:5|3 hours ago'],
  ['datetime', { date: MOMENT, text: 'x', by: '<b>Bar</b>' }, {}, 'Bar|15.01.2026 10:30|3 hours ago'],
  ['datetime', '01.02.2024 10:00', {}, '01.02.2024 10:00'],
  ['date', MOMENT + 14 * 3600, { qable_ago: false }, '16.01.2026'],
  ['date', MOMENT, {}, '15.01.2026|3 hours ago'],
  ['date', '0', {}, ''],
  ['timestamp', MOMENT, { qable_ago: false }, '15.01.2026'],
  ['timestamp', MOMENT, { with_time: true }, '15.01.2026 10:30|3 hours ago'],
  ['datetimeonly', MOMENT, {}, '10:30'],
  ['datemonthonly', MOMENT, {}, '01'],
  ['dateweekdayonly', MOMENT + 3 * 86400, {}, '7'],
  ['seconds', 95400, {}, '26:30'],
  ['time', '9:15', {}, '9:15'],
  ['duration', 95400, {}, '1d 2h 30m'],
  ['duration_decimal', 5400, {}, '1.5'],
  ['user', 0, {}, 'Admin'],
  ['user', 2, {}, 'Bar'],
  ['user', 4, {}, 'deleted'],
  ['progress', null, {}, '0%'],
  ['article_type', 'unknown_kind', {}, 'unknown_kind'],
  ['localCache', 7, { ...GUESTS, localCache_out: ['name', 'last'] }, 'Mira Keller'],
  ['localCache', 7, { ...GUESTS, localCache_out: { last: {}, friend: GUESTS } }, 'Keller Jonas'],
  ['localCache', 7, { localCache: 'guests' }, 'Mira'],
  ['localCache', 3, { localCache: 'guests', localCache_id: 'owes' }, 'Mira'],
  ['localCache', 10, { localCache: 'guests' }, 'Fish & <b>Chips</b>'],
  ['localCache', 4, GUESTS, 'N/A'],
  ['localCache', '0', { localCache: 'auth_stations' }, 'Admin'],
  ['localCache', 3, { localCache: 'cms_stores' }, 'Default'],
  ['grid', 'a,x,b', { values: { a: { label: 'A' }, b: { label: 'B' } } }, 'A'],
  [
    'grid',
    'b:big,a:1',
    { values: { 3: { name: 'Beer', value: 'b', taphold: { big: { label: 'Big' } } }, a: {} } },
    'Beer Big|a',
  ],
  ['grid', 'button-green', { values: 'classes' }, 'Green'],
  ['grid', 'null', GRID, ''],
  ['grid', '7,4,8', { ...GRID, localCache_show_id: true }, '#7|Mira|#4|#8|Jonas'],
  [
    'grid',
    7,
    { ...GRID, localCache_out: { friend: GUESTS, owes: { price: true, format: (owes: number) => owes * 2 } } },
    'Jonas|6.00',
  ],
  ['join', '0', { join_on_zero: 'Nobody' }, 'Nobody'],
  ['join', 7, { ...JOIN, join_output: ['age', 'name'] }, 'name|Mira|age|30'],
  ['join', 7, { ...JOIN, join_output: undefined }, 'name|Mira'],
  ['join', 7, { ...JOIN, join_output: 'name', join_alias: 'host' }, 'name|Jonas'],
  ['join', 7, { join_to: 'guest' }, '#7'],
  ['join', 7, { ...JOIN, join_saved_source: 'missing' }, ''],
  [
    'join',
    7,
    {
      join_to: 'guest',
      join_output: ['city'],
      join_structure: {
        cols: {
          city: {
            type: 'join',
            label: 'City',
            join_to: 'city',
            join_output: ['zip'],
            join_structure: { cols: { zip: { type: 'text', label: 'Zip', qable_cut_after: 2 } } },
          },
        },
      },
    },
    'City|Zip|80...',
  ],
  ['json', '{"dish":"Soup","price":9}', { jsonData: { ...LINES, dish: { qable: false } } }, 'Price|9.00'],
  [
    'rows',
    '[{"dish":"Soup","price":9},{"dish":"Tea"}]',
    { values: { rows: { data: LINES } }, rule_sort_desc: 1 },
    'Dish|Price|Tea|Soup|9.00',
  ],
  [
    'rows',
    [{ guest: 7, pieces: 2, wish: 'a' }, { retired: '<b>' }],
    { values: { dish: { data: GUEST }, more: { values: { wish: { data: { wish: COLOURED } } } } } },
    'Guest|pieces|Wish|retired|Mira|2|Yes|<b>',
  ],
  ['rows', '[]', { values: { rows: { data: LINES } } }, ''],
  ['values', [{ price: 9 }], { values: LINES }, 'Price|9.00'],
  [
    'values',
    { Mira: { wish: 'a', pieces: 2 } },
    { values: { ...GUEST, wish: COLOURED }, values_object_key: 'name' },
    'Wish|pieces|name|Yes|2|Mira',
  ],
  ['json', { wish: 'a', pieces: 2 }, { jsonData: { wish: COLOURED, ...GUEST } }, 'Wish|Yes|Guest|table_pieces|2'],
  ['object-article-amount', '{"3":2,"4":1}', {}, '[2] Soup|[1] N/A'],
  ['object-key-value', '{"Adults":2}', {}, '[2] Adults'],
  ['array', '["a","b"]', {}, 'a|b'],
  ['badges', 'a;b', { splitter: ';' }, 'a|b'],
])('%s shows %j', (type, value, column, expected) => {
  expect(seen(draw(type, value, column))).toBe(expected);
});

test('an amount of very many digits holds nobody up', () => {
  const typed = `${'1'.repeat(200_000)},5`;
  expect(draw('cash', typed).text()).toBe(typed);
});

test('only a text of the business looks as it says: what a row holds stays in its place, and is no part of the app', () => {
  const text = '<b class="kesto-btn" style="margin: -99px">Soup</b>';
  locales[8] = { en: text };
  expect(draw('text', 8, { localize: true, tiny: true }).html()).toBe(text);
  for (const column of [{ tiny: true }, { getText: true, localize: true }]) {
    const [place] = draw('text', text, column).children();
    expect([place.style.overflowY, place.innerHTML]).toEqual(['hidden', '<b style="margin: -99px">Soup</b>']);
  }
  expect(draw('textarea', '<b class="kesto-btn">Soup</b>', { tiny: true }).html()).toBe('<b>Soup</b>');
});

test('choices that code makes of the record are those of its row', () => {
  const table = Object.assign(new Renderer(), { head_structure: { a: { values: 'eval: ({ a: form.data.name })' } } });
  const shown = ['Mira', 'Jonas'].map((name) => {
    table.current_values = { name };
    return formatCell(table, 'select', 'a', 'a');
  });
  expect(shown).toEqual(['Mira', 'Jonas']);
});

test('no stored value becomes markup, whatever the type', () => {
  localCache.visits[0][1].guest_name = HOSTILE;
  window.$KESTO_REGISTER_ARTICLE_BEST_DATA = {};
  const columns: Column[] = [
    { ...GUESTS, ...JOIN, jsonData: LINES, values: 'icons' },
    { ...GRID, localCache_show_id: true, multilanguage: true, qable_to_button: true },
    { ...GRID, localCache_out: { name: { format: (name: string) => `<i>${name}</i>` } }, tiny: true },
    { localize: true, values: { rows: { data: LINES } } },
    { getText: true, values: LINES },
  ];
  const values = [HOSTILE, 6, 9, [HOSTILE], [{ dish: HOSTILE }], { date: HOSTILE, dish: HOSTILE, 9: 1, [HOSTILE]: 1 }];
  const types = [...Object.keys(new Renderer().form_types), 'without_formatter'];
  expect(types).toContain('text');
  for (const type of types) {
    const cells = columns.flatMap((column) =>
      values.flatMap((value) => {
        try {
          return draw(type, value, column).get();
        } catch {
          return [];
        }
      }),
    );
    expect(cells.length, type).toBeGreaterThan(0);
    expect($(cells).find('script, [onerror]').length, type).toBe(0);
  }
});

test('pictures, flags, colours and files carry their value where it belongs', () => {
  expect(draw('croppie', 'a.png?x=1&amp;y=2').find('img').attr('src')).toBe('a.png?x=1&y=2');
  expect(draw('croppie', 'a.png', { qable_img_width: 40 }).find('img').css('width')).toBe('40px');
  expect(draw('profilePhoto', '').find('img').attr('src')).toMatch(/media\/image\/noprofile3.png$/);
  expect(draw('flags', 'DE').find('img').attr('src')).toMatch(/flags\/de.png$/);
  expect(draw('color', 'rgb(1, 2, 3)').children().css('background-color')).toBe('rgb(1, 2, 3)');
  expect(draw('color', 'red;position:fixed').html()).toBe('');
  const filesOf = (value: string, column?: Column) =>
    Array.from(draw('photo_upload', value, column).find('.vrel-form-existing-value'), (chip) => chip.dataset.link);
  expect(filesOf('["a.pdf","b.pdf"]')).toEqual(['a.pdf', 'b.pdf']);
  expect(filesOf('a.pdf', { multiple: 1 })).toEqual(['a.pdf']);
});

test('a picture that waits for the connection comes from the device', () => {
  const read = vi.spyOn(globalThis, 'kesto_get_offline_upload').mockImplementation(() => {});
  const cell = draw('signature', '{"offlineStoredId":"47"}');
  expect(read).toHaveBeenCalledWith('47', expect.objectContaining({ 0: cell.find('img')[0] }), undefined);
  expect(cell.find('img').attr('src')).toBeUndefined();
});

test('a reference without a row falls back on a column of its own row', () => {
  const column = { ...GUESTS, localCache_fail: 'typed' };
  expect(draw('localCache', 0, column, { current_values: { typed: '<Walk-in>' } }).text()).toBe('<Walk-in>');
});

test('nested values share the width, and one that fails leaves the columns of the table as they were', () => {
  const data = Object.fromEntries([...'abcde'].map((key) => [key, { type: 'text' }]));
  const sizeOf = (type: string, keys: string, values: object) =>
    /col-md-\d+/.exec(draw(type, [Object.fromEntries([...keys].map((key) => [key, 1]))], { values }).html())?.[0];
  expect([sizeOf('rows', 'abc', { rows: { data } }), sizeOf('rows', 'abcd', { rows: { data } })]).toEqual([
    'col-md-4',
    'col-md-12',
  ]);
  expect(sizeOf('values', 'a', data)).toBe('col-md-2');

  kesto_register_qable_type('broken', () => JSON.parse('{'));
  const table = Object.assign(new Renderer(), { head_structure: { a: { jsonData: { b: { type: 'broken' } } } } });
  expect(() => formatCell(table, 'json', 'a', {})).toThrow();
  expect(table.override_head_structure).toBeNull();
});

test('plug-ins replace or take away a type, for the renderers that come after', () => {
  const early = new Renderer();
  kesto_register_qable_type('text', (key, value, id, _column, table) => `<b>${key} ${value} ${id} ${table.ORM}</b>`);
  kesto_register_qable_type('cash', undefined);
  expect(draw('text', 'x').html()).toBe('<b>a x 1 visits</b>');
  expect(draw('cash', 5).html()).toBe('5');
  expect(formatCell(early, 'text', 'a', 'x')).toBe('x');
});

test('a date that somebody has written out leaves the place of how long ago it was empty', () => {
  const places = draw('datetime', '01.02.2024 10:00').find('.qable-datetime-span').get();
  expect(places.map(({ textContent }) => textContent)).toEqual(['']);
});

test('how long ago something was is renewed while it is on the page, by one timer for all', () => {
  const idle = vi.getTimerCount();
  const cells = ['datetimeseconds', 'datetime', 'date'].map((type) => draw(type, MOMENT).appendTo(document.body));
  expect(vi.getTimerCount()).toBe(idle + 1);
  vi.advanceTimersByTime(3600_000);
  for (const cell of cells) expect(cell.find('span').text()).toBe('4 hours ago');
  for (const cell of cells) cell.remove();
  vi.advanceTimersByTime(60_000);
  expect(vi.getTimerCount()).toBe(idle);
});
