import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import { clearTables, fakeTables, pagedTable, settle } from '../../../../journeys/support/unit/paged-tables';

declare let localCache: Record<string, any>;

beforeEach(() => {
  vi.useFakeTimers();
  globalThis.timezone = 'UTC';
  return () => {
    clearTables();
    vi.useRealTimers();
  };
});

const values = { a: 'Apples', b: 'Beans' };
const FILTERS = {
  one: { type: 'select', label: 'One', values, defaultValue: 'a' },
  many: { type: 'select', multiple: 1, values },
  day: { type: 'date' },
  guest: { type: 'qable', ORM: 'guests', output: ['name'] },
  words: { type: 'text' },
  tiles: { selectable: 2, values: { a: { label: 'Apples' }, b: { en: 'Beans' } } },
  never: { type: 'select', values, defaultValue: 'a', condition: () => false },
};

const field = (key: string): JQuery => $(`.qable-filter-entry[data-col="${key}"]`).last();
const choose = (key: string, value: string) => field(key).find('select').val(value).trigger('change');
const pickDay = (key: string, day: string) => field(key).find('input.datepicker').data('picker').select(day);
const shown = () => [...$('.qable-filter-entry :input')].map((control) => $(control).val());

async function pickGuest(): Promise<void> {
  field('guest').find('.kesto-btn').trigger('click');
  await settle();
  $('.vrelModal .kesto-qable-row[data-id="2"] .kesto-btn').trigger('click');
  await settle(1000);
}

async function setAll(): Promise<void> {
  choose('one', 'b');
  choose('many', 'a');
  choose('many', 'b');
  for (const key of ['date_start', 'day']) pickDay(key, '2026-01-14');
  for (const key of ['date_end', 'day_end']) pickDay(key, '2026-01-15');
  field('words').find('input').val('tea').trigger('input').trigger('keyup');
  for (const tile of field('tiles').find('.grid-entry')) tile.click();
  await pickGuest();
}

const ALL = {
  date: { start: '14.01.2026', end: '15.01.2026' },
  filters: {
    one: 'b',
    many: 'a,b',
    day: '1768348800',
    day_end: '1768435200',
    $dateFilters: ['day'],
    guest: '2',
    words: 'tea',
    tiles: 'a,b',
  },
};
const narrowing = ({ date, filters }: any) => ({ date, filters });

test('what a field proposes is no filter until somebody chooses it', async () => {
  const { asked } = fakeTables();
  const types = ['datetime', 'time', 'timestamp', 'birthday', 'bigNumber', 'boolean', 'text'];
  const choice = { type: 'select', values, allowEmpty: false };
  await pagedTable({ filters: { choice, ...Object.fromEntries(types.map((type) => [type, { type }])) } });
  field('text').find('input').val('tea').trigger('input').trigger('keyup');
  await settle(1000);
  expect(asked.at(-1)?.filters).toEqual({ text: 'tea' });
  pickDay('datetime', '2026-01-14');
  field('bigNumber').find('.kesto-form-bigNumber-plus').trigger('click');
  await settle(1000);
  expect(asked.at(-1)?.filters).toEqual({ text: 'tea', datetime: '14.01.2026', bigNumber: 2 });
});

test('each kind of filter reaches the server, and the reset takes all back but what is required', async () => {
  const { asked } = fakeTables();
  await pagedTable({ dateFilter: true, filters: FILTERS, required_filters: [{ group: 7 }] });
  const [first, fresh] = [narrowing(asked[0]), shown()];
  expect(first).toEqual({ date: {}, filters: { one: 'a', group: 7 } });
  expect(fresh).toEqual(['', '', 'a', '', '', '', '']);
  expect(field('tiles').text()).toBe('ApplesBeans');
  await setAll();
  expect(narrowing(asked.at(-1))).toEqual({ ...ALL, filters: { ...ALL.filters, group: 7 } });
  expect(field('guest').find('.kesto-btn').text()).toBe('<b>2');

  $('.qable-resetter').trigger('click');
  expect([narrowing(asked.at(-1)), shown(), $('.kesto-qable-chosen > *, .checked').length]).toEqual([first, fresh, 0]);
  expect(field('guest').text()).toContain('All');
});

test('half a range asks nothing, and a badge takes its value back', async () => {
  const { asked } = fakeTables();
  await pagedTable({ dateFilter: true, filters: { day: FILTERS.day, many: FILTERS.many } });
  pickDay('date_start', '2026-01-14');
  pickDay('day_end', '2026-01-14');
  const lacking = ['date_end', 'day'].map((key) => field(key).find('[aria-invalid="true"]').attr('placeholder'));
  expect(lacking).toEqual(['Until is missing', 'From is missing']);
  choose('many', 'a');
  choose('many', 'b');
  for (const value of ['a', 'b']) $(`.badge[data-filter="many"][data-value="${value}"]`).trigger('click');
  expect(asked.map(({ filters }) => filters)).toEqual([{}, { many: 'a' }, { many: 'a,b' }, { many: 'b' }, {}]);
  expect([asked[2].date, $('.kesto-qable-chosen > *').length]).toEqual([{}, 0]);
});

