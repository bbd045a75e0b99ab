import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { heard } from '../../../../journeys/support/unit/heard';
import { clearTables, fakeTables, pagedTable, settle } from '../../../../journeys/support/unit/paged-tables';
import { press, stackEntries } from '../../../../journeys/support/unit/stacked';
import { EVERY_ROW } from '../../../pure/every-row';
import type { Loader } from '.';

declare let localCache: Record<string, any>;

beforeEach(() => {
  vi.useFakeTimers();
  return () => {
    clearTables();
    vi.useRealTimers();
  };
});

async function scroll(times = 1): Promise<void> {
  for (let count = 0; count < times; count++) {
    $(document).trigger('scroll');
    await settle();
  }
}
const idsOf = (paged: Loader): string[] => [...paged.rows()].map(({ dataset }) => dataset.id as string);
const isBusy = (): boolean => $('.loading, .kesto-qable-blocked').length > 0;

test.each([
  [45, {}, [1, 2, 3]],
  [40, {}, [1, 2, 3]],
  [0, {}, [1]],
  [45, { forceItemsPerPage: '10' }, [1, 2, 3, 4, 5]],
  [45, { endpointData: { I: 10 } }, [1, 2, 3, 4, 5]],
  [45, { getAll: true }, [1]],
])('%i rows with %j come in the pages %j, and one question refreshes them all', async (total, definition, pages) => {
  const { asked } = fakeTables(total);
  const paged = await pagedTable(definition);
  await scroll(7);
  paged.refresh();
  expect(isBusy()).toBe(false);
  await settle();
  expect(asked.map(({ p }) => p)).toEqual([...pages, 1]);
  expect(asked.at(-1)?.size).toBeGreaterThanOrEqual(asked[0].size * pages.length);
  expect([paged.rows().length, Object.keys(localCache.sales[0]).length]).toEqual([total, total]);
});

test('a refresh brings new rows where the server has them, whatever page is loaded', async () => {
  const { next } = fakeTables(45);
  const paged = await pagedTable({ checkable: 1 });
  await scroll();
  paged.rows().first().children('.checkable').trigger('click');
  const rows = { 1: { name: 'one' }, 2: {}, 98: {}, 99: {} };
  next.push([200, { sales: [rows, {}, '', '', [99, 1, 98, 2]], count: { result: 47 } }]);
  const later = { 100: {}, ...rows };
  next.push([200, { sales: [later, {}, '', '', [100, 99, 1, 98, 2]], count: { result: 48 } }]);
  for (let count = 0; count < 2; count++) paged.refresh();
  await settle();
  const top = ['100', '99', '1', '98', '2', '3'];
  expect([idsOf(paged).slice(0, 6), paged.rows().length, paged.count]).toEqual([top, 43, 48]);
  expect([paged.table.getChecked(), $('[data-id="1"] [data-key="name"]').text()]).toEqual([['1'], 'one']);
});

test('where a row takes the place of another one, it can not be pressed for a moment', async () => {
  stackEntries();
  onTestFinished(() => void vi.restoreAllMocks());
  const { next } = fakeTables();
  const paged = await pagedTable();
  const pressRow = (id: number) => press(paged.rows().filter(`[data-id="${id}"]`)[0]);
  await settle(400);
  paged.rerender();
  await settle(100);
  expect(pressRow(2)).toBe(true);
  next.push([200, { sales: [{ 1: {}, 99: {} }, {}, '', '', [99, 1]], count: { result: 46 } }]);
  paged.rerender();
  await settle(399);
  expect([pressRow(99), pressRow(1)]).toEqual([false, false]);
  await settle(1);
  expect(pressRow(99)).toBe(true);
});

