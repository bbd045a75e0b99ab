import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import { runningApp, signIn } from '../../../../journeys/support/unit/running-app';
import { setOff } from '../../../library/core/trip';

declare let localCache: Record<string, any>;
declare let basket: Record<string, any>;

type Reply = ReturnType<Parameters<typeof fakeServers>[0] & object>;

const [SOUP, SALAD] = [{ id_menu: 501 }, { id_menu: 502 }];
const RULES = { p: { table: { no: '12' } }, s: [0], in_out: 'out' };
const group = (id: number, article = 501, more = {}): any => ({
  id_order_group: id,
  id_orders: [{ id_order_group: id, id_order: id * 10, id_menu_cart: 5, order_value: article }],
  ...more,
});
const fail = () => {
  throw new Error('A plug-in fails');
};
const passes = (milliseconds = 0) => vi.advanceTimersByTimeAsync(milliseconds);
const popup = () => $('.popup-classic').last();
const told = () => popup().children('.title, .content').text();

/** The platform answers a send with `send`, and the questions for the last order and for all with `last` and `all`. */
function platform(send: Reply = [200, { data: group(1) }], last: Reply = [200, {}], all: Reply = [200, {}]) {
  const replies = { send, last, all };
  const calls = fakeServers(({ url }) => {
    if (url.endsWith('Order/Send')) return replies.send;
    if (url.endsWith('AppUser/Update')) return [500];
    if (url.endsWith('FetchLast/Fetch')) return replies.last;
    return url.endsWith('AppUser/Orders/Get') ? replies.all : [200, {}];
  });
  const asked = (target: string) => calls.filter(({ url }) => url.includes(target)).map(({ fields }) => fields);
  return { replies, sent: () => asked('Order/Send'), asked };
}
const SILENCE: Reply = [0, ''];
const [OWN, OTHER] = ['k3Vq8ZtR-kW2mXc7B-pL5nTd9G', 'hR4sVb6N-tF8qZw3M-dK7gCx2P'];
const orderFrom = (DEVICE_ORIGIN: string, id: number): any => {
  const [row] = group(id).id_orders;
  return { id_order_group: id, id_orders: [{ ...row, USER_INFO: JSON.stringify({ DEVICE_ORIGIN }) }] };
};
/** The orders that the page knows from before. */
const before = (...groups: number[]): any => ({
  5: Object.fromEntries(groups.map((id) => [id, { [id * 10]: group(id).id_orders[0] }])),
});

/** Presses Order, and waits until all repeats are through. */
async function order(own?: Record<string, any>) {
  vrel.basket.order.start(own, false, 5);
  await passes(10_000);
}

async function orderAgain() {
  popup().find('.btns a').last().trigger('click');
  await passes(20_000);
}

beforeEach(() => {
  vi.useFakeTimers();
  runningApp();
  signIn('mira');
  localStorage.clear();
  sessionStorage.clear();
  for (const name of Object.keys(window)) if (/^\$KESTO_.*(ORDER|PAYMENT)/.test(name)) delete (window as any)[name];
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(vrel.firebase.auth, 'create_fake_user').mockImplementation((done) => done && done());
  vi.spyOn(vrel.firebase.auth, 'getToken').mockImplementation((done) => done && done('token'));
  vi.spyOn(vrel.rules, 'check').mockImplementation((_articles, _offer, _isRequest, _list, passed: any) =>
    passed(RULES),
  );
  global_settings.sales_basket_flow = '';
  localCache.articles = { 501: { menu_name: 1, article_type: 'default' }, 801: { article_type: 'request' } };
  localCache.offers = { 5: { cart_type: 'default' } };
  locales = { 1: { en: 'Fish soup' }, 2: { en: 'Allergies' } };
  basket = { 5: { a: { ...SOUP }, meta: { tip: 2 } } };
  orders = {};
  vrel.firebase.auth.user_data.orders = null;
});
afterEach(async () => {
  await passes(2000);
  vi.useRealTimers();
  vi.restoreAllMocks();
  Reflect.deleteProperty(navigator, 'locks');
});

test('an order goes out once, marked against the repeats of the browser, and completes', async () => {
  const { sent } = platform();
  basket[5].a.__article = { large: 'record' };
  vrel.basket.order.start();
  basket[5].later = SOUP;
  vrel.basket.order.start();
  await passes();
  vrel.basket.order.order(JSON.stringify({ b: SOUP }), 5, RULES);
  await passes(1500);

  expect(sent()).toMatchObject([
    {
      articles: JSON.stringify({ a: SOUP, meta: { tip: 2 } }),
      offerId: '5',
      ruleAuthObject: JSON.stringify(RULES),
      firebaseUserId: '',
      retryAmount: '0',
    },
  ]);
  expect(told()).toBe('Thank you!Your order has been sent.');
  expect(basket).toEqual({ 5: { later: SOUP } });
  expect(orders).toMatchObject({ 5: { 1: { 10: group(1).id_orders[0] } } });
  expect([loader.isShown(), $PENDING_ORDER]).toEqual([false, false]);
  await order();
  expect(sent()[1]._).not.toBe(sent()[0]._);
});

test.each([
  ['', 'abc'],
  ['b,a', 'bac'],
  ['b,,a', 'bac'],
  ['c,unknown,c', 'ccab'],
])('with the flow "%s" the tasks run as %s, also past one that fails', async (flow, expected) => {
  const { sent } = platform();
  global_settings.sales_basket_flow = flow;
  let ran = '';
  for (const name of 'abc')
    kesto_register_order_basket_function(name, (all, next) => {
      ran += name;
      all[5].meta.ran = ran;
      if (name !== 'b') next();
      fail();
    });
  await order();
  expect(sent().map(({ articles }) => JSON.parse(articles).meta.ran)).toEqual([expected]);
});

test('whoever goes back from the rules sees the dish that a task has added', () => {
  vi.mocked(vrel.rules.check).mockImplementation(() => {});
  vrel.active.offer = 5;
  localCache.articles[502] = { id_menu_cart: 5, menu_name: 2 };
  kesto_register_order_basket_function('dessert', (all, next) => {
    all[5].b = SALAD as any;
    next();
  });
  vrel.basket.display();
  vrel.basket.order.start();
  expect($('.vrelModal[data-basket] .kesto-basket-counter').length).toBe(2);
});

