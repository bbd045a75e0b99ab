import { beforeEach, expect, test } from 'vitest';
import { watchEffect } from 'vue';
import { observe } from '../../library/content/view/observe';
import {
  type CachedTable,
  changeRow,
  emptyTable,
  findRow,
  followRecords,
  holdTable,
  putRow,
  type Rows,
  removeRow,
  storeTable,
  tablesOfModule,
  takeRows,
} from './cached-rows';

declare let localCache: Record<string, any>;

beforeEach(() => {
  localCache = { articles: { 1: { name: 'Soup' } }, guests: [{ 1: { name: 'Ada' } }, {}, 'c', ''] };
});

function onPage(name: string, rows: Rows): [CachedTable, () => void] {
  const table = emptyTable();
  const release = holdTable(name, table);
  takeRows(name, table, rows);
  return [table, release];
}

test.each(['articles', 'guests'])('rows of %s are filled, added and removed, and views notice a new field', (name) => {
  const row = observe({ row: findRow(name, 1) });
  let seen = '';
  watchEffect(() => (seen = row.row?.note), { flush: 'sync' });
  putRow(name, '1', { note: 'hot' });
  expect([seen, findRow(name, 1) === row.row]).toEqual(['hot', true]);

  expect(changeRow(name, 2, { name: 'New' })).toBe(false);
  putRow(name, 2, { name: 'New' });
  removeRow(name, 1);
  expect([kesto_get_localCache(name, 1), kesto_get_localCache(name, 2)]).toEqual([false, { name: 'New' }]);
});

test('a stored table is kept when missing, adds to a loaded one, and leaves content alone', () => {
  for (const name of ['articles', 'guests']) storeTable(name, [{ 2: { name: 'Bo' } }, {}]);
  storeTable('rooms', [[], { name: {} }]);
  putRow('missing', 1, {});
  putRow('guests', '__proto__', { polluted: 1 });
  expect(localCache).toEqual({
    articles: { 1: { name: 'Soup' } },
    guests: [{ 1: { name: 'Ada' }, 2: { name: 'Bo' } }, {}, 'c', ''],
    rooms: [{}, { name: {} }],
  });
  expect(localCache.guests[0].polluted).toBeUndefined();
});

test('tables of one name keep their own rows, share changes, and the cache shows the newest on the page', () => {
  const [list, closeList] = onPage('sales', { 1: { sum: 5 }, 2: { sum: 7 } });
  const [order, closeOrder] = onPage('sales', { 2: { sum: 8 } });
  changeRow('sales', 1, { sum: 6 });
  storeTable('sales', [{ 3: { sum: 1 } }, {}]);
  expect([list[0], order[0]]).toEqual([{ 1: { sum: 6 }, 2: { sum: 8 } }, { 2: { sum: 8 } }]);
  expect([localCache.sales === order, findRow('sales', 3)]).toEqual([true, { sum: 1 }]);

  closeOrder();
  closeOrder();
  expect(localCache.sales).toBe(list);
  closeList();
});

test('a report takes the changes of its records, but not the columns that their own list calls the same', () => {
  const [report] = onPage('report', { 1: { sum: 50, status: 'open' } });
  followRecords('sales', report);
  const [list] = onPage('sales', { 1: { sum: 5 } });
  storeTable('sales', [{ 1: { sum: 5 } }, {}]);
  changeRow('sales', 1, { status: 'done' });
  expect([report[0], list[0]]).toEqual([{ 1: { sum: 50, status: 'done' } }, { 1: { sum: 5, status: 'done' } }]);
});

test('a table that has gone gets no rows of others, since the next one may go on with its own', () => {
  const [list, close] = onPage('orders', { 1: { sum: 5 } });
  close();
  storeTable('orders', [{ 2: { sum: 7 } }, {}]);
  expect([Object.keys(list[0]), Object.keys(localCache.orders[0])]).toEqual([['1'], ['1', '2']]);
});

test.each(['articles', 'guests'])('%s takes in the rows of a table over it, and loses none', (name) => {
  const [picker, close] = onPage(name, { 2: { name: 'New' } });
  close();
  expect(Object.keys(picker[0])).toEqual(['2']);
  expect([1, 2].map((id) => !!kesto_get_localCache(name, id))).toEqual([true, true]);
});

test('a further digit makes a table that of another module', () => {
  localCache = { 'GC-M3': [], 'GC-M3V4D1': [], 'GC-M31V4': [] };
  expect(tablesOfModule(3)).toEqual(['GC-M3', 'GC-M3V4D1']);
});