test('"all" are those of one search, however often they are drawn', async () => {
  fakeTables(2);
  vi.stubGlobal('$active_cms_store', 3);
  const paged = await pagedTable({ checkable: true, search: true, store_filter: 'orders' });
  paged.table.container.find('> .kesto-qable-head > .checkable').trigger('click');
  const ticked: number[] = [];
  for (const search of ['', '', 'tea', '']) {
    paged.search = search;
    paged.rerender();
    await settle();
    ticked.push(paged.table.getChecked().length);
  }
  vi.unstubAllGlobals();
  expect(ticked).toEqual([2, 2, 0, 0]);
});

test('who only hears a table is told what a search has left of it, and not each time that its rows come again', async () => {
  const { next } = fakeTables(45);
  const paged = await pagedTable({ search: true });
  for (const [search, hits] of [
    ['tea', 3],
    ['tea', 3],
    ['teas', 0],
    ['', 45],
  ] as const) {
    next.push([200, { sales: [hits ? { 1: {} } : {}, {}], count: { result: hits } }]);
    paged.search = search;
    paged.rerender();
    await settle();
  }
  await settle(100);
  expect(heard()).toEqual(['Results: 3', 'No results', 'Results: 45']);
});

test('a reply without a structure leaves the table in use', async () => {
  const { next } = fakeTables();
  next.push([200, { sales: [{ 1: {} }], count: { result: 1 } }]);
  const paged = await pagedTable({ autoload_localCache: true });
  expect([paged.rows().length, isBusy()]).toEqual([1, false]);
});

test.each<[what: string, order: object, ids: string[]]>([
  ['a list with gaps', { 0: 3, 2: 1, 3: 2 }, ['3', '1', '2']],
  ['a record by id', { 1: 1, 2: 2, 3: 3 }, ['3', '2', '1']],
  ['a list that was sorted with its keys', { 0: 1, 1: 2, 2: 3 }, ['3', '2', '1']],
])('rows are sorted by the servers or else here, also where their order comes as %s', async (_what, order, ids) => {
  const { next } = fakeTables();
  const rows = { 1: { name: 'a' }, 2: { name: 'b' }, 3: { name: 'c' } };
  next.push([
    200,
    { sales: { 0: rows, 1: { name: { type: 'text', label: 'Name' } }, 4: order }, count: { result: 3 } },
  ]);
  expect(idsOf(await pagedTable({ sort_by: 'name', sort_type: 'DESC' }))).toEqual(ids);
});

test('a table may ask for the rows of another name', async () => {
  fakeTables(2);
  const paged = await pagedTable({ id: 'latest', endpointData: { A: 'sales' } });
  expect([idsOf(paged), Object.keys(localCache.latest[0])]).toEqual([
    ['1', '2'],
    ['1', '2'],
  ]);
});

test('an edit shows in a table whose records have another name', async () => {
  fakeTables();
  const lookup = [{ 1: { name: 'kept' }, 500: {} }, {}, '', ''];
  localCache.sales = lookup;
  const paged = await pagedTable({ id: 'latest', ORM: 'sales' });
  expect(localCache.sales).toBe(lookup);
  vrel.content.set('sales', true, 1, { name: 'changed' });
  await settle();
  expect(paged.rows().first().text()).toContain('changed');
});

test('who is in a row by keyboard is still there when the rows have come anew, twice in a row', async () => {
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as any); // all is in sight
  onTestFinished(() => void vi.restoreAllMocks());
  fakeTables(5);
  const paged = await pagedTable({ checkable: 1 });
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Tab', bubbles: true }));
  paged.rows().eq(2).find('[tabindex]')[0].focus();
  paged.rerender();
  paged.rerender();
  await settle();
  expect(paged.rows().eq(2).find(':focus')).toHaveLength(1);
});

test('of hundreds of loaded rows a refresh asks for the first, and for those in view', async () => {
  const { asked } = fakeTables(700);
  const paged = await pagedTable({ forceItemsPerPage: 100 });
  await scroll(2);
  const rows = paged.rows().get();
  for (const [index, row] of rows.entries())
    row.getBoundingClientRect = () => new DOMRect(0, (index - 205) * 40, 100, 40);
  paged.refresh();
  expect(asked.slice(3).map(({ p, size }) => [p, size])).toEqual([
    [1, 100],
    [3, 100],
  ]);
});