test('whoever goes back from the rules reads the total with the fee that a task has added', async () => {
  vi.mocked(vrel.rules.check).mockImplementation(() => {});
  vrel.active.offer = 5;
  kesto_extend_basket_meta_price_calculator('fee', Number);
  kesto_register_order_basket_function('delivery', (_all, next) => {
    vrel.basket.meta.set('fee', 5);
    next();
  });
  vrel.basket.display();
  const total = () => Number.parseFloat($('.kesto-basket-total-amount').text());
  const before = total();
  vrel.basket.order.start();
  await passes();
  expect(total() - before).toBe(5);
});

test('a note that a task has read stands in the basket for the next press', () => {
  vi.mocked(vrel.rules.check).mockImplementation(() => {});
  vrel.active.offer = 5;
  kesto_extend_basket_popup('note', (area) => void area.append('<textarea class="note">'));
  onTestFinished(() => {
    delete window.$KESTO_EXTEND_BASKET_POPUP?.note;
  });
  kesto_register_order_basket_function('note', (_all, next) => {
    vrel.basket.meta.set('note', $('.note').val());
    next();
  });
  vrel.basket.display();
  $('.note').val('no nuts');
  for (const _press of [1, 2]) vrel.basket.order.start();
  expect(basket[5].meta.note).toBe('no nuts');
});

test('presses while the temporary user is made, and while the chooser is open, lead to one chooser, and to no other app', () => {
  const trip = setOff();
  const waiting: any[] = [];
  const { create_fake_user } = vrel.firebase.auth;
  vi.mocked(create_fake_user).mockImplementation((done) => void waiting.push(done));
  vi.mocked(vrel.rules.check).mockImplementation(() => void vrel.modal.new('Please choose'));
  vrel.basket.order.start();
  vrel.basket.order.start();
  expect(loader.isShown()).toBe(true);
  vi.mocked(create_fake_user).mockImplementation((done) => done && done());
  for (const done of waiting) done();
  vrel.basket.order.start();
  expect([$('.vrelModal').length, loader.isShown(), trip.isOff]).toEqual([1, false, true]);
});

test('what a new guest changes in the basket while their account is made goes out as changed', async () => {
  const { sent } = platform();
  const { create_fake_user } = vrel.firebase.auth;
  vi.mocked(create_fake_user).mockImplementationOnce((done) => void setTimeout(done as () => void, 3000));
  const task = vi.fn((_all: unknown, next: () => void) => next());
  kesto_register_order_basket_function('tip', task);
  basket[5].b = SOUP;
  vrel.basket.order.start();
  expect(task).toHaveBeenCalledOnce();
  delete basket[5].a;
  basket[5].c = SOUP;
  await passes(10_000);
  expect(sent().map(({ articles }) => Object.keys(JSON.parse(articles)))).toEqual([['meta', 'b', 'c']]);
  expect(task).toHaveBeenCalledTimes(2);
  vi.mocked(create_fake_user).mockClear();
  await order();
  expect(create_fake_user).not.toHaveBeenCalled();
});

test.each([
  ['has no rules for guests any more, as after closing time, they read so', { out: [], in: [] }, 'Sorry'],
  ['never had any rules, nothing happens', undefined, ''],
])('when an offer %s', async (_, publicOpts, title) => {
  localCache.offers[5].publicOpts = publicOpts;
  vi.mocked(vrel.rules.check).mockRestore();
  const { sent } = platform();
  await order();
  expect([popup().children('.title').text(), sent(), loader.isShown()]).toEqual([title, [], false]);
});

test('the order waits for the push id, and goes out once however often it is reported as ready', async () => {
  const { sent } = platform();
  const enable = vi.spyOn(vrel.plugins.onesignal, 'enable').mockImplementation(() => {});
  for (const _ of [1, 2]) vrel.basket.order.order(JSON.stringify(basket[5]), 5, RULES);
  vrel.ask({ target: 'AppUser/Update' }); // the push id, which can't be stored
  await passes(7000);
  expect([sent().length, enable.mock.calls.length]).toEqual([0, 1]);
  // It goes out as its guest sees it: nothing that they could change is within reach.
  expect($('.vrelModal[aria-hidden="false"]:not(:has(a, button))').text()).toContain('Sending order');
  for (const _ of [1, 2]) {
    (enable.mock.calls[0][0] as () => void)();
    await passes(2000);
  }
  expect(sent()).toHaveLength(1);
});

test('what a plug-in asks before the order goes out can be answered', async () => {
  const { sent } = platform();
  vi.spyOn(vrel.plugins.onesignal, 'enable').mockImplementation(
    (done) => void vrel.modal.new('Send you notices?', '', true, [], done as () => void),
  );
  vrel.basket.order.order(JSON.stringify(basket[5]), 5, RULES);
  $('.vrelModal[aria-hidden="false"] .vrelModal-button-close').trigger('click');
  await passes(2000);
  expect(sent()).toHaveLength(1);
});

test('an offer of the slides is sent as the only main offer, and completes as itself', async () => {
  const { sent } = platform();
  localCache.offers = { 5: { cart_type: 'info' }, 7: { cart_type: 'default', parent_id: 0, disabled: 0, deleted: 0 } };
  loc = { id_menu_carts: '5,7' } as any;
  await order();
  expect([sent()[0].offerId, Object.keys(orders), basket]).toEqual(['7', ['5'], {}]);
});

const UNKNOWN = 'FailedUnknown error';
test.each<[string, Reply, string, number]>([
  ['no group', [200, { data: { error: [{ 501: 'disabled' }] } }], UNKNOWN, 0],
  ['a refused token', [200, { result: 'bad token', data: group(1) }], UNKNOWN, 0],
  ['neither an order nor a reason', [200, { result: 'ok', data: {} }], UNKNOWN, 1],
  ['errors that are no rows', [200, { data: group(1, 501, { error: 'no' }) }], UNKNOWN, 0],
  ['missing data', [400, { error: 'missing_email' }], 'FailedYour email is missing.', 0],
  ['a list of missing data', [400, { error: 'missing_email;missing_vat' }], 'is missing. missing_vat', 0],
  ['a conflict', [409, { error: 'Conflict' }], 'Content changed', 1],
  ['several texts', [400, { error: 'close;<b>late</b>' }], 'Close<b>late</b>', 1],
  ['a text in languages', [400, { error: { en: '<i>Closed</i>' } }], '<i>Closed</i>', 1],
  ['an error that nobody catches', [400, { error: 'catchable_error_7:1' }], 'catchable_error_7:1', 1],
  ['a failure with words', [500, { error: 'No disk' }], 'No diskPlease try again.', 1],
  ['a failing database', [200, { pdo_error: true }], UNKNOWN, 1],
  ['silence', SILENCE, 'The connection to the internet has been dropped', 1],
])('%s: the guest reads why, and keeps the basket', async (_, reply, words, questions) => {
  const { asked } = platform(reply);
  await order();
  expect(told()).toContain(words);
  expect(asked('FetchLast')).toHaveLength(questions);
  expect([basket[5].a, loader.isShown(), $PENDING_ORDER]).toEqual([SOUP, false, false]);
});

