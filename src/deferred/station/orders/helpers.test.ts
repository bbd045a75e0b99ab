import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { inTheKitchen } from '../../../../journeys/support/unit/order-rows';

declare let localCache: Record<string, any>;

const { helpers } = vrel.station;

beforeEach(inTheKitchen);
afterEach(() => history.replaceState(null, '', '/'));

test.each<[string, unknown[], boolean, unknown]>([
  ['its own list', ['4,3', '4', '4', '4'], true, '4,3'],
  ['its own list, which may be a list', [[4], '3', '3', '3'], false, [4]],
  ['the next level, when it names only stations that are gone', ['99', null, '98', '3'], true, '99'],
  ['nobody, when it says so', ['', '3', '3', '3'], false, false],
  ['the outermost category', [null, '4', '3', '3'], false, '4'],
  ['nobody, when a category says so', [null, null, '', '3'], false, false],
  ['its offer', [null, null, null, '4,3'], true, '4,3'],
  ['nobody, when no level names one', [], false, false],
])('an article goes to %s', (_name, [article, outer, inner, offer], isMine, stations) => {
  localCache.articles[7] = { id_station: article, id_category: 21, id_menu_cart: 8 };
  localCache.cats = { 20: { parent_id: 0, id_station: outer }, 21: { parent_id: 20, id_station: inner } };
  localCache.offers[8] = { id_station: offer };
  expect([helpers.isArticleAssignedToMe(7), helpers.getAssignedStations(7)]).toEqual([isMine, stations]);
  expect(helpers.getAssignedOffers()).toEqual(String(offer).includes('3') ? ['5', '8'] : ['5']);
  history.replaceState(null, '', '/?sales_id');
  expect([helpers.isArticleAssignedToMe(7), helpers.getAssignedStations(7)]).toEqual([true, stations]);
});

test.each([
  ['2', 5, false],
  ['gone', 5, true],
  ['gone', 6, false],
  ['gone', 99, true],
  ['auth', 6, false],
  ['auth', 0, true],
])('a row of article %s from offer %s is ours: %s', (order_value, id_menu_cart, isMine) => {
  expect(helpers.isOrderAssignedToMe({ order_value, id_menu_cart })).toBe(isMine);
});

test('a title names room and guest, as text', () => {
  const RULEDATA = { no_checkin_qrcode: { room_number: '<204', guest_name: '<Lee' } };
  const last_changed_user_info = { [vrel.helpers.hashCode('{"a":1}')]: { new: JSON.stringify({ RULEDATA }) } };
  vrel.platforms.station.modules.requests = { temp_data: { no_checkin_qrcode: { last_changed_user_info } } };
  Object.assign(globalThis, { orders: { 9: { seat: '<12', USERNAME: '<Anna' } } });
  expect([
    helpers.getOrderTitle(9),
    helpers.getOrderTitle('', { USERNAME: 'Anna' }),
    helpers.getOrderTitle(8),
    helpers.getOrderTitle('', { order_value: 'auth', seat: '1', USER_INFO: '{"a":1}' }),
    helpers.getOrderTitle('', { order_value: 'auth', seat: '1', USER_INFO: '{}' }),
  ]).toEqual([
    'Room No. &lt;12 <span>&lt;Anna</span>',
    ' <span>Anna</span>',
    'Visitor',
    'Room No. &lt;204 <span>&lt;Lee</span>',
    'Room No. 1 <span></span>',
  ]);
});

const asked: string[] = [];
const fetching = (name: string) => ({ getOrders: () => asked.push(name) });
const failing = { getOrders: () => JSON.parse('') };

test.each<[string, object | undefined, object | undefined, string[]]>([
  ['the open module of the bar, whatever the side menu marks', undefined, fetching('page'), ['bar']],
  ['the module of the station’s type', fetching('type'), fetching('page'), ['type']],
  ['the bar, when that module leaves it to others', { getOrders: true }, fetching('page'), ['bar']],
  ['the page, when that module fetches nothing', {}, fetching('page'), ['page']],
  ['nobody, when that module draws its pages itself', { customInit: true }, { getOrders: true }, []],
  ['the bar, when the page has no module', { customInit: true }, undefined, ['bar']],
  ['the bar, when the page fails', {}, failing, ['bar']],
])('fresh orders are asked of %s', (_name, type, page, expected) => {
  const logged = vi.spyOn(console, 'error').mockClear();
  Object.assign(vrel.platforms.station.modules, { type, page, bar: fetching('bar') });
  Object.assign(app, { station_type: 'type' });
  vrel.active.page = () => 'page';
  document.body.innerHTML = '<a class="station-head-btn active" data-key="bar">';
  vrel.station.rerender();
  expect(asked.splice(0)).toEqual(expected);
  expect(logged).toHaveBeenCalledTimes(page === failing ? 1 : 0);
});