test('a refresh lets no page overtake the one that is on its way', async () => {
  const { asked, next } = fakeTables(100);
  const paged = await pagedTable();
  next.push(null);
  await scroll();
  paged.refresh();
  await settle();
  await scroll();
  expect(asked.map(({ p }) => p)).toEqual([1, 2, 1]);
});

test('a refresh that overtakes the first page keeps no later one from coming', async () => {
  vi.spyOn(Element.prototype, 'getClientRects').mockReturnValue([{}] as any); // all is in sight
  onTestFinished(() => void vi.restoreAllMocks());
  fakeTables(45);
  const paged = await pagedTable();
  const { getter } = paged;
  paged.getter = (answer, all, noPage, unanswered, again) =>
    getter((...reply) => void setTimeout(answer, again ? 0 : 100, ...reply), all, noPage, unanswered, again);
  paged.rerender();
  paged.refresh();
  await settle(1000);
  expect(paged.rows()).toHaveLength(45);
});

test.each([
  [true, ['90', '1', '3']],
  [false, ['90', '1', '2', '3']],
])(
  'rows stay until new ones have come, and those that have gone leave if nobody is at them: %s',
  async (isFree, left) => {
    const { next } = fakeTables(3);
    const paged = await pagedTable();
    next.push([200, { sales: [{ 1: {}, 3: {}, 90: {} }, {}, '', '', [90, 1, 3]], count: { result: 3 } }]);
    paged.renew(() => isFree);
    expect([idsOf(paged), isBusy()]).toEqual([['1', '2', '3'], false]);
    await settle();
    expect([idsOf(paged), isBusy()]).toEqual([left, false]);
    expect(Object.keys(localCache.sales[0])).toEqual([...left].sort((one, other) => Number(one) - Number(other)));
  },
);

test('a table that was renewed goes on after the pages that it has, and shows what has come since', async () => {
  const { asked, next } = fakeTables(65);
  const paged = await pagedTable();
  await scroll();
  const ids = Array.from({ length: 40 }, (_, index) => index + 1);
  const reply = (...sales: number[]) => [Object.fromEntries(sales.map((id) => [id, {}])), {}, '', '', sales];
  next.push([200, { sales: reply(...ids), count: { result: 65 } }]);
  next.push([200, { sales: reply(90, ...ids), count: { result: 66 } }]);
  for (let count = 0; count < 2; count++) paged.renew(() => true);
  await settle();
  expect([idsOf(paged)[0], paged.rows().length]).toEqual(['90', 41]);
  await scroll();
  expect([asked.at(-1)?.p, paged.rows().length]).toEqual([3, 61]);
});

test('what a refresh has brought outlasts the late answer to an earlier one', async () => {
  const { next } = fakeTables(2);
  const paged = await pagedTable();
  const reply = (name: string) => ({ sales: [{ 1: { name } }, {}], count: { result: 2 } });
  next.push([200, reply('new'), 500], [200, reply('finished')]);
  for (let count = 0; count < 2; count++) paged.refresh();
  await settle(1000);
  expect(paged.rows().first().text()).toBe('finished');
});

test('a refresh that fails disturbs nobody', async () => {
  const { next, popups } = fakeTables(45);
  const paged = await pagedTable();
  next.push([500, {}], [200, {}]);
  for (let count = 0; count < 2; count++) {
    paged.refresh();
    await settle();
  }
  for (const popup of Object.values(popups)) expect(popup).not.toHaveBeenCalled();
  expect(paged.rows()).toHaveLength(20);
});

