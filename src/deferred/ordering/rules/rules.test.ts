import { beforeEach, expect, test, vi } from 'vitest';
import { signIn } from '../../../../journeys/support/unit/running-app';
import { keepRestored } from '../../../library/ordering/rules';
import type { OrderRule } from '../../../types/registries';
import { rememberCompleted } from '../sending/note';

declare let localCache: Record<string, any>;
declare let basket: Record<string, any>;

const ARTICLES = '{"a":{"id_menu":501},"b":{"id_menu":501}}';
const finished = vi.fn();

const rule = (name: string, more: Partial<OrderRule> = {}) => {
  const { fn = (done: () => void) => done(), onLoad, modify, condition } = more;
  kesto_register_order_rule(name, false, `<b>${name}</b>`, '', '', 'ion-card', fn, onLoad, modify, condition);
};
const check = (out: unknown, list = '') => {
  localCache.offers[5].publicOpts = JSON.stringify({ out, in: out });
  vrel.rules.check(ARTICLES, 5, true, list, finished);
};
/** The title, and what stands below it. */
const screen = () => [
  $('.vrelModal-header-title').text(),
  ...$('.kesto-rules > :not(.displayNone)')
    .get()
    .map(({ dataset, className, textContent }) => {
      if (dataset.rule) return dataset.rule + dataset.ruleNumbers;
      return className === 'kesto-rules-passed' ? `✓${textContent}` : textContent?.trim();
    }),
];
const press = (name: string) => $(`[data-rule=${name}] .kesto-btn`).trigger('click');
const pressWide = () => $('.kesto-rules > .kesto-btn').trigger('click');
const pressClose = () => $('.vrelModal-button-close').trigger('click');
const fails = () => {
  throw new Error('broken');
};

beforeEach(() => {
  vi.restoreAllMocks();
  finished.mockReset();
  document.body.replaceChildren();
  signIn('mira');
  localCache.offers = {
    5: { cart_type: 'default', parent_id: 0, disabled: 0, deleted: 0 },
    21: { cart_type: 'info', parent_id: 0 },
  };
  localCache.articles = { 501: { id_menu_cart: 5, menu_price: '9.50' }, 2101: { id_menu_cart: 21 } };
  Object.assign(loc, { id_menu_carts: '5,21' });
  Object.assign(window, { $KESTO_REGISTER_ORDER_RULE: {}, $KESTO_REGISTER_ORDER_RULE_MODIFICATION: {} });
  for (const name of ['table', 'cash', 'card']) rule(name);
});

test.each([
  ['{"out":[{"cash":1}]}', [{ cash: 1 }], true],
  [{ out: '[{"cash":1}]' }, [{ cash: 1 }], true],
  [{ out: {} }, {}, true],
  [{ out: 'broken', in: [{ cash: 1 }] }, [], false],
  ['broken', [], false],
])('an offer with the options %j, and the slides beside it', (publicOpts, list, isBuyable) => {
  localCache.offers[5].publicOpts = publicOpts;
  expect([5, 21, 99].map((offer) => vrel.rules.getRules(offer))).toEqual([list, list, []]);
  expect([501, 2101, 99].map(vrel.rules.isArticleBuyable)).toEqual([isBuyable, isBuyable, false]);
});

test('the last modification that applies replaces the rules, and callers get a copy', () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const lists = { out: [{ card: 1 }] };
  kesto_register_order_rule_modification('a', () => ({ out: [{ cash: 1 }] }));
  kesto_register_order_rule_modification(
    'b',
    () => lists,
    () => true,
  );
  kesto_register_order_rule_modification(
    'c',
    () => ({}),
    () => 1,
  );
  kesto_register_order_rule_modification('d', fails);
  Object.assign(vrel.rules.getRules(5), [null]);
  expect(vrel.rules.getRules(5)).toEqual([{ card: 1 }]);
});

test('a guest goes through the rules, back, and on to the end; Finish hands the same over again', () => {
  const fn = vi.fn((done) => done({ no: '12' }));
  rule('table', { fn });
  const list = [{ table: 1, cash: 1 }, null, { table: 1, card: 1 }];
  check(list);
  expect(screen()).toEqual(['table', 'table[0,2]', 'table']);
  pressWide();
  const passed = { table: { no: '12' } };
  const handed = [list, '19.00', 'table', [0, 2], passed, null, JSON.parse(ARTICLES), 5, true];
  expect(fn.mock.calls[0].slice(1)).toEqual(handed);
  expect(screen()).toEqual(['Please choose', '✓table', 'cash[0]', 'or', 'card[2]']);
  pressClose();
  expect(screen()).toEqual(['table', 'table[0,2]', 'table']);
  press('table');
  press('card');
  expect(screen()).toEqual(['Finish', '✓table', '✓card', 'Finish']);
  pressWide();
  pressClose();
  const record = { p: { ...passed, card: true }, s: [2], in_out: 'out' };
  expect(finished.mock.calls).toEqual([[record], [record]]);
});

