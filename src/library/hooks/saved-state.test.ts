import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { changeBasket } from '../ordering/basket/store';

declare let basket: Record<string, any>;

const [onExpired, onFound, loadStore, redraw] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()];
const { auth } = vrel.firebase;
vrel.vue.instances.headers = { top: { v: { $forceUpdate: redraw, $destroy() {} }, instanceIdentifier: '' } };

beforeEach(() => {
  vi.useFakeTimers({ now: 1_790_000_000_000 });
  vi.clearAllMocks();
  auth.user = { uid: 'mia', email: '' };
  basket = { 5: { id1: { id_menu: 501 } } };
  loc = { cms_stores_id: 3 };
  kesto_register_function('stores', 'loadStore', loadStore);
});
afterEach(() => void vi.useRealTimers());

/** Saves a state, and comes back to a page whose start has reset basket and store. */
function comeBack(key: string, autoRestore: boolean, expireSeconds?: number): void {
  kesto_save_state(key, { step: 'pay' });
  basket = {};
  loc = {};
  kesto_catch_state(key, autoRestore, expireSeconds, onExpired, onFound);
}

test('a saved state is handed over once in a page, until somebody deletes it', () => {
  kesto_catch_state('pay', false, '', onExpired, onFound);
  comeBack('pay', false);
  kesto_catch_state('pay', false, '', onExpired, onFound);
  expect(onFound).toHaveBeenCalledTimes(1);
  const [state, deleteState] = onFound.mock.calls[0];
  expect(state).toEqual({
    step: 'pay',
    basket: { 5: { id1: { id_menu: 501 } } },
    basket_app: 0,
    basket_key: 'basket',
    basket_time: 1_790_000_000_000,
    created_date: 1_790_000_000,
    store: 3,
  });
  expect(globalThis.$NoSlides).toBe(true);
  expect(kesto_check_state('pay')).toBe(true);
  deleteState();
  expect(kesto_check_state('pay')).toBe(false);
});

test('a state that is too old is only reported', () => {
  comeBack('old', true, 0);
  vi.advanceTimersByTime(60_000);
  expect([onExpired, onFound].map((fn) => fn.mock.calls.length)).toEqual([1, 0]);
});

test('a restore waits for customer, store and the app’s own basket, and survives a reload', () => {
  comeBack('full', true);
  const held = basket;
  vi.advanceTimersByTime(500);
  expect(loadStore).toHaveBeenCalledWith({ store: 3 });
  loc = { cms_stores_id: '3' };
  vi.advanceTimersByTime(500 + 3999);
  expect(onFound).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  expect(onFound).toHaveBeenCalledTimes(1);
  expect(redraw).toHaveBeenCalledTimes(1);
  expect(basket).toEqual({ 5: { id1: { id_menu: 501 } } });
  expect(basket).toBe(held); // an order under way, and whoever shows the basket, go on with it
  expect(JSON.parse(vrel.storage.get('basket'))).toEqual(basket);
});

test('the basket of a visited app goes back to its own place, not into that of the app that starts', () => {
  vrel.storage.set('basket', '{"7":{}}');
  changeBasket('member');
  basket = { 5: { id1: { id_menu: 501 } } };
  kesto_save_state('visit', {});
  vrel.storage.delete('order.basket.member');
  changeBasket('');
  kesto_catch_state('visit', true, '', onExpired, onFound);
  loc = { cms_stores_id: 3 };
  vi.advanceTimersByTime(5000);
  expect([onFound.mock.calls.length, basket]).toEqual([1, { 7: {} }]);
  changeBasket('member');
  expect(basket).toEqual({ 5: { id1: { id_menu: 501 } } });
  changeBasket('');
});

test('whoever comes back to the list of a group is taken to the member at which they have paid', () => {
  const loadSubApp = vi.spyOn(vrel.whitelabel, 'loadSubApp').mockImplementation(() => changeBasket('member'));
  changeBasket('member');
  vrel.active.override_hotel = 'mbDemo02';
  kesto_save_state('group', {});
  vrel.active.override_hotel = null;
  changeBasket('');
  whitelabel = { connect: { type: 2, public: false } };
  kesto_catch_state('group', true, '', onExpired, onFound);
  vi.advanceTimersByTime(5000);
  expect(loadSubApp).not.toHaveBeenCalled(); // the list isn't there yet
  vrel.appflow.flags.whitelabel = true;
  vi.advanceTimersByTime(6000);
  expect([loadSubApp.mock.calls, onFound.mock.calls.length]).toEqual([[['mbDemo02']], 1]);
  whitelabel = {};
  changeBasket('');
});

test.each([
  ['what has been ordered since stays out of a restored basket, unless its id is in use again', 1, {}],
  ['what a plug-in has put back before it saved the basket stays in', 0, { id1: { id_menu: 501 } }],
  ['what was ordered at an unknown time stays in', Number.NaN, { id1: { id_menu: 501 } }],
])('%s', (_, later, kept) => {
  basket[5].id2 = { id_menu: 502 };
  const saved = structuredClone(basket);
  vrel.storage.set('order.completed.demo', JSON.stringify({ orderIds: ['id1', 'id2'], at: 1_790_000_000_000 + later }));
  vrel.storage.set('basket', '{"5":{"id2":{"id_menu":502}}}');
  comeBack(`bank${later}`, true);
  loc = { cms_stores_id: 3 };
  vi.advanceTimersByTime(6000);
  vrel.storage.delete('order.completed.demo');
  expect([basket, onFound.mock.calls[0][0].basket]).toEqual([{ 5: { id2: { id_menu: 502 }, ...kept } }, saved]);
});

test('a restore whose customer never comes ends after a while and changes nothing', () => {
  auth.user = null;
  comeBack('alone', true);
  vi.advanceTimersByTime(29_000);
  expect(onFound).not.toHaveBeenCalled();
  vi.advanceTimersByTime(2000);
  expect(onFound).toHaveBeenCalledTimes(1);
  expect(basket).toEqual({});
});
