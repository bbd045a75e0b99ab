import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { runningApp, signIn } from '../../../journeys/support/unit/running-app';
import './order_rules.js';

declare let localCache: Record<string, any>;

const passed = vi.fn();
const check = (rule: string, value: unknown = 1) => {
  localCache.offers = { 5: { publicOpts: { out: [{ [rule]: value }] } } };
  vrel.rules.check({ a: { id_menu: 501 } as any }, 5, false, '', ({ p }) => passed(p));
};
/** What the guest has passed last. */
const sent = () => passed.mock.lastCall?.[0];
const unpaid = (RULEDATA: object) => ({
  order_status: 'sent',
  order_payment_open: 1,
  USER_INFO: JSON.stringify({ RULEDATA }),
});
/** The platform has taken the order, and waits for its payment. */
const arrives = (save_menu_price: string, order_tip?: number, pendingPayment = true, passed = sent()) => {
  const row = { order_value: 501, save_menu_price, order_tip, ...unpaid(passed) };
  const rows: any[] = [1, 2].map((id_order) => ({ ...row, id_order, id_order_group: 5004, id_menu_cart: 5 }));
  vrel.basket.order.done(5, { id_order_group: 5004, id_orders: rows, pendingPayment }, '{}');
  return Object.values(orders[5][5004]);
};
const payByCard = async (credit: string) => {
  const calls = fakeServers(() => [200, { result: credit, token: 'of the server' }]);
  check('pay_card');
  $('.kesto-ele-square').trigger('click');
  await expect.poll(() => passed.mock.calls.length + $('.kesto-payment-credit').length).toBe(1);
  return calls;
};
const told = () => $('.popup-classic').text();

beforeEach(() => {
  vi.restoreAllMocks();
  passed.mockReset();
  runningApp();
  signIn('mira');
  localCache.articles = { 501: { menu_price: '4.00' } };
  document.body.replaceChildren();
  qk_currency = 'CHF';
  orders = {};
});

test.each([
  [true, [[{ room_bill: true }]]],
  [false, []],
])('the room bill passes itself for those who are checked in: %s', (isCheckedIn, calls) => {
  vi.spyOn(login, 'isLoggedIn').mockReturnValue(isCheckedIn);
  check('room_bill');
  expect(passed.mock.calls).toEqual(calls);
});

test.each([
  ['contact', 1, { name: ' <b>Mira</b> ' }, { name: '<b>Mira</b>' }, '<b>Mira</b>'],
  ['contact', 'room', { room: '12', name: 'Mira' }, { name: 'Mira', room_number: '12' }, 'Mira, Room 12'],
  ['table', 1, { table: '7' }, { no: '7' }, 'Table 7'],
])(
  'the rule %s (%j) wants each answer, no blanks, and shows them until it is taken back',
  (rule, value, typed, answer, line) => {
    check(rule, value);
    const question = $('.vrelModal-header-title').text();
    $('.kesto-ele-square').trigger('click');
    const type = (name: string, text: string) =>
      $(`[name=${name}]`)
        .val(text)
        .trigger($.Event('keydown', { key: 'Enter' }));
    for (const name of Object.keys(typed)) type(name, '  ');
    expect(passed).not.toHaveBeenCalled();
    for (const [name, text] of Object.entries(typed)) type(name, text);
    expect(passed.mock.calls).toEqual([[{ [rule]: answer }]]);
    expect($('.kesto-rules-passed strong').text()).toBe(line);
    $('.kesto-rules-passed').trigger('click');
    expect($('.kesto-ele-square h2').text()).toBe(question);
  },
);

test.each([
  ['not yet', { pay_card: true }, { order_payment_open: 1 }, ['Pay now by cardNot paid']],
  ['by card', { pay_card: true }, { order_paid: 19 }, ['Pay now by cardPaid 19.00 CHF']],
  ['to the waiter', { pay_on_site: true }, { order_paid: 19 }, ['Pay at the tablePaid 19.00 CHF']],
  ['later, whatever else the guest claims', { pay_on_site: true, room_bill: true }, {}, ['Pay at the table']],
  ['with the room', { room_bill: true }, { seat: '12' }, ['On the room bill']],
])('staff read how an order is paid: %s', (_, RULEDATA, order, lines) => {
  const USER_INFO = JSON.stringify({ pay_card: true, room_bill: true, RULEDATA }); // guests write their own profile
  const block = vrel.rules.display({ ...order, USER_INFO } as any);
  const shown = block.find('.kesto-rules-framed, .kesto-rules-heed').get();
  expect([...new Set(shown.map(({ textContent }) => textContent))]).toEqual(lines);
});