test.each([
  ['all that it can show', { dateFilter: true, filters: FILTERS }, ALL],
  ['nothing without fields', { filters: {} }, { date: {}, filters: {} }],
  [
    'only date and pick with reset_filters',
    { dateFilter: true, filters: FILTERS, reset_filters: true },
    { date: ALL.date, filters: { one: 'a', guest: '2' } },
  ],
])('a new table takes over %s, and shows what it asks', async (_, definition, expected) => {
  const { asked } = fakeTables();
  const { frame } = await pagedTable({ dateFilter: true, filters: FILTERS });
  await setAll();
  frame.remove();
  await pagedTable(definition);
  expect(narrowing(asked.at(-1))).toEqual(expected);
  // The next change reads all fields.
  choose('one', '');
  expect(narrowing(asked.at(-1))).toEqual({ ...expected, filters: { ...expected.filters, one: undefined } });
});

test('a picker over content adds its rows there, and takes none away', async () => {
  fakeTables();
  localCache.guests = { 99: { name: 'Kept' } };
  await pagedTable({ filters: { guest: FILTERS.guest } });
  await pickGuest();
  expect([localCache.guests[99], localCache.guests[2]]).toEqual([{ name: 'Kept' }, { name: '<b>2' }]);
});

test('with timeFilter a time follows its day, and the next table shows both', async () => {
  const { asked } = fakeTables();
  const definition = { dateFilter: true, timeFilter: true };
  await pagedTable(definition);
  for (const key of ['date_start', 'date_end']) pickDay(key, '2026-01-14');
  field('date_end').find('input.timepicker').data('picker').select(420);
  await settle(1000);
  $(document.body).empty();
  await pagedTable(definition);
  expect(asked.at(-1)?.date).toEqual({ start: '14.01.2026', end: '14.01.2026 07:00' });
  expect(shown()).toEqual(['14.01.2026', '', '14.01.2026', '07:00']);
});

test("the reset in a picker's dialog takes back only its row", async () => {
  const { asked } = fakeTables();
  await pagedTable({ filters: { one: FILTERS.one, guest: FILTERS.guest } });
  await pickGuest();
  field('guest').find('.kesto-btn').trigger('click');
  await settle();
  $('.vrel-modal-footer .button-white').trigger('click');
  await settle(1000);
  expect([asked.at(-1)?.filters, field('guest').text().trim()]).toEqual([{ one: 'a' }, 'All']);
});

test('an owner who waits for the tables of its filters is called when they are there', async () => {
  const calls = fakeServers(() => [200, { tags: [{ 5: { name: 'Vegan' } }, {}, '', ''] }]);
  const filters = { tag: { type: 'localCache', localCache: 'tags' } };
  const paged = await pagedTable({ search_required: true, autoload_filters_localCache: true, filters });
  const names: string[] = [];
  for (const _time of [1, 2]) {
    paged.ready(() => names.push(localCache.tags[0][5].name));
    await settle();
  }
  expect([names, calls.length]).toEqual([['Vegan', 'Vegan'], 1]);
});

test('a filter gets its choices once their table has come; the rows come also without it', async () => {
  const definition = {
    autoload_filters_localCache: true,
    filters: { tag: { type: 'localCache', localCache: 'tags' } },
  };
  let tags: [number, object] = [500, {}];
  fakeServers(({ url }) => (url.endsWith('Content/Get') ? tags : [200, { sales: [{ 1: {} }, {}] }]));
  const paged = await pagedTable(definition);
  expect([paged.rows().length, loader.isShown()]).toEqual([1, false]);
  tags = [200, { tags: [{ 5: { name: 'Vegan' } }, {}, '', ''] }];
  paged.rerender();
  await settle();
  expect($('.kesto-qable-filter-container option').text()).toBe('AllVegan');
});

test('with search_required the reset empties the table and asks nothing', async () => {
  const { asked } = fakeTables();
  const paged = await pagedTable({ search: true, search_required: true });
  $('[name="search"]').val('tea').trigger('keyup');
  await settle(800);
  $('.qable-resetter').trigger('click');
  expect([asked.length, paged.rows().length, $('[name="search"]').val()]).toEqual([1, 0, '']);
});

test('the reset comes beside the search, and above the rows only in the line of what is chosen', async () => {
  fakeTables();
  await pagedTable({ search: true, filters: { many: FILTERS.many } });
  const place = () => $('.kesto-qable-reset').parent().attr('class');
  $('[name="search"]').val('tea').trigger('keyup');
  await settle(800);
  expect([place(), $('.kesto-qable-chosen').length]).toEqual(['kesto-qable-search-container', 0]);
  choose('many', 'a');
  expect(place()).toBe('kesto-qable-chosen');
  $('.badge[data-filter="many"]').trigger('click');
  expect(place()).toBe('kesto-qable-search-container');
});

const ROOM = { room: { type: 'select', values: { 4: 'Bar' } } };
test.each([{}, ROOM])(
  "with %j in the bar a module's filters are forced until its button is pressed",
  async (filters) => {
    const { asked } = fakeTables();
    const definition = { id: 'sales', RFT: true, filters, container: $('<div>').appendTo('body') };
    const run = (): void => {
      definition.container.empty();
      new vrel.qable.lazy(definition);
    };
    vrel.modules = { sales: { qable_filters: { room: 4 }, qable_filters_output: 'Room 4', run } };
    run();
    await settle();
    expect($('.kesto-qable-module-filter').trigger('click').text()).toContain('Filtered viewRoom 4');
    await settle();
    expect(asked.map(({ filters }) => filters)).toEqual([{ room: 4 }, {}]);
  },
);