test('what the profile lacks is asked right there, and an address with its town', async () => {
  platform([400, { error: 'missing_address;missing_vat' }]);
  await order();
  vrel.firebase.auth.isProfileLoaded = true;
  $('.popup-classic .success').trigger('click');
  expect($('.vrelModal').last().text()).toContain('City');
});

test.each([
  ['the basket', 5, 1],
  ['the page when the basket is empty, as after a request', 6, 0],
])('refused articles and messages are listed as text, and the way out leads to %s', async (_, offer, baskets) => {
  vrel.active.offer = offer;
  localCache.app_forms = { 12: { form_name: 2 } };
  const display = vi.spyOn(vrel.basket, 'display').mockImplementation(() => {});
  const texts = { de: 'Zu', en: '<i>Closed</i>' };
  const messages = [
    '<b>{"en":1}</b>::secret',
    'Invalid Form::12',
    `${JSON.stringify(texts)}::secret`,
    texts,
    'missing_email;missing_phoneNumber',
    'Closed;<br>come later',
  ];
  const error = [{ 501: 'not_found', 999: 'deleted' }, ...messages.map((msg) => ({ msg }))];
  platform([200, { data: { error } }]);
  await order();
  expect(Array.from($('.kesto-ele-icon-text'), (line) => line.textContent)).toEqual([
    'Fish soupArticle is not available anymore',
    'Article not foundArticle is not available anymore',
    '<b>{"en":1}</b>',
    'Invalid Form Allergies',
    '<i>Closed</i>',
    '<i>Closed</i>',
    'Your email is missing. Your phone number is missing.',
    'Closed;<br>come later',
  ]);
  $('.order-failed > .kesto-btn').trigger('click');
  expect(display).toHaveBeenCalledTimes(baskets);
});

test('a plug-in that catches an error may send again at once', async () => {
  const { replies, sent } = platform([400, { error: 'catchable_error_7:18:more' }]);
  kesto_register_order_catchable_error(7, (chosen, retry, age) => {
    replies.send = [200, { data: group(1) }];
    retry({ ...chosen, meta: { age } } as any);
  });
  await order();
  expect(sent()[1]).toMatchObject({
    articles: expect.stringContaining('"age":"18"'),
    ruleAuthObject: sent()[0].ruleAuthObject,
  });
  expect(told()).toContain('Thank you');
});

test('an order that a plug-in sends in place of a refused one takes both out of the basket', async () => {
  const { replies, sent } = platform([400, { error: 'catchable_error_7' }]);
  kesto_register_order_catchable_error(7, (_chosen, retry) => {
    replies.send = [200, { data: group(1) }];
    basket[5].later = SOUP;
    retry({ smaller: SOUP } as any);
  });
  await order();
  expect([sent().length, told(), basket]).toEqual([2, expect.stringContaining('Thank you'), { 5: { later: SOUP } }]);
});

test.each([
  ['a new group', group(3), true],
  ['a group from the list of orders', group(1), false],
  ['the group that this device completed last', group(2), false],
  ['a group of which only the realtime service has told', group(7), false],
  ['an unknown group of other things', group(3, 801), false],
  ['a new group from this device', orderFrom(OWN, 4), true],
  ['the same dish from another device', orderFrom(OTHER, 5), false],
  ['a new group from a device that the servers call by another name', orderFrom('BROW-3f9ac07d51be28e4', 6), true],
])('after a failure, only an order that is new completes: %s', async (_, last, completes) => {
  vrel.storage.set('localUser.bp', OWN);
  vrel.basket.order.done(5, group(2), JSON.stringify({ old: SOUP }));
  orders = before(1);
  vrel.firebase.auth.user_data.orders = { [getFqdn(true)]: [{ orders: before(7) }] };
  platform([500], [200, { success: last }]);
  await order();
  expect([told().includes('Thank you'), !basket[5]]).toEqual([completes, completes]);
});

test('while nobody can say whether an order has arrived nothing goes out; after five minutes the guest decides', async () => {
  const { sent } = platform(SILENCE, SILENCE);
  await order();
  expect(JSON.stringify({ ...localStorage })).not.toContain('table');
  await order();
  expect(told()).toContain('nothing was sent');
  vrel.basket.order.order(JSON.stringify(basket[5]), 5, RULES);
  await passes(280_000);
  expect([sent().length, vi.mocked(vrel.rules.check).mock.calls.length]).toEqual([1, 1]);
  await order();
  expect([sent().length, told()]).toEqual([1, expect.stringContaining('you may get both')]);
  await orderAgain();
  expect(sent()).toHaveLength(2);
});

test.each([
  ['the line was dead', 0],
  ['the clock has jumped', 60],
])('an order is found hours after its answer was lost, when %s', async (_, minutes) => {
  const { replies, sent } = platform(SILENCE, SILENCE);
  await order();
  vi.setSystemTime(Date.now() + minutes * 60_000);
  await passes(3 * 60 * 60_000);
  replies.last = [200, { success: group(1) }];
  await order();
  expect([sent().length, told()]).toEqual([1, expect.stringContaining('Thank you')]);
});

test('an order that another device has hidden from the platform’s last is found among all', async () => {
  const [hidden, newest] = [orderFrom(OWN, 7), orderFrom(OTHER, 8)];
  const all = [hidden, newest, orderFrom(OWN, 2)].flatMap(({ id_orders }) => id_orders);
  vrel.storage.set('localUser.bp', OWN);
  orders = before(3, 9);
  orders[5][9][90]._host = 'bakery_example'; // each member of a group has numbers of its own
  platform([504], [200, { success: newest }], [200, { orders: all }]);
  await order();
  expect([told(), basket]).toEqual([expect.stringContaining('Thank you'), {}]);
});