test('a credit that covers the order needs no card, and no question afterwards', async () => {
  const calls = await payByCard('9.00');
  $('.kesto-payment-credit .kesto-btn').first().trigger('click');
  expect(passed.mock.calls).toEqual([[{ pay_card: { credit: '9.00' } }]]);
  arrives('0.05', 8.9); // to a computer, 9.000000000000002
  expect(told()).toContain('Thank you');
  await expect.poll(() => calls.find(({ url }) => url.endsWith('OrderSuccessful'))?.fields.id).toBe('5004');
});

test('the guest is asked for what the servers charge beyond the credit, and for no dish that is taken back', async () => {
  await payByCard('4.00');
  const rows = arrives('4.50', 2);
  const sum = () => $('.vrelModal:not([data-success]) .order-rules-sum').text();
  const changes = () => window.$KESTO_REGISTER_ON_ORDERS_CHANGED?.pay_card('');
  expect(sum()).toBe('7.00 CHF');
  rows[0].order_status = 'deleted';
  changes();
  expect([sum(), told()]).toEqual(['2.50 CHF', '']);
  rows[1].order_status = 'deleted';
  changes();
  expect([sum(), told()]).toEqual(['', '']); // the bar says it
});

test.each([
  ['4.00', 'before a card is charged', '.order-payment'],
  ['9.00', 'with the thanks for what a credit has paid', '.order-thanks'],
  ['4.00', 'to whoever has been signed out meanwhile, and can pay no more', '.order-arrived'],
])('with a credit of %s, a price that has risen is told %s', async (credit, _, place) => {
  await payByCard(credit);
  if (credit === '9.00') $('.kesto-payment-credit .kesto-btn').first().trigger('click');
  const row = { order_value: 501, id_order_group: 5004, id_menu_cart: 5, ...unpaid(sent()) };
  const id_orders: any[] = [{ ...row, id_order: 1, save_menu_price: '4.50' }];
  const host = place === '.order-arrived' ? 'another' : vrel.helpers.getActiveFqdn();
  const note: any = { host, pressed: { price: '4.00' } };
  vrel.basket.order.done(5, { id_order_group: 5004, id_orders, pendingPayment: true }, '{}', note);
  expect($(place).text()).toContain('costs 4.50 CHF');
  expect(told().includes('still open')).toBe(place === '.order-arrived');
});

test('whoever leaves the payment for later reads that it is open, and can still pay', async () => {
  await payByCard('4.00');
  const rows = arrives('4.50');
  vrel.modal.closeLast();
  expect(told()).toContain('payment is still open');
  $('.popup-classic .kesto-btn').last().trigger('click');
  expect($('.vrelModal:not([data-success]) .order-rules-sum').text()).toBe('5.00 CHF');

  vrel.modal.closeLast();
  for (const row of rows) row.order_status = 'deleted';
  $('.popup-classic .kesto-btn').last().trigger('click');
  expect(told()).toContain('Canceled');
});

test('whoever is signed out in front of the question learns that nothing was paid', async () => {
  await payByCard('4.00');
  arrives('4.50');
  orders = {};
  $('.order-rules-next').last().trigger('click');
  expect(told()).toContain('still open');
});

test.each([
  ['stays while the order moves to the account of a guest', false, 'Thank you'],
  ['closes for the order of an account, and another customer', true, 'still open'],
])('the question %s who signs in in another tab', async (_, hasAccount, words) => {
  await payByCard('4.00');
  vi.spyOn(vrel.firebase.auth, 'isRealUser').mockReturnValue(hasAccount);
  arrives('4.50');
  const moving = orders;
  const changes = () => window.$KESTO_REGISTER_ON_ORDERS_CHANGED?.pay_card('');
  orders = {};
  changes();
  orders = moving;
  changes();
  $('.vrelModal:not([data-success]) .order-rules-next').trigger('click');
  expect(told()).toContain(words);
});

test('whoever has paid the waiter is asked no more, and thanked', async () => {
  await payByCard('4.00');
  for (const row of arrives('4.50') as any[]) {
    delete row.order_payment_open;
    row.order_paid = 9;
  }
  window.$KESTO_REGISTER_ON_ORDERS_CHANGED?.pay_card('');
  expect([$('.vrelModal:not([data-success]) .order-rules-sum').length, told()]).toEqual([
    0,
    expect.stringContaining('Thank you'),
  ]);
});