test('whoever left the dialog open for hours is asked again, but not to pay twice', () => {
  const now = vi.spyOn(Date, 'now');
  const passHours = () => now.mockReturnValue(Date.now() + 4 * 60 * 60 * 1000);
  kesto_register_order_rule('card', true, 'card', '', '', 'ion-card', (done) => done());
  check([
    { table: 1, cash: 1 },
    { table: 1, card: 1 },
  ]);
  press('table');
  passHours();
  press('card');
  expect([screen(), finished.mock.calls.length]).toEqual([['table', '✓card', 'table[1]', 'table'], 0]);
  press('table');
  expect(finished).toHaveBeenCalledOnce();
  passHours();
  pressWide();
  expect([screen(), finished.mock.calls.length]).toEqual([['table', '✓card', 'table[1]'], 1]);
});

test('the second half of a double click on a rule chooses no way to pay', () => {
  check([
    { table: 1, cash: 1 },
    { table: 1, card: 1 },
  ]);
  for (const [name, detail] of Object.entries({ table: 1, cash: 2 }))
    $(`[data-rule=${name}] .kesto-btn`)[0].dispatchEvent(new MouseEvent('click', { bubbles: true, detail }));
  expect(finished).not.toHaveBeenCalled();
  press('cash');
  expect(finished).toHaveBeenCalledOnce();
});

test('a sign-in that is the only way on starts by itself', () => {
  rule('social');
  check([{ social_facebook: 1, cash: 1 }, { social_google: 1 }]);
  expect(finished.mock.calls).toEqual([[{ p: { social: true }, s: [0, 1], in_out: 'out' }]]);
});

test('rules that pass themselves finish once, with the richest alternative, and stay when the guest closes', () => {
  rule('cash', { onLoad: () => null });
  rule('table', { onLoad: () => ({ no: '3' }) });
  check([{ cash: 1 }, { cash: 1, card: 1 }, { cash: 1, table: 1 }]);
  expect(finished.mock.calls).toEqual([[{ p: { cash: true, table: { no: '3' } }, s: [2], in_out: 'out' }]]);
  pressClose();
  expect(screen()).toEqual(['']);
});

test.each<[string, Partial<OrderRule>, string[]]>([
  ['is hidden', { onLoad: () => 'hide' }, ['Please choose', 'card[1]']],
  ['is not offered', { condition: () => 0 }, ['card', 'card[1]', 'card']],
  ['fails', { condition: fails, onLoad: fails, modify: fails }, ['Please choose', 'cash[0]', 'or', 'card[1]']],
])('a rule that %s', (_what, more, shown) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  rule('cash', more);
  check([{ cash: 1 }, { card: 1 }, { unknown: 1 }]);
  expect(screen()).toEqual(shown);
});

test('an alternative with a rule that is not offered never completes; the platform judges what Finish hands over', () => {
  rule('cash', { condition: () => false });
  check([{ cash: 1, table: 1 }]);
  press('table');
  expect(finished).not.toHaveBeenCalled();
  pressWide();
  expect(finished).toHaveBeenCalledWith({ p: { table: true }, s: [0], in_out: 'out' });
});

test('the business has the last word on title and picture', () => {
  const settings = { rules_cash_title: '{"en":"At the bar"}', rules_cash_icon: '/bar.png', rules_card_title: '[]' };
  Object.assign(global_settings, settings);
  check([{ cash: 1 }, { card: 1 }]);
  for (const key of Object.keys(settings)) delete (global_settings as Record<string, any>)[key];
  expect([$('[data-rule] h2').text(), $('[data-rule] img').attr('src')]).toEqual(['At the barcard', '/bar.png']);
});

test('without rules the checked-in pass at once, and the public not at all', () => {
  expect(() => check([])).toThrow('No Public Rules found!');
  check([], 'in');
  expect([finished.mock.calls, $('.vrelModal').length]).toEqual([[[{}]], 0]);
});

test('two presses while the guest becomes a customer open one chooser, which gets the saved state', () => {
  vrel.firebase.auth.user = null;
  const waiting: any[] = [];
  vi.spyOn(vrel.firebase.auth, 'create_fake_user').mockImplementation((done) => void waiting.push(done));
  Object.assign(vrel.rules, { restorePassed: { table: true }, restoreSelectedRules: ['1'] });
  const list = [
    { table: 1, cash: 1 },
    { table: 1, card: 1 },
  ];
  check(list);
  check(list);
  expect(loader.isShown()).toBe(true);
  for (const done of waiting) done();
  expect(screen()).toEqual(['card', '✓table', 'card[1]', 'card']);
  expect([loader.isShown(), vrel.rules.restorePassed]).toEqual([false, undefined]);
});

test.each([
  ['a payment takes the place of what its guest is choosing', true],
  ['no payment leaves them alone: they may be paying', false],
])('what a plug-in brings back with %s', (_, isPayment) => {
  kesto_register_order_rule('card', isPayment, '', '', '', '', () => {});
  rule('table', { fn: () => void vrel.modal.new('Which table?') });
  check([{ table: 1, card: 1 }]);
  press('table');
  vrel.rules.restorePassed = { table: { no: '12' }, card: true };
  check([{ table: 1, card: 1 }]);
  expect(finished.mock.calls).toMatchObject(isPayment ? [[{ p: { table: { no: '12' }, card: true } }]] : []);
  expect($('.vrelModal:not([data-success])').length).toBe(isPayment ? 1 : 2);
});