test.each<[string, () => unknown]>([
  ['has added a dish', () => (basket[5].b = SOUP)],
  ['sits at another table', () => Object.assign(RULES.p.table, { no: '13' })],
])('while an order may still arrive, a guest who %s decides whether both go out', async (_, change) => {
  const { sent } = platform([504]);
  await order();
  change();
  await order();
  expect([sent().length, told()]).toEqual([1, expect.stringContaining('you may get both')]);
  await orderAgain();
  expect(sent()).toHaveLength(2);
  expect(sent()[1]._).not.toBe(sent()[0]._);
});

test.each<[string, Reply, Reply?]>([
  ['a proxy gives up while the platform works on', [504]],
  ['nobody can read the answer, and then the line dies', [200, '<br>Warning'], SILENCE],
  ['a proxy answers with a page of its own', [200, '<html>']],
  ['a proxy answers without a word', [204]],
])('when %s, the next press finds the order', async (_, send, last) => {
  const { replies, sent } = platform(send, last);
  await order();
  replies.last = [200, { success: group(1) }];
  await order();
  expect([sent().length, told()]).toEqual([1, expect.stringContaining('Thank you')]);
});

test.each<[string, Reply]>([
  ['fails', [200, { pdo_error: true }]],
  ['answers without an order', [200, { result: 'ok', data: {} }]],
  ['refuses the token', [200, { result: 'token expired' }]],
])('once the platform itself %s and has no such order, a changed one goes out without a question', async (_, send) => {
  const { replies, sent } = platform(send);
  await order();
  basket[5].b = SALAD;
  replies.send = [200, { data: group(1) }];
  await order();
  expect([sent().length, told()]).toEqual([2, expect.stringContaining('Thank you')]);
});

test('an order that may still be on its way goes out again as a repeat, and a refused one as new', async () => {
  const { replies, sent } = platform(SILENCE);
  await order();
  replies.send = [403];
  await order();
  await order();
  expect(sent().map(({ _ }) => _ === sent()[0]._)).toEqual([true, true, false]);
});

test.each<[string, boolean, [number, object?]]>([
  ['a second try that the platform has no time for', true, [429]],
  ['a refusal of the order itself', false, [400, { error: 'missing_email' }]],
])('after %s, the next one is a repeat of the first: %s', async (_, isRepeat, reply) => {
  const { replies, sent } = platform([504]);
  my_player_id = null;
  await order();
  replies.send = reply;
  my_player_id = 'push-id';
  await order();
  replies.send = [200, { data: group(1) }];
  await order();
  const marks = sent().map(({ _, PLAYER_ID }) => _ + PLAYER_ID);
  expect(marks.map((mark) => mark === marks[0])).toEqual([true, true, isRepeat]);
});

const CHANGED = 'Please tell the staff what has changed.';
test.each<[string, string, () => unknown]>([
  ['takes a dish out', CHANGED, () => delete basket[5].b],
  ['changes the tip', CHANGED, () => (basket[5].meta.tip = 4)],
  ['moves to another table', CHANGED, () => (RULES.p.table.no = '13')],
  [
    'swaps a dish',
    'what has changed in it, and send what',
    () => (basket[5] = { a: SOUP, c: SALAD, meta: basket[5].meta }),
  ],
  ['adds a dish', 'has not been sent yet', () => (basket[5].c = SOUP)],
  ['signs in', '', () => signIn('account', 'eve@example.com')],
])('an order is found after its guest %s, who gets one hint: "%s"', async (_, hint, change) => {
  signIn('guest', GUEST);
  basket[5].b = SOUP;
  const { replies } = platform(SILENCE, SILENCE);
  await order();
  change();
  const { id_orders } = group(1);
  replies.last = [200, { success: { id_order_group: 1, id_orders: [...id_orders, ...id_orders] } }];
  vrel.basket.order.order(JSON.stringify(basket[5]), 5, RULES);
  await passes(10_000);
  RULES.p.table.no = '12';
  expect([told().includes('Thank you'), $('.order-more').length]).toEqual([true, Number(!!hint)]);
  expect(told()).toContain(hint);
});

test.each<[string, boolean, () => unknown]>([
  ['the next press finds before it asks for the table', true, () => vrel.basket.order.start('', false, 5)],
  ['a new page finds', true, () => vrel.basket.order.resume()],
  [
    'is found once its guest has named the same table',
    false,
    () => vrel.basket.order.order(JSON.stringify(basket[5]), 5, RULES),
  ],
])('an order that %s tells where it goes: %s', async (_, isTold, find) => {
  kesto_register_station_rule_display('table', ({ no }, _data, _order, _block, newHeading) => {
    newHeading(`Table ${no}`, '').addClass('kesto-rules-place');
  });
  onTestFinished(() => void delete window.$KESTO_REGISTER_STATION_RULE_DISPLAY);
  const { replies } = platform(SILENCE, SILENCE);
  await order();
  const [row] = group(1).id_orders;
  const USER_INFO = JSON.stringify({ RULEDATA: RULES.p });
  replies.last = [200, { success: { id_order_group: 1, id_orders: [{ ...row, USER_INFO }] } }];
  find();
  await passes(10_000);
  expect(told()).toContain('Thank you');
  expect(told().includes('goes to: Table 12.')).toBe(isTold);
});

test.each<[string, object | undefined, () => unknown]>([
  ['is not for the next order when a press finds this one', undefined, () => vrel.basket.order.start('', false, 5)],
  ['waits for its order when a new page finds an earlier one', { card: true }, () => vrel.basket.order.resume()],
])('what a plug-in has passed before a reload %s', async (_, kept, find) => {
  const { replies } = platform(SILENCE, SILENCE);
  await order();
  replies.last = [200, { success: group(1) }];
  vrel.rules.restorePassed = { card: true };
  find();
  await passes(10_000);
  expect(vrel.rules.restorePassed).toEqual(kept);
  await order(); // of an empty basket
  expect(vrel.rules.restorePassed).toBeUndefined();
});

test.each([
  ['the basket of the last visit', 'basket', { 5: {} }, 5],
  ['that basket, where no offer is named', 'basket', { 5: {} }, undefined],
  ['the way back to the member of a group', 'order.basket.member', {}, 5],
])('what a plug-in has passed outlives a press that comes before %s', (_, key, offers, offerId) => {
  localCache.offers = offers;
  vrel.storage.set('basket', '{}');
  vrel.storage.set(key, JSON.stringify({ 5: { a: SOUP } }));
  onTestFinished(() => vrel.storage.delete(key));
  basket = {};
  vrel.rules.restorePassed = { card: true };
  for (const ofPage of ['', basket] as const) vrel.basket.order.start(ofPage, false, offerId);
  expect(vrel.rules.restorePassed).toEqual({ card: true });
  vrel.basket.order.start({ 5: {} }, false, 5); // a plug-in's own basket
  expect(vrel.rules.restorePassed).toBeUndefined();
});

