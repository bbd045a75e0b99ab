import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { runningApp, signIn } from '../../../journeys/support/unit/running-app';
import './order_rules.js';

declare let localCache: Record<string, any>;

const passed = vi.fn();
const check = (rule: string) => {
  localCache.offers = { 5: { publicOpts: { out: [{ [rule]: 1 }] } } };
  vrel.rules.check({ a: { id_menu: 501 } as any }, 5, false, '', ({ p }) => passed(p));
};
const charged = (save_menu_price: string, order_tip?: number) => ({
  id_order_group: 5004,
  id_orders: [{ save_menu_price, order_tip } as any],
});

beforeEach(() => {
  vi.restoreAllMocks();
  passed.mockReset();
  runningApp();
  signIn('mira');
  localCache.articles = { 501: { menu_price: '4.00' } };
});

test.each([
  [true, [[{ room_bill: true }]]],
  [false, []],
])('the room bill passes itself for those who are checked in: %s', (isCheckedIn, calls) => {
  vi.spyOn(login, 'isLoggedIn').mockReturnValue(isCheckedIn);
  check('room_bill');
  expect(passed.mock.calls).toEqual(calls);
});

test('blanks are no name', () => {
  check('contact');
  $('.kesto-ele-square').trigger('click');
  for (const name of ['  ', ' Mira '])
    $('[name=name]')
      .val(name)
      .trigger($.Event('keydown', { key: 'Enter' }));
  expect(passed.mock.calls).toEqual([[{ contact: { name: 'Mira' } }]]);
});

test('a credit that covers the order needs no card, and no question afterwards', async () => {
  const calls = fakeServers(() => [200, { result: '5.00', token: 'of the server' }]);
  check('pay_card');
  $('.kesto-ele-square').trigger('click');
  await expect.poll(() => $('.kesto-payment-credit').length).toBe(1);
  $('.kesto-payment-credit .kesto-btn').first().trigger('click');
  expect(passed.mock.calls).toEqual([[{ pay_card: true }]]);

  const thank = vi.fn();
  kesto_call_on_pending_payment(charged('4.00'), {}, thank);
  expect(thank.mock.calls).toEqual([[true]]);
  await expect.poll(() => calls.find(({ url }) => url.endsWith('OrderSuccessful'))?.fields.id).toBe('5004');
});

test('the guest pays what the servers charge beyond the credit, also when a price has risen meanwhile', async () => {
  fakeServers(() => [200, { result: '4.00', token: 'of the server' }]);
  qk_currency = 'CHF';
  check('pay_card');
  $('.kesto-ele-square').trigger('click');
  await expect.poll(() => passed.mock.calls.length).toBe(1);
  kesto_call_on_pending_payment(charged('4.50', 2), {}, vi.fn());
  expect($('.order-rules-sum').text()).toBe('2.50 CHF');
});