test.each([
  ['another order, also of an offer with the same id', ['x'], 0],
  ['this order', ['x', 'b'], 1],
  ['none that is left', [], 0],
])('what was passed before there was a basket, for %s', (_, orderIds, orders) => {
  vrel.rules.restorePassed = { table: true, card: true };
  keepRestored(orderIds);
  check([{ table: 1, card: 1 }]);
  expect(finished).toHaveBeenCalledTimes(orders);
});

test.each<[string, () => unknown, number]>([
  ['nothing', () => {}, 1],
  ['the rule has cleared all dialogs', () => vrel.modal.closeAll(), 1],
  ['the guest has given up', pressClose, 0],
])('a rule that takes its time, and answers twice, after %s', (_what, meanwhile, orders) => {
  const answers: (() => void)[] = [];
  rule('card', {
    fn(done) {
      loader.start();
      answers.push(done, done);
    },
  });
  check([{ card: 1 }]);
  press('card');
  press('card');
  loader.stop();
  meanwhile();
  for (const answer of answers) answer();
  expect(finished).toHaveBeenCalledTimes(orders);
});

test('whoever waits in vain for a rule can leave, also when others are passed', () => {
  let answer = (): void => {};
  rule('card', {
    fn(done) {
      loader.start();
      answer = done;
    },
  });
  check([{ table: 1, card: 1 }]);
  press('table');
  press('card');
  pressClose();
  answer();
  expect([$('.vrelModal:not([data-success])').length, finished.mock.calls]).toEqual([0, []]);
});

test('whoever is choosing goes by the rules that the business has changed meanwhile, and keeps what still counts', () => {
  const change = (...out: object[]) => {
    localCache.offers[5].publicOpts = JSON.stringify({ out });
  };
  kesto_register_order_rule('card', true, 'card', '', '', 'ion-card', (done) => done());
  check([{ table: 1, cash: 1 }, { card: 1 }]);
  press('table');
  change({ card: 1 }, { table: 1, card: 1 });
  press('cash');
  expect([screen(), finished.mock.calls]).toEqual([['card', '✓table', 'card[0,1]', 'card'], []]);
  press('card');
  expect(finished.mock.lastCall).toEqual([{ p: { table: true, card: true }, s: [0, 1], in_out: 'out' }]);

  rule('room');
  change({ cash: 1 }, { room: 1, card: 1 });
  pressWide(); // the servers have refused it
  expect([screen(), finished.mock.calls.length]).toEqual([['room', '✓card', 'room[1]'], 1]);
  change({ cash: 1 });
  press('room');
  expect(finished.mock.lastCall).toEqual([{ p: { card: true, room: true }, s: [1], in_out: 'out' }]);
});

test.each([
  ['values', 1, (call: number) => [{ cash: call }, { table: 1 }]],
  ['rules', 2, (call: number) => [{ cash: 1, [`table${call}`]: 1 }, { cash: 1 }]],
])('a plug-in that gives other %s at each call keeps nobody from ordering', (_what, presses, listAt) => {
  let calls = 0;
  kesto_register_order_rule_modification('a', () => ({ out: listAt(++calls) }));
  check([]);
  for (let count = 0; count < presses; count++) press('cash');
  expect(finished).toHaveBeenCalledOnce();
  pressWide();
  expect(finished).toHaveBeenCalledTimes(2);
});

test('nobody pays for what another tab orders meanwhile, but a plug-in may ask how to pay for an order', () => {
  basket = { 5: JSON.parse(ARTICLES) };
  check([{ cash: 1 }]);
  rememberCompleted(1, JSON.parse(ARTICLES));
  rememberCompleted(2, {}); // a request
  press('cash');
  expect([$('.popup-classic .content').text(), finished.mock.calls]).toEqual(['This order has already been sent.', []]);
  check([{ cash: 1 }]);
  press('cash');
  expect(finished).toHaveBeenCalledOnce();
});

test.each([
  ['closes', '', { publicOpts: '{"out":[]}' }],
  ['is switched off', '', { disabled: 1 }],
  ['is switched off', 'in', { disabled: 1 }],
])('an offer that %s while its guest chooses "%s" takes no more answers, unless it was paid', (_, list, change) => {
  const answers: Record<string, () => void> = {};
  const later = (name: string) => (done: () => void) => {
    answers[name] = done;
  };
  rule('table', { fn: later('table') });
  kesto_register_order_rule('card', true, 'card', '', '', 'ion-card', later('card'));
  check([{ table: 1 }, { card: 1 }], list);
  press('table');
  press('card');
  Object.assign(localCache.offers[5], change);
  answers.table();
  press('card');
  expect([$('.popup-classic').length, finished.mock.calls]).toEqual([2, []]);
  answers.card();
  expect(finished).toHaveBeenCalledOnce();
});