test('what was passed for an order that has gone out waits for no offer of another member with the same id', () => {
  vrel.storage.set('order.basket.member', JSON.stringify({ 5: { a: SOUP } }));
  onTestFinished(() => vrel.storage.delete('order.basket.member'));
  vrel.storage.set('basket', '{}');
  basket = {};
  vrel.rules.restorePassed = { card: true };
  vrel.basket.order.start('', false, 5);
  expect(vrel.rules.restorePassed).toBeUndefined();
});

test('what a plug-in has passed outlives a second press while an earlier order is looked up', async () => {
  platform(SILENCE, SILENCE);
  await order();
  vrel.rules.restorePassed = { card: true };
  for (const _ of [1, 2]) vrel.basket.order.start('', false, 5);
  expect(vrel.rules.restorePassed).toEqual({ card: true });
  await passes(20_000);
});

test('what a plug-in has passed reaches the rules that are open, and no order after the one that is under way', async () => {
  vi.mocked(vrel.rules.check).mockImplementation(() => void vrel.modal.new('Please choose'));
  platform();
  vrel.basket.order.start();
  vrel.rules.restorePassed = { card: true };
  vrel.basket.order.start();
  expect(vrel.rules.check).toHaveBeenCalledTimes(2);
  vrel.basket.order.order(JSON.stringify(basket[5]), 5, RULES);
  vrel.basket.order.start();
  expect(vrel.rules.restorePassed).toBeUndefined();
  await passes(10_000);
});

test.each<[status: string, how: string, find: () => unknown, words: string]>([
  ['deleted', 'by the next press', () => vrel.basket.order.start('', false, 5), 'SorryCanceled'],
  ['finished', 'by the next press', () => vrel.basket.order.start('', false, 5), 'Thank you!Your order has been sent.'],
  ['deleted', 'by a new page', () => vrel.basket.order.resume(), 'SorryCanceled'],
  ['finished', 'by a new page', () => vrel.basket.order.resume(), ''],
])('an order that is %s when it is found %s', async (order_status, _how, find, words) => {
  const { replies } = platform(SILENCE, SILENCE);
  await order();
  vrel.modal.closeAll();
  const [row] = group(1).id_orders;
  replies.last = [200, { success: { id_order_group: 1, id_orders: [{ ...row, order_status }] } }];
  find();
  await passes(10_000);
  expect([told(), basket]).toEqual([words, {}]);
});

test('who has chosen more since an order that the staff have refused reads that it has not been sent', async () => {
  const { replies, sent } = platform(SILENCE, SILENCE);
  await order();
  basket[5].c = SALAD;
  const [row] = group(1).id_orders;
  replies.last = [200, { success: { id_order_group: 1, id_orders: [{ ...row, order_status: 'deleted' }] } }];
  await order();
  expect([sent().length, told(), basket[5].c]).toEqual([
    1,
    expect.stringMatching(/^SorryCanceled.*not been sent/),
    SALAD,
  ]);
});

test.each<[string, () => unknown]>([
  ['takes a dish out and puts it in again', () => (basket[5] = { later: { ...SOUP, _cd: 1 } })],
  ['taps a tip on and off', () => (basket[5].meta = {})],
])('whoever %s before the order is found has changed nothing', async (_, change) => {
  basket[5] = { a: SOUP };
  const { replies, sent } = platform(SILENCE, SILENCE);
  await order();
  change();
  replies.last = [200, { success: group(1) }];
  await order();
  expect([sent().length, told(), basket]).toEqual([1, 'Thank you!Your order has been sent.', {}]);
});

test('what a plug-in has ordered by itself takes no equal dish out of the basket', async () => {
  const { replies } = platform(SILENCE, SILENCE);
  await order({ 5: { own: SOUP } });
  replies.last = [200, { success: group(1) }];
  await order();
  expect([told(), basket[5].a]).toEqual([expect.stringContaining('has not been sent yet'), SOUP]);
});

test('an order that the guest has let go is not taken for the one that followed it', async () => {
  const { replies, sent } = platform([504]);
  await order();
  vi.mocked(vrel.rules.check).mockImplementation((_articles, _offer, _isRequest, _list, passed: any) =>
    passed({ p: { table: { no: '13' } } }),
  );
  await order();
  const arrive = (...groups: number[]) => {
    replies.last = [200, { success: group(groups[0]) }];
    replies.all = [200, { orders: groups.flatMap((id) => group(id).id_orders) }];
    return SILENCE;
  };
  Object.defineProperty(replies, 'send', { get: () => arrive(1) });
  await orderAgain();
  expect([sent().length, told()]).toEqual([2, expect.stringContaining('dropped')]);
  await order();
  expect([sent().length, sent()[2]._]).toEqual([3, sent()[1]._]);
  arrive(2, 1);
  await order();
  expect([sent().length, told()]).toEqual([3, expect.stringContaining('Thank you')]);
});

test('an answer that says neither yes nor no has the app look for the order', async () => {
  platform([200, {}], [200, { success: group(1) }]);
  await order();
  expect([told(), basket]).toEqual([expect.stringContaining('Thank you'), {}]);
});

test.each<[string, () => any]>([
  ['fails', fail],
  ['hands back a text', () => 'Please wait'],
])('a waiting message of a plug-in that %s keeps nobody from ordering', async (_, message) => {
  platform();
  vi.spyOn(vrel.modal.templates, 'please_wait').mockImplementation(message);
  await order();
  expect([told(), loader.isShown()]).toEqual([expect.stringContaining('Thank you'), false]);
});

test('an order that arrives while the guest passes the rules anew is not sent again', async () => {
  const { replies, sent } = platform(SILENCE);
  await order();
  vi.mocked(vrel.rules.check).mockImplementation((_articles, _offer, _isRequest, _list, passed: any) => {
    replies.last = [200, { success: group(1) }];
    passed({ p: { pay_card: true } });
  });
  await order();
  expect([sent().length, told()]).toEqual([1, expect.stringContaining('Thank you')]);
});