test('the list of orders leads to a payment that was left for later, until it is made', async () => {
  await payByCard('4.00');
  arrives('4.50');
  vrel.modal.closeLast();
  $('.popup-classic').remove();
  const wayToPay = () => kesto_call_function('order_rules', 'wayToPay', { group: 5004 });
  const paid = vi.fn();
  wayToPay()(paid);
  const question = $('.vrelModal:not([data-success]):has(.order-rules-sum)');
  expect(question.text()).toContain('5.00 CHF');
  question.find('.order-rules-next').trigger('click');
  expect([paid.mock.calls.length, told(), wayToPay()]).toEqual([1, expect.stringContaining('Thank you'), false]);
  fqdn = 'bakery.example'; // a member of the group, where another order bears its number
  expect(wayToPay()).toBeTypeOf('function');
});

test('an order that was found later is paid for too, also where another member of the group has its number', async () => {
  orders = { 5: { 5004: { 7: { id_order: 7, id_order_group: 5004, _host: 'bakery_example' } as any } } };
  await payByCard('4.00');
  arrives('4.50', 2, false);
  expect(told()).toContain('Thank you');
  expect($('.vrelModal:not([data-success]) .order-rules-sum').text()).toBe('7.00 CHF');
});

test('what another tab has been paid is asked for no more, also before the servers hear of it', async () => {
  const sum = () => $('.vrelModal:not([data-success]) .order-rules-sum').text();
  const paysElsewhere = () => localStorage.setItem('order_rules.due', `{"5004@${getFqdn(true)}":"paid"}`);
  const calls = await payByCard('4.00');
  arrives('4.50');
  paysElsewhere();
  $('.order-rules-next').last().trigger('click');
  expect([sum(), told()]).toEqual(['', expect.stringContaining('Thank you')]);

  // The demo has begun anew, and another order bears its number.
  $('.popup-classic').remove();
  arrives('4.50', 0, false);
  expect(sum()).toBe('5.00 CHF');
  vrel.modal.closeLast();
  paysElsewhere();
  $('.popup-classic').slice(0, -1).remove();
  $('.popup-classic .kesto-btn').last().trigger('click');
  expect([sum(), told()]).toEqual(['', expect.stringContaining('Thank you')]);
  expect(calls.filter(({ url }) => url.endsWith('OrderSuccessful'))).toEqual([]);
});

test('a card that may be stored already goes out again under the same mark', async () => {
  let isSilent = true;
  const calls = fakeServers(({ url }) => (isSilent && url.endsWith('Card/Add') ? [0] : [200, {}]));
  const marks = () => calls.flatMap(({ url, fields }) => (url.endsWith('Card/Add') ? fields._ : []));
  for (const tries of [1, 2, 3]) {
    window.$KESTO_REGISTER_CREDIT_CARD_METHOD?.pay_card.fn({ cc_no: '4111111111111111' }, () => {});
    await expect.poll(() => [marks().length, loader.isShown()]).toEqual([tries, false]);
    isSilent = false;
  }
  const [lost, again, next] = marks();
  expect([again === lost, next === lost]).toEqual([true, false]);
});

test.each([
  ['its answer comes', true, false],
  ['it is found later', false, false],
  ['it is found after a reload', true, true],
])('when %s, an order is paid with its own credit, whatever another tab has chosen since', async (...[, ...how]) => {
  const [isPending, isReloaded] = how;
  await payByCard('4.00');
  const ours = sent();
  vrel.modal.closeAll();
  passed.mockClear();
  await payByCard('9.00');
  $('.kesto-payment-credit .kesto-btn').first().trigger('click');
  expect([ours, sent()]).toEqual([{ pay_card: { credit: '4.00' } }, { pay_card: { credit: '9.00' } }]);
  if (isReloaded) {
    vi.resetModules();
    await import('./order_rules.js' as string);
  }
  arrives('4.50', 2, isPending, ours);
  expect($('.vrelModal:not([data-success]) .order-rules-sum').text()).toBe('7.00 CHF');
});

test.each([
  ['Credit/Open/Get', false, '9.00'],
  ['Credit/Open/Get', true, '9.00'],
  ['payments/AppUser/Get', false, []],
  ['payments/AppUser/Get', true, []],
])('rules that close before %s is answered still ask for the payment: %s', async (target, isSuccess, result) => {
  const calls = fakeServers(({ url }) => {
    if (!url.endsWith(target)) return [200, { token: 'of the server' }];
    vrel.modal.close($('[data-rules-of]'), isSuccess);
    return [200, { result }];
  });
  check('pay_card');
  $('.kesto-ele-square').trigger('click');
  await expect.poll(() => calls.some(({ url }) => url.endsWith(target))).toBe(true);
  await new Promise((answered) => setTimeout(answered, 50));
  expect($('.vrelModal:not([data-success])').length).toBe(Number(isSuccess));
});