test.each([
  [{ error: 'Ask the <boss>' }, 'Ask the <boss>'],
  [{}, 'You are not allowed to do this.'],
])('who may not see the rows any more reads why above them, until an answer succeeds: %j', async (reply, words) => {
  const { next } = fakeTables(45);
  const paged = await pagedTable();
  next.push([403, reply], [403, reply]);
  const notes: string[][] = [];
  for (let count = 0; count < 3; count++) {
    paged.refresh();
    await settle();
    notes.push(Array.from(paged.frame.find('[role="alert"]'), (note) => note.textContent ?? ''));
  }
  const note = [`The rows could not be loaded. ${words}`];
  expect([notes, paged.rows().length]).toEqual([[note, note, []], 20]);
});

test('a table that has missed more than it shows begins anew', async () => {
  const { next } = fakeTables(45);
  const paged = await pagedTable();
  const ids = Array.from({ length: 20 }, (_, index) => 90 - index);
  const rows = Object.fromEntries(ids.map((id) => [id, {}]));
  next.push([200, { sales: [rows, {}, '', '', ids], count: { result: 70 } }]);
  next.push([200, { sales: [rows, {}, '', '', ids], count: { result: 70 } }]);
  paged.refresh();
  await settle();
  expect(idsOf(paged)).toEqual(ids.map(String));
});

test('the request holds sort, forced filters and the store; the main servers can be asked instead', async () => {
  const { calls, asked } = fakeTables();
  vi.stubGlobal('$active_cms_store', 3);
  const required_filters = [{ group: 7 }];
  await pagedTable({ sort_by: 'a', sort_type: 'DESC', required_filters, store_filter: 'orders', use_v4: 1 });
  vi.stubGlobal('$active_cms_store', 4);
  await scroll();
  vi.unstubAllGlobals();
  expect(asked[1]).toMatchObject({ p: 2, filters: { 'orders.cms_stores_id': 4 } });
  const filters = { group: 7, 'orders.cms_stores_id': 3 };
  expect(calls[0].url).toContain('api/v4/Data/RFT/Get');
  expect(calls[0].fields).toMatchObject({
    A: 'sales',
    F: JSON.stringify({ sb: 'a', st: 'DESC', p: 1, search: '', filters, date: {} }),
    I: '20',
    no_results: '',
  });
});

test('a window that grows changes the size of pages only with the next page 1', async () => {
  const { asked } = fakeTables(200);
  const paged = await pagedTable({ itemsPerPage: true });
  window.innerHeight = 1400;
  await scroll();
  expect($('[name="items"]').val()).toBe('20');
  paged.rerender();
  expect($('[name="items"]').val()).toBe('50');
  expect(asked.map(({ p, size }) => `${p}:${size}`)).toEqual(['1:20', '2:20', '1:50']);
});

test('a table that scrolls by itself asks 1500 px before its end, and not while hidden or gone', async () => {
  const { asked } = fakeTables(200);
  const paged = await pagedTable();
  const box = paged.table.container.css('overflow-y', 'auto');
  Object.defineProperty(box[0], 'scrollHeight', { value: 4000 });
  const pagesAt = async (top: number) => {
    box.scrollTop(top).trigger('scroll').trigger('scroll');
    await scroll();
    return asked.length;
  };
  expect([await pagesAt(2500), await pagesAt(2501)]).toEqual([1, 2]);
  paged.hide();
  expect(await pagesAt(3000)).toBe(2);
  paged.show();
  expect(await pagesAt(3000)).toBe(3);
  paged.frame.parent().empty();
  expect(await pagesAt(3000)).toBe(3);
});

test('a title sorts on the server while rows are missing, and on the screen once all are there', async () => {
  const { asked } = fakeTables(30);
  const paged = await pagedTable({ sortings: { 'id.ASC': 'First' } });
  const title = () => $('.kesto-qable-head [data-col="name"]').trigger('click');
  title();
  await settle();
  await scroll();
  title();
  expect(asked.map(({ sb, st, p }) => `${sb} ${st} ${p}`)).toEqual(['id ASC 1', 'name ASC 1', 'name ASC 2']);
  expect([idsOf(paged)[0], $('[name="sorting"] :selected').text()]).toEqual(['9', 'Name ↓']);
});