test('a customer whose account is gone reads so, and can finish the order as a guest at once', async () => {
  const { auth } = vrel.firebase;
  const { replies } = platform();
  Object.defineProperty(replies, 'send', {
    get: () => (auth.user?.uid === 'guest' ? [200, { data: group(1) }] : [401, { error: 'Please sign in again' }]),
  });
  vi.spyOn(auth, 'renewToken').mockImplementation((_renewed, failed) => {
    auth.user = null;
    failed(new Error('auth/user-not-found'));
  });
  await order();
  expect(told()).toContain('Please sign in again');
  vi.mocked(auth.create_fake_user).mockImplementation((done) => {
    signIn('guest');
    if (done) done();
  });
  const [[, , , , passed]] = vi.mocked(vrel.rules.check).mock.calls;
  (passed as (rules: object) => void)(RULES);
  await passes(10_000);
  expect(told()).toContain('Thank you');
});

test('whoever leaves the rules while a new account is made for them orders nothing', async () => {
  const { sent } = platform();
  vi.mocked(vrel.rules.check).mockImplementation((_articles, _offer, _isRequest, _list, passed: any) => {
    const rules = vrel.modal.new('Please choose').attr('data-rules-of', 5);
    vi.mocked(vrel.firebase.auth.create_fake_user).mockImplementationOnce((done) => {
      vrel.modal.close(rules);
      if (done) done();
    });
    passed(RULES);
  });
  await order();
  expect(sent()).toEqual([]);
});

const GUEST = 'temporaryuser.x@example.com';
const orderedBy = (email: string) => ({
  success: { id_order_group: 7, id_orders: [{ ...group(7).id_orders[0], USER_INFO: JSON.stringify({ email }) }] },
});
test.each([
  ['a guest signs in, and the order has moved along', GUEST, orderedBy(GUEST), false, 1, 'Thank you'],
  ['a guest signs in to an account that once had the same', GUEST, orderedBy('eve@example.com'), false, 1, 'get both'],
  ['a guest signs in, and the orders have yet to move', GUEST, {}, true, 1, 'nothing was sent'],
  ['a customer signs out', 'mira@example.com', {}, false, 1, 'nothing was sent'],
])('between the send and its outcome %s', async (_, sender, last, isMoving, sends, words) => {
  signIn('sender', sender);
  const { replies, sent } = platform(SILENCE, SILENCE);
  await order();
  signIn('next', sender === GUEST ? 'eve@example.com' : GUEST);
  if (isMoving) vrel.storage.set('migrationTask', JSON.stringify({ temporary_id: 'sender', migrationKey: 'key' }));
  replies.last = [200, last];
  await order();
  expect([sent().length, told()]).toEqual([sends, expect.stringContaining(words)]);
});

/** Another tab holds the turn to order, and doesn't give it back. */
function sendsElsewhere() {
  const request = (_name: string, { signal }: LockOptions) =>
    new Promise((_taken, refused) => signal?.addEventListener('abort', refused));
  Object.defineProperty(navigator, 'locks', { value: { request }, configurable: true });
}

test('an order whose reply another tab still awaits is left to that tab by a page that starts', async () => {
  const { replies } = platform(SILENCE, SILENCE);
  await order();
  sendsElsewhere();
  replies.last = [200, { success: group(1) }];
  vrel.basket.order.resume();
  await passes(30_000);
  expect([told(), basket[5].a]).toEqual([expect.stringContaining('dropped'), SOUP]);
});

test.each([
  ['nothing goes out', {}, 'nothing was sent'],
  ['its payment is left to that tab', { success: group(1, 501, { pendingPayment: true }) }, 'payment is still open'],
])('while another tab waits long for its reply, %s', async (_, last, words) => {
  const { replies, sent } = platform(SILENCE, SILENCE);
  await order();
  sendsElsewhere();
  replies.last = [200, last];
  kesto_register_on_pending_payment(() => {});
  vrel.basket.order.order(JSON.stringify(basket[5]), 5, RULES);
  await passes(30_000);
  expect([sent().length, told()]).toEqual([1, expect.stringContaining(words)]);
});

const [soups, tip] = [{ a: SOUP, b: SOUP }, { meta: { tip: 2 } }];
test.each<[string, object, number]>([
  ['takes a dish out', { a: SOUP, ...tip }, 0],
  ['changes the tip', { ...soups, meta: { tip: 4 } }, 0],
  ['adds a dish', { ...soups, ...tip, c: SOUP }, 1],
])(
  'when the guest %s in another tab while choosing how to pay here, only what is left can go out',
  async (...[, held, orders]) => {
    const { sent } = platform();
    basket = { 5: { ...soups, ...tip } };
    vi.mocked(vrel.rules.check).mockImplementationOnce((_articles, _offer, _isRequest, _list, passed: any) => {
      const oldValue = JSON.stringify(basket);
      basket = { 5: { ...held } };
      dispatchEvent(new StorageEvent('storage', { key: 'basket', oldValue, newValue: JSON.stringify(basket) }));
      passed(RULES);
    });
    await order();
    expect([sent().length, $('.order-failed').text().includes('another window')]).toEqual([orders, !orders]);
    const left = structuredClone(basket[5]);
    await order();
    expect(
      sent()
        .slice(orders)
        .map(({ articles }) => JSON.parse(articles)),
    ).toEqual([left]);
  },
);

test.each(['reload', 'restart'])('a device whose store is full still finds its order after a %s', async (way) => {
  const { setItem } = Storage.prototype;
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(function (this: Storage, key, text) {
    if (this === localStorage) fail();
    setItem.call(this, key, text);
  });
  const { replies } = platform(SILENCE, SILENCE);
  await order();
  replies.last = [200, { success: orderFrom(vrel.storage.get('localUser.bp'), 1) }];
  $UNSTORED?.clear();
  if (way === 'restart') sessionStorage.clear();
  vrel.forage.sweep();
  vrel.basket.order.resume();
  await passes(1000);
  $UNSTORED?.clear();
  expect([told(), basket]).toEqual([expect.stringContaining('Thank you'), {}]);
});

test('an order that a new page finds by itself leaves open what its guest is choosing by then', async () => {
  const { replies } = platform(SILENCE, SILENCE);
  await order();
  vrel.modal.closeAll();
  const dish = vrel.modal.new('Salad', $('<textarea>').val('No onions'));
  replies.last = [200, { success: group(1) }];
  vrel.basket.order.resume();
  await passes(1000);
  expect([told(), $('body').find(dish).find('textarea').val()]).toEqual([
    expect.stringContaining('Thank you'),
    'No onions',
  ]);
});

