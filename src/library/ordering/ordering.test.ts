import { expect, test } from 'vitest';
import { ORDER_STATUSES } from '../../pure/rows/order-status';

const { getComment, getFirstComment, getLastComment, getLastStationComment } = vrel.comments;

const HOSTILE = '<img src=x onerror="alert(1)"> {{7*7}}';
const guest = ['Mira', 'no onions', 1767260000, 1];
const station = ['Kitchen', HOSTILE, 1767260100, 2];

test.each([
  ['a conversation', JSON.stringify([guest, station]), 'no onions', HOSTILE, HOSTILE],
  ['a guest has the last word', [station, guest], HOSTILE, 'no onions', ''],
  ['one remark without its list', guest, 'no onions', undefined, ''],
  ['nothing', '[]', undefined, undefined, ''],
  ['plain text', 'no onions', undefined, undefined, ''],
])('%s', (_what, list: any, first, last, ofStation) => {
  expect([getFirstComment(list), getLastComment(list), getLastStationComment(list)]).toEqual([first, last, ofStation]);
});

test('what people wrote shows as they wrote it', () => {
  const list: any = [guest, ['', HOSTILE, 1767260200, '2']];
  const rows = getComment(list).children();
  expect(rows.get().map((row) => row.textContent)).toEqual(['Mira no onions', HOSTILE]);
  expect(rows.find('img, strong')).toHaveLength(1);
  expect($(getLastStationComment(list, true)).text()).toBe(`«${HOSTILE}»`);
});

test.each([
  ['grey', ['sent']],
  ['blue', ['running', 'participating']],
  ['yellow', ['chatting', 'wait']],
  ['green', ['finished', 'granted', 'new', 'confirmed']],
  ['orange', ['denied']],
  ['red', ['storno', '', null, 'constructor']],
])('orders are %s while they are %j', (colour, statuses) => {
  expect(statuses.map(vrel.orders.getStatusColor)).toEqual(statuses.map(() => colour));
});

test('each status has a word, and plug-ins know which are over', () => {
  const keys = Object.keys(ORDER_STATUSES).map((status) => `order_status_${status}`);
  expect(keys.filter((key) => label(key) === key)).toEqual([]);
  expect(vrel.basket.finishedStatuses).toEqual(['finished', 'storno', 'wrong', 'deleted', 'calling', 'active']);
  expect(vrel.basket.badStatuses).toEqual(['storno', 'wrong', 'deleted']);
});