test('an answer from before a reset is neither drawn nor cached', async () => {
  const { next } = fakeTables(2);
  const paged = await pagedTable();
  next.push([200, { sales: [{ 99: { name: 'late' } }, {}], count: { result: 99 } }]);
  paged.rerender();
  paged.rerender();
  await settle();
  expect([idsOf(paged), Object.keys(localCache.sales[0]), paged.count]).toEqual([['1', '2'], ['1', '2'], 2]);
});

test.each([
  ['a failure', 500],
  ['a reply without the table', 200],
])('after %s the user is told, and the same page can be asked for again', async (_, status) => {
  const { asked, next } = fakeTables();
  const paged = await pagedTable({ filters: {} });
  next.push([status, {}]);
  await scroll();
  expect([$('.popup-classic').length, isBusy()]).toEqual([1, false]);
  $('.kesto-qable-note .kesto-btn').trigger('click');
  await settle();
  expect([asked.map(({ p }) => p), paged.rows().length, $('.kesto-qable-note').length]).toEqual([[1, 2, 2], 40, 0]);
});

test('what has failed is asked for again once the line is back, unless somebody was quicker', async () => {
  const { asked, next } = fakeTables(2);
  next.push([500, {}], [500, {}]);
  const paged = await pagedTable();
  $('.kesto-qable-note .kesto-btn').trigger('click');
  await settle();
  window.dispatchEvent(new Event('online'));
  await settle();
  expect([asked.length, idsOf(paged)]).toEqual([3, ['1', '2']]);
});

test('tables that columns refer to are brought along, also those of columns inside a value, but none that a join hides', async () => {
  const { next, calls } = fakeTables();
  const inner = { wish: { values: { wish: { data: { guest: { type: 'localCache', localCache: 'guests' } } } } } };
  const cols = { name: {}, owner: { type: 'localCache', localCache: 'staff' } };
  const columns = {
    empty: null,
    options: { type: 'json', jsonData: { wishes: { type: 'rows', values: inner } } },
    room: { type: 'join', join_to: 'room', join_output: ['name'], join_structure: { cols } },
  };
  next.push([200, { sales: [{ 1: {} }, columns], count: { result: 1 } }]);
  await pagedTable({ autoload_localCache: true });
  expect(calls.find(({ url }) => url.endsWith('Content/Get'))?.fields).toMatchObject({ 'data[]': 'guests' });
});

test('columns that come only with the first rows still head them', async () => {
  const { next } = fakeTables(2);
  next.push([200, { sales: [[], [], '', '', []], count: { result: 0 } }]);
  const paged = await pagedTable();
  paged.refresh();
  await settle();
  expect([$('.kesto-qable-head').text(), paged.rows().text()]).toEqual(['Name', '<b>1<b>2']);
});

test('an answer ends the busy sign, save that of a form which is being saved above the table', async () => {
  fakeTables();
  const paged = await pagedTable();
  loader.start();
  paged.refresh();
  await settle();
  expect(loader.isShown()).toBe(false);
  new vrel.form('', { a: { type: 'text', new: true } }, {}).show();
  loader.start();
  paged.refresh();
  await settle();
  expect(loader.isShown()).toBe(true);
  loader.stop();
});

test('rows that were asked for before a save are asked for again', async () => {
  const { asked, next } = fakeTables(2);
  const paged = await pagedTable();
  next.push([200, { sales: [{ 1: { name: 'old' } }, {}], count: { result: 1 } }]);
  vrel.content.set('sales', true, 1, { name: 'new' });
  paged.refresh();
  await settle(1000);
  expect([asked.map(({ p }) => p), paged.rows().text()]).toEqual([[1, 1, 1], '<b>1<b>2']);
});

test('the figures of the last search go when the next one fails', async () => {
  const { next } = fakeTables();
  next.push([200, { sales: [{ 1: {} }, {}], count: { result: 1, count: 1 } }], [500, {}]);
  const paged = await pagedTable();
  expect($('.kesto-qable-count')).toHaveLength(1);
  paged.rerender();
  await settle();
  expect($('.kesto-qable-count')).toHaveLength(0);
});