test.each<[reply: 'send' | 'all', answer: Reply, outcome: string]>([
  ['send', [200, { data: group(1) }], 'Thank you'],
  ['all', [200, { orders: group(7).id_orders }], 'Please try again'],
])(
  'orders of a customer who signs out before the reply "%s" are not shown to the next one',
  async (reply, answer, outcome) => {
    const { replies } = platform([504], [200, { success: orderFrom(OTHER, 8) }]);
    Object.defineProperty(replies, reply, {
      get() {
        signIn('next');
        return answer;
      },
    });
    await order();
    expect([told(), orders]).toEqual([expect.stringContaining(outcome), {}]);
  },
);

test.each([
  ['demo', 'mira'],
  ['spa', ''],
])(
  'beside a login to "%s" in another tab, an order from a view of "demo" names "%s" as its guest',
  async (hotel, uid) => {
    const { sent } = platform();
    vi.spyOn(vrel.app, 'isPublicViewActive').mockReturnValue(true);
    Object.assign(localStorage, { 'x-kesto-token1': 1, 'x-kesto-token2': 2, appData: '{}', hotel });
    await order();
    expect(sent().map(({ firebaseUserId }) => firebaseUserId)).toEqual([uid]);
  },
);

test('thanks for an earlier order say that the press has sent nothing', async () => {
  const { replies, sent } = platform(SILENCE, SILENCE);
  await order();
  replies.last = [200, { success: group(1) }];
  await order({ 5: { request: { id_menu: 801 } } });
  expect(told()).toMatch(/Thank you.*has not been sent yet/);
  expect([sent().length, basket]).toEqual([1, {}]);
});

test('hooks run in their order, and one that fails hides neither the others nor the thanks', () => {
  const ran: string[] = [];
  const hook = (name: string) => () => ran.push(name) && fail();
  const once = () => {
    kesto_register_on_next_order_callback('once', once); // for the order that has just come: it stays the only one
    hook('once')();
  };
  kesto_register_on_next_order_callback('once', once);
  for (const name of ['a', 'b']) kesto_register_on_order_sent(name, hook(name));
  window.$KESTO_ORDER_MESSAGE = hook('message');
  window.$KESTO_ORDER_MESSAGE_DISABLE_CONDITION = fail;
  vrel.basket.order.done(5, { id_order_group: 1 }, '{}');
  vrel.basket.order.done(5, { id_order_group: 2 }, '{}');
  expect(ran).toEqual(['a', 'b', 'once', 'message', 'a', 'b', 'message']);
  expect([$('.order-thanks').length, basket[5].a]).toEqual([2, SOUP]);
});

test.each([
  [501, () => false, true],
  [999, () => 0, true],
  [501, () => {}, false],
  [801, () => false, false],
])('the message of the business for article %s under %s shows: %s', (article, isDisabled, shows) => {
  const message = vi.fn();
  Object.assign(window, { $KESTO_ORDER_MESSAGE: message, $KESTO_ORDER_MESSAGE_DISABLE_CONDITION: isDisabled });
  vrel.basket.order.done(5, group(1, article), '{}');
  expect([message.mock.calls.length, popup().length]).toEqual(shows ? [1, 0] : [0, 1]);
});

test('the first fitting message of the highest priority gives the thanks their words and icon', () => {
  const message = (title: string, priority: number, condition = () => true) => ({
    title,
    priority,
    condition,
    icon: 'ion-pizza',
    color: 'red',
  });
  window.$KESTO_REGISTER_ORDER_SENT_MESSAGE = {
    low: message('low', 1),
    unfit: message('unfit', 5, () => false),
    first: message('first', 2),
    second: message('second', 2),
    failing: message('failing', 9, fail),
    behind: message('behind', 9),
  };
  vrel.basket.order.done(5, group(1), '{}');
  expect(told()).toBe('Thank you!first');
  expect(popup().find('.ion-pizza.f-50')[0].style.color).toBe('red');
});

test.each([
  ['has changed without news', 19, 99, /costs 101.00 CHF/],
  ['changes while the guest chooses how to pay', 99, 99, /costs 101.00 CHF/],
  ['stays', 19, 19, /sent\.$/],
])('a price that %s is named in the thanks if the guest has read another one', async (_, known, charged, words) => {
  const article = { menu_price: 19 } as any;
  localCache.articles[501] = article;
  qk_currency = 'CHF';
  kesto_extend_basket_meta_price_calculator('tip', (tip) => (vrel.basket.helpers.hasOneItem(5) ? Number(tip) : 0));
  vi.mocked(vrel.rules.check).mockImplementation((_articles, _offer, _isRequest, _list, passed: any) => {
    article.menu_price = known;
    passed(RULES);
  });
  const { id_orders } = group(1);
  platform([200, { data: { id_order_group: 1, id_orders: [{ ...id_orders[0], save_menu_price: `${charged}.00` }] } }]);
  await order();
  expect(told()).toMatch(words);
});

test.each<[string, number, number, string[], string?]>([
  ['servers round each line', 2.333, 0, ['2.33', '2.33', '2.33']],
  ['the rows hold the options', 9.5, 3, ['12.50', '12.50']],
  ['the options stand beside the rows', 9.5, 3, ['9.50', '9.50']],
  ['a voucher is taken off the prices', 9.5, 0, ['8.50', '8.50']],
  ['dishes cost more, with their options', 9.5, 3, ['13.50', '13.50'], '27.00'],
  ['dishes cost more, and the options stand beside the rows', 9.5, 3, ['10.50', '10.50'], '27.00'],
])('where %s, guests hear of a new price only if there is one', async (...[, price, option, charged, total]) => {
  localCache.articles[501].menu_price = price;
  kesto_extend_item_price_calculator('size', () => option);
  onTestFinished(() => void delete window.$KESTO_EXTEND_ITEM_PRICE_CALCULATOR);
  basket = { 5: Object.fromEntries(charged.map((_, index) => [`entry${index}`, SOUP])) };
  const [row] = group(1).id_orders;
  const id_orders = charged.map((save_menu_price, index) => ({ ...row, id_order: index, save_menu_price }));
  platform([200, { data: { id_order_group: 1, id_orders } }]);
  await order();
  expect(/costs (\S+)/.exec(told())?.[1]).toBe(total);
});