test('an export table opens the export with all rows, and nothing after a failure', async () => {
  const { asked, next } = fakeTables();
  const open = () => $('.vrelModal[aria-hidden="false"]').text();
  next.push([500, { error: 'No' }]);
  await pagedTable({ export: true });
  expect(open()).toBe('');
  const paged = await pagedTable({ export: true });
  expect([asked[1].all, paged.rows().length, localCache.sales[4].length]).toEqual([EVERY_ROW, 0, 45]);
  expect(open()).toContain(label('please_choose'));
});

test('rows on the screen follow their cached values also after all rows were fetched', async () => {
  fakeTables();
  const paged = await pagedTable();
  const done = vi.fn();
  paged.manually_get(done, true, true);
  await settle();
  localCache.sales[0][1].name = 'changed';
  await settle();
  expect([done.mock.calls.length, paged.rows().length, localCache.sales[4].length]).toEqual([1, 20, 45]);
  expect(paged.rows().first().text()).toContain('changed');
});

test('a second table of one name has its own rows, and leaves cache and registry to the first', async () => {
  const { next, asked } = fakeTables();
  const list = await pagedTable({ search: true });
  list.search = 'mine';
  next.push([200, { sales: [{ 3: { name: 'one' } }, {}], count: { result: 1 } }]);
  const single = await pagedTable();
  expect(Object.keys(localCache.sales[0])).toEqual(['3']);
  single.frame.remove();
  expect([Object.keys(localCache.sales[0]).length, vrel.qable.instances.sales === list]).toEqual([20, true]);

  // The list is drawn again behind another one.
  await pagedTable();
  await pagedTable({ search: true, container: list.args.container.empty() });
  expect(asked.at(-1)?.search).toBe('mine');
});

test('with try_local a table shows what the last one had, and goes on after its page', async () => {
  const { asked } = fakeTables();
  const { frame } = await pagedTable();
  await scroll();
  frame.remove();
  const paged = await pagedTable({ try_local: true });
  expect([asked.length, paged.rows().length]).toEqual([2, 40]);
  await scroll(2);
  expect([asked.map(({ p }) => p), paged.rows().length]).toEqual([[1, 2, 3], 45]);
});

test('owners hear of the first rows once, and again when they ask for it', async () => {
  fakeTables();
  const heard: string[] = [];
  const hear = (who: string) => () => void heard.push(who);
  const definition = { module: { callback: hear('module') }, customCallback: hear('custom'), callback: hear('plain') };
  const paged = await pagedTable(definition);
  await scroll();
  paged.customCallback = hear('again');
  paged.rerender();
  await settle();
  expect(heard).toEqual(['module', 'custom', 'plain', 'again']);
});

test.each([
  ['', ['1', '2', '3']],
  ['red', ['1', '3']],
  ['blue', []],
])('the search "%s" finds the cached rows %j', async (search, ids) => {
  const rows = { 1: { a: 'Red Wine' }, 2: { a: 'Redwood' }, 3: { b: 'Redwood' }, 4: { a: 'red', deleted: '1' } };
  localCache.wines = [rows, { a: { qable: 1 }, b: { localize: 1 } }];
  vi.stubGlobal('locale', (text: string) => text);
  const paged = await pagedTable({ RFT: false, ORM: 'wines' });
  paged.search = search;
  paged.rerender();
  await scroll();
  vi.unstubAllGlobals();
  expect([idsOf(paged), isBusy()]).toEqual([ids, false]);
  expect($('.kesto-qable-note').text()).toBe(ids.length ? '' : 'No results');
});

test("content is searched by the words that the table's header has looked up", async () => {
  localCache.offers = { 5: { cart_name: 7 }, 6: { cart_name: 8 } } as any;
  vi.stubGlobal('locale', (id: number) => ({ 7: 'Restaurant', 8: 'Spa' })[id]);
  const header = { cart_name: { type: 'text', qable: 1, localize: 1 } };
  const paged = await pagedTable({ RFT: false, ORM: 'offers', header });
  paged.search = 'rest';
  paged.rerender();
  await scroll();
  vi.unstubAllGlobals();
  expect(idsOf(paged)).toEqual(['5']);
});

test("a caller's function gets page and search, and a title sorts the rows that it has brought", async () => {
  const getter = vi.fn((page, answer) => answer({ [page]: { a: -page } }, 30));
  const paged = await pagedTable({ RFT: false, getter, header: { a: { type: 'number', qable: 1 } } });
  await scroll(3);
  expect([idsOf(paged), getter.mock.calls[1]]).toEqual([
    ['1', '2'],
    [2, expect.any(Function), ''],
  ]);
  $('.kesto-qable-head [data-col="a"]').trigger('click');
  expect([idsOf(paged), getter.mock.calls.length]).toEqual([['2', '1'], 2]);
});

test('the search waits for a pause and for the last search, and an emptied box asks at once', async () => {
  const { asked, next } = fakeTables();
  await pagedTable({ search: true, search_required: true, itemsPerPage: true });
  const type = async (text: string, wait: number) => {
    $('[name="search"]').val(text).trigger('input');
    await settle(wait);
    return asked.map(({ search }) => search).join('|');
  };
  await type('t', 799);
  expect(await type('tea ', 800)).toBe('tea ');
  expect(await type('tea ', 800)).toBe('tea ');
  expect(await type(' ', 0)).toBe('tea |');
  next.push([500, {}], null);
  await type('fails', 800);
  await type('hangs', 800);
  expect(await type('waits', 5000)).toBe('tea ||fails|hangs');
  $('[name="items"]').val(100).trigger('change');
  await settle(1100);
  expect(asked.at(-1)).toMatchObject({ search: 'waits', size: 100, p: 1 });
});

test('a new table takes over search, order and page size', async () => {
  const { asked } = fakeTables();
  const definition = { search: true, itemsPerPage: true, sortings: { 'a.DESC': 'Down', 'a.ASC': 'Up' } };
  const { frame } = await pagedTable({ ...definition, sort_by: 'other' });
  $('[name="sorting"]').val('a.ASC').trigger('change');
  $('[name="items"]').val(50).trigger('change');
  $('[name="search"]').val('tea').trigger('keyup');
  await settle(800);
  frame.remove();
  await pagedTable(definition);
  expect(asked[0]).toMatchObject({ sb: 'a', st: 'DESC' });
  expect(asked.at(-1)).toMatchObject({ sb: 'a', st: 'ASC', size: 50, search: 'tea' });
  expect([...$('input, select')].map((field) => $(field).val())).toEqual(['tea', 'a.ASC', '50']);
});

test('buttons follow conditions, roles and ticks, also when ticked rows go', async () => {
  fakeTables();
  vi.stubGlobal('$roles', ['cook']);
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const click = vi.fn();
  const paged = await pagedTable({
    checkable: true,
    top_buttons: [
      { id: 'a', roles: ['cook'] },
      { id: 'b', roles: ['boss'] },
      { id: 'c', condition: () => false },
      { id: 'no title', title: Promise.resolve('New') as any },
    ],
    checkable_buttons: [{ id: 'd', click }],
  });
  vi.unstubAllGlobals();
  const usable = () => [...$('.kesto-qable-top-buttons > :not(.disabled)')].map(({ dataset }) => dataset.id).join();
  paged.rows().slice(1, 4).children('.checkable').trigger('click');
  paged.deleteRow(3);
  $('[data-id="d"][data-n="2"]').trigger('click');
  expect([usable(), click.mock.calls, error.mock.calls.length]).toEqual(['a,d', [[['2', '4']]], 1]);
  error.mockRestore();
  paged.rerender();
  expect(usable()).toBe('a');
});