test('a row for the delivery is no new price of a dish', async () => {
  localCache.articles[501].menu_price = 9.5;
  const [row] = group(1).id_orders;
  const id_orders = ['9.50', '5.00'].map((save_menu_price, id_order) => ({ ...row, id_order, save_menu_price }));
  platform([200, { data: { id_order_group: 1, id_orders } }]);
  await order();
  expect(told()).toMatch(/sent\.$/);
});

test('a pending payment goes to its plug-in once; without one the guest reads that it is open', () => {
  const [pay, sent] = [vi.fn(), vi.fn()];
  kesto_register_on_pending_payment(pay);
  kesto_register_on_order_sent('hook', sent);
  const pending = group(1, 501, { pendingPayment: 1 });
  vrel.basket.order.done(5, pending, JSON.stringify(basket[5]));
  expect(pay).toHaveBeenCalledWith(pending, { 5: { a: SOUP, meta: { tip: 2 } } }, expect.any(Function));
  expect(popup()).toHaveLength(0);
  const [, , showMessage] = pay.mock.calls[0];
  showMessage(false);
  expect(told()).toContain('payment is still open');
  showMessage(true);
  expect(told()).toContain('Thank you!');
  vrel.basket.order.done(5, pending, '{}');
  expect(told()).toContain('payment is still open');
  expect(sent).not.toHaveBeenCalled();
});

test("what another tab has ordered doesn't go out, though no event has told of its basket yet", async () => {
  const { sent } = platform();
  const stale = JSON.stringify(basket);
  await order();
  basket = JSON.parse(stale);

  await order();
  expect([sent().length, told(), basket]).toEqual([1, expect.stringContaining('already been sent'), {}]);
});

test.each<[string, Reply[], number, number, string?]>([
  ['is dead for good', [SILENCE], 18, 81, '0'],
  ['comes back', [SILENCE, [504], [429], [200, {}]], 4, 4, '77'],
  ['works, and the platform refuses', [[403]], 1, 1],
])(
  'when the line %s, a payment is reported ever more rarely, and not for ever',
  async (_, replies, hour, day, left) => {
    const reports: Record<string, string>[] = [];
    fakeServers(({ url, fields }) => {
      if (!url.endsWith('OrderSuccessful')) return [200, {}];
      reports.push(fields);
      return replies[reports.length - 1] ?? replies.at(-1);
    });
    vrel.basket.order.orderSuccessful(7);
    await passes(60 * 60_000);
    const before = reports.length;
    await passes(24 * 60 * 60_000);
    expect([before, reports.length]).toEqual([hour, day]);
    expect([reports[0].id, reports[0].retryAmount, reports.at(-1)?.retryAmount]).toEqual(['7', undefined, left]);
  },
);

/** The guest goes to a member of the group. */
function visit(host: string) {
  whitelabel = { data: {}, connect: { type: 1, uid: host, public: true } };
  vrel.public.set_pApi_settings({ fqdn: host }, host);
  fqdn = host;
}

/** The hosts that hear of a payment, in their order. The first answer may be another one. */
function paymentReports(first: Reply = [200, {}]): string[] {
  const hosts: string[] = [];
  fakeServers(({ url }) => {
    if (!url.endsWith('OrderSuccessful')) return [200, {}];
    return hosts.push(new URL(url).hostname) > 1 ? [200, {}] : first;
  });
  return hosts;
}

test('in a group, an order is settled at the member that has taken it, wherever its guest has gone meanwhile', async () => {
  visit('harbour.example');
  basket[5] = { a: SOUP };
  vrel.basket.save();
  const { replies, sent, asked } = platform();
  Object.defineProperty(replies, 'send', {
    get() {
      visit('bakery.example');
      return [200, { data: group(1) }];
    },
  });
  await order();
  visit('harbour.example');
  expect([told(), basket]).toEqual([expect.stringContaining('Thank you'), {}]);
  await order({ 5: { b: SOUP } });
  expect([sent().length, asked('FetchLast')]).toEqual([2, []]);
});

test('a payment that a plug-in reports before there is an app reaches it', async () => {
  visit('');
  const reports = paymentReports();
  vrel.basket.order.orderSuccessful(7);
  visit('harbour.example');
  await passes(60_000);
  expect(reports).toEqual(['harbour.example']);
});

test('a payment that a plug-in reports on the start page of a group waits for the member that has taken the order', async () => {
  visit('harbour.example');
  platform([200, { data: group(7) }]);
  await order({ 5: { a: SOUP } });
  visit('bakery.example');
  const reports = paymentReports();
  vrel.basket.order.orderSuccessful(7);
  await passes(10_000);
  visit('harbour.example');
  await passes(60_000);
  expect(reports).toEqual(['harbour.example']);
});

test("a payment of an earlier order goes to its member, though another one's last order has the same number", async () => {
  visit('bakery.example');
  platform([200, { data: group(7) }]);
  await order({ 5: { a: SOUP } });
  visit('harbour.example');
  orders = { 5: { 7: { 70: { ...group(7).id_orders[0], _host: 'harbour_example' } } } };
  const reports = paymentReports();
  vrel.basket.order.orderSuccessful(7);
  await passes();
  expect(reports).toEqual(['harbour.example']);
});

test('in a group, only the member that has taken an order hears of its payment', async () => {
  visit('harbour.example');
  const reports = paymentReports(SILENCE);
  vrel.basket.order.orderSuccessful(7);
  await passes();
  visit('bakery.example');
  await passes(60_000);
  visit('harbour.example');
  await passes(60_000);
  expect(reports).toEqual(['harbour.example', 'harbour.example']);
});

test('an order that a reload has cut off at a member of a group completes when its guest comes back and stays', async () => {
  visit('harbour.example');
  basket[5] = { a: SOUP };
  vrel.basket.save();
  const { replies } = platform(SILENCE, SILENCE);
  await order();
  visit('bakery.example');
  const leavesAtOnce = vi.fn(() => {
    visit('bakery.example');
    return [200, { success: group(1) }];
  });
  Object.defineProperty(replies, 'last', { get: leavesAtOnce, configurable: true });
  await passes(1000);
  visit('harbour.example');
  await passes(1000);
  expect([leavesAtOnce.mock.calls.length, told()]).toEqual([1, expect.stringContaining('dropped')]);
  Object.defineProperty(replies, 'last', { value: [200, { success: group(1) }] });
  visit('harbour.example');
  await passes(1000);
  expect([told(), basket]).toEqual([expect.stringContaining('Thank you'), {}]);
});
