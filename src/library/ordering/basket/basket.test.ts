import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { linesOf } from '../../../pure/rows/basket';
import { setOff } from '../../core/trip';
import { changeBasket, emptyBasket, followers, restoreBasket, takeOutOrdered } from './store';

declare let localCache: Record<string, any>;
declare let basket: Record<string, any>;

const { prepare, set, remove, meta, calculate, helpers } = vrel.basket;
const stored = () => JSON.parse(vrel.storage.get('basket') || '{}');
const add = (id: number, ...rest: Parameters<typeof set>) => prepare(id, () => set(...rest), true);

beforeEach(() => {
  vi.useFakeTimers();
  localCache.articles = {
    11: { id_menu_cart: 7, article_type: 'default', menu_price: '4.50', article_promo_enable: 0 },
    12: { id_menu_cart: 7, article_type: 'default', menu_price: 10, menu_special_price: 8, article_promo_enable: 1 },
  };
  basket = {};
  vrel.storage.delete('basket');
  vrel.active.offer = 7;
  for (const name of Object.keys(window))
    if (/^\$KESTO_.*(STEP|BASKET|CALCULATOR)/.test(name)) delete (window as any)[name];
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  document.body.innerHTML = '';
});

describe('entries', () => {
  test.each([
    ['', 'order_ingredients a b'],
    ['b,unknown,a', 'b a order_ingredients'],
  ])('with the sorting "%s" the steps that suit the article run as %s', (sorting, order) => {
    global_settings.article_step_sort = sorting;
    const types = { a: '', none: [], other: ['event'], noList: 'default', b: ['default'], order_ingredients: null };
    for (const [key, only] of Object.entries(types)) {
      const step = (_id: unknown, next: () => void, user?: string) => {
        basket_object[key] = user;
        next();
      };
      kesto_register_article_step('mobile_article', key, step, only as any);
    }
    basket_object = { left: 'over' };
    prepare(11, set, 1, 'mira');
    const [entry] = Object.values<object>(stored()[7]);
    expect(Object.keys(entry).join(' ')).toBe(
      `_cd id_menu order_comment order_value2 order_value3 order_resource order_type order_options ${order}`,
    );
    expect(basket_object).toEqual({});
  });

  test('whoever chooses a dish while another app is on its way stays in the one that has it', () => {
    const trip = setOff();
    add(11);
    expect(trip.isOff).toBe(true);
  });

  test('an entry counts at once, and is stored when the plug-ins are through, also past one that throws', () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const counted = vi.spyOn(vrel.basket, 'count');
    const [waiting, finished] = [vi.fn(), vi.fn()];
    kesto_register_on_basket_add_function(() => JSON.parse('{'));
    kesto_register_on_basket_add_function(waiting);
    add(11, '', finished);
    const [orderId, articleId, next] = waiting.mock.calls[0];
    expect([basket[7][orderId].id_menu, articleId, counted.mock.calls.length, stored()]).toEqual([11, 11, 1, {}]);
    next();
    next();
    expect(Object.keys(stored()[7])).toEqual([orderId]);
    expect(finished).toHaveBeenCalledOnce();
  });

  test('an article that is chosen while plug-ins are busy with the last one is added too', () => {
    const nexts: (() => void)[] = [];
    kesto_register_on_basket_add_function((_orderId, _articleId, next) => nexts.push(next));
    add(11);
    prepare(12, null, true);
    nexts[0]();
    set();
    nexts[1]();
    expect(Object.values<any>(stored()[7]).map(({ id_menu }) => id_menu)).toEqual([11, 12]);
    expect(basket_object).toEqual({});
  });

  test('a step that answers when the guest has gone on to another dish answers nothing for that one', () => {
    const nexts: Record<string, () => void> = {};
    for (const key of ['size', 'sauce'])
      kesto_register_article_step('mobile_article', key, (id, next) => {
        nexts[`${key} ${id}`] = next;
      });
    const answer = (key: string, id: number) => {
      basket_object[key] = id;
      nexts[`${key} ${id}`]();
    };
    add(11);
    answer('size', 11);
    add(12);
    answer('sauce', 11);
    answer('size', 12);
    answer('sauce', 12);
    expect(Object.values<object>(stored()[7])).toEqual([expect.objectContaining({ id_menu: 12, size: 12, sauce: 12 })]);
  });

  test('an article that is named by a text makes the same entry as by its number', () => {
    localCache.articles[11].id_menu = 11;
    for (const id of [11, '11']) prepare(id, set, true);
    expect(linesOf(basket[7]).size).toBe(1);
  });

  test('an article that is not there is not added, and the guest is told', () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    const finished = vi.fn();
    prepare(99, finished, true);
    set(null, finished);
    expect([basket, finished.mock.calls]).toEqual([{}, []]);
    expect($('.popup-classic').text()).toContain('Article is not available anymore');
  });

  test('the notice points at the basket for a while, but not behind a dialog or for a basket of its own', () => {
    const button = $('<div data-designer="bar_mobile_basket">');
    $('<div class="kesto-element-bars">').append(button).appendTo('body');
    Object.defineProperty(button[0], 'offsetWidth', { value: 60 });
    const isShownAfter = (time: number) => vi.advanceTimersByTime(time) && button.hasClass('popover-bound');
    const mine = {};
    add(11, mine);
    expect([Object.keys(mine), basket, isShownAfter(100)]).toEqual([['7'], {}, false]);
    const dialog = $('<div class="vrelModal">').appendTo('body');
    add(11);
    expect(isShownAfter(100)).toBe(false);
    dialog.remove();
    add(11);
    expect([isShownAfter(100), $('.popover-base').text(), isShownAfter(2000)]).toEqual([true, 'Added', false]);
  });

  test('the last entry takes the meta values along; one whose article is gone needs its offer', () => {
    basket = { 7: { a: { id_menu: 11 }, b: { id_menu: 99 } } };
    meta.set('tip', 0);
    remove('a', 11);
    remove('b', 99, '');
    expect([stored(), meta.get('tip')]).toEqual([{ 7: { b: { id_menu: 99 }, meta: { tip: 0 } } }, 0]);
    remove('b', 99, 7);
    expect([stored(), meta.get('tip'), meta.remove('tip')]).toEqual([{}, false, false]);
    meta.set('tip', 2);
    expect(helpers.hasOneItem()).toBe(false);
  });
});

describe('the store', () => {
  const [a, b, tip] = [{ id_menu: 11 }, { id_menu: 12 }, { tip: 2 }];

  test.each([
    ['all of it', { a, b, meta: tip }, {}, { 7: { a, b, meta: tip } }],
    ['a part', { a, meta: tip }, { 7: { b } }, { 7: { a, meta: tip } }],
    ['a basket of its own', { x: a, meta: tip }, { 7: { a, b, meta: tip } }, {}],
    ['no order ids', {}, {}, { 7: { a, b, meta: tip } }],
  ])('an order takes out what it has carried: %s', (_what, sent, left, taken) => {
    basket = { 7: { a, b, meta: tip } };
    vrel.basket.save();
    expect(takeOutOrdered(7, JSON.stringify(sent))).toEqual(taken);
    expect([basket, stored()]).toEqual([left, left]);
  });

  test('a visited app has a basket of its own, and finds in it what older versions kept in that of the group', () => {
    localCache.offers = { 1: {} };
    basket = { 1: { b }, 7: { a } };
    vrel.basket.save();
    const at = (host: string) => {
      changeBasket(host);
      return structuredClone(basket);
    };
    expect([at('harbour'), at('bakery')]).toEqual([{ 7: { a } }, { 7: { a } }]);

    // An order from the harbour arrives while the guest is at the bakery.
    at('harbour');
    basket[7].b = b;
    vrel.basket.save();
    at('bakery');
    expect(takeOutOrdered(7, JSON.stringify({ a, b }))).toEqual({ 7: { a, b } });
    expect([at('harbour'), at('bakery'), at('')]).toEqual([{}, {}, { 1: { b } }]);
    emptyBasket();
    expect([basket, Object.keys(localStorage).join()]).toEqual([{}, expect.not.stringContaining('basket')]);
  });

  test.each([
    ['another tab', new StorageEvent('storage', { key: 'basket' })],
    ['the page before Back', new PageTransitionEvent('pageshow', { persisted: true })],
  ])('what %s has stored is taken over', (_, event) => {
    vrel.storage.set('basket', JSON.stringify({ 7: { a } }));
    restoreBasket();
    const [held, follower] = [basket, vi.fn()];
    followers.add(follower);
    localStorage.setItem('basket', JSON.stringify({ 8: { b } }));
    window.dispatchEvent(new StorageEvent('storage', { key: 'other' }));
    expect(held).toEqual({ 7: { a } });
    window.dispatchEvent(event);
    expect(held).toEqual({ 8: { b } });
    expect(follower).toHaveBeenCalledOnce();
  });
});

test.each([{ 7: [] }, { 7: { meta: [] } }])('what is added to %j is stored', (before) => {
  vrel.storage.set('basket', JSON.stringify(before));
  restoreBasket();
  meta.set('tip', 2);
  expect(stored()).toEqual({ 7: { meta: { tip: 2 } } });
});

test('what a guest with a login adds to an offer that has come as a list is stored too', () => {
  vrel.app.makeReady();
  app.customer_enabled = true;
  vrel.localCache.init({ basket: { 7: [] } });
  meta.set('tip', 2);
  expect(stored()).toEqual({ 7: { meta: { tip: 2 } } });
});

describe('totals', () => {
  beforeEach(() => {
    basket = { 7: { a: { id_menu: 11 }, b: { id_menu: 11 }, c: { id_menu: 12 }, meta: { tip: '1.25', note: 9 } } };
    basket_object = { id_menu: 12, order_persons: '2.5' };
    kesto_extend_item_price_calculator('extra', ({ id_menu }) => (id_menu === 12 ? '0.5' : 0));
    kesto_extend_basket_meta_price_calculator('tip', (tip) => tip);
  });

  test.each<[string, () => unknown, unknown]>([
    ['an article in its promotion', () => calculate.getItemTotal(7, 'c'), 8],
    ['an article that is gone', () => calculate.getItemTotal('', '', false, { id_menu: 99 } as any), 0],
    ['an entry', () => calculate.getBasketEntryTotal(7, 'c', false, ''), 8.5],
    ['its options alone', () => calculate.getBasketEntryTotal(7, 'c', false, null, true), 0.5],
    ['the basket', () => calculate.getBasketTotal('7', false, false), '18.75'],
    ['without meta', () => calculate.getBasketTotal(7, false, false, '', true), '17.50'],
    ['without the tip', () => calculate.getBasketTotal(7, false, false, '', false, ['tip']), '17.50'],
    [
      'given entries',
      () => calculate.getBasketTotal(7, true, true, { c: basket[7].c, meta: { tip: 1 } } as any),
      '9.50',
    ],
    ['the entry under construction, for each person', () => calculate.getBasketTotal(7, true), '25.50'],
    ['meta alone', () => calculate.getMetaTotal(7), '1.25'],
    ['another offer', () => calculate.getBasketTotal(8), '0.00'],
  ])('%s', (_what, total, expected) => expect(total()).toBe(expected));

  test.each([
    [5, '15.25'],
    ['0', '10.25'],
    ['free', '18.75'],
  ])('with a forced price of %j the basket costs %s', (price, total) => {
    basket[7].c.force_price = price;
    expect(calculate.getBasketTotal(7)).toBe(total);
  });

  test.each([
    ['counts', () => 3, 3],
    ['fails', () => JSON.parse('{'), 4.5],
  ])("a plug-in's price rule for the menu %s in the basket too", (_what, rule, price) => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    vi.spyOn(vrel.play.methods.articles._all, 'getPricingOutput').mockImplementation(rule);
    expect(calculate.getItemTotal(7, 'a')).toBe(price);
  });

  test('a calculator that throws or names no number adds nothing', () => {
    vi.spyOn(console, 'warn').mockImplementation(() => {});
    kesto_extend_item_price_calculator('silent', () => undefined as any);
    kesto_extend_item_price_calculator('broken', () => JSON.parse('{'));
    kesto_extend_basket_meta_price_calculator('tip', () => 'some');
    kesto_extend_basket_meta_price_calculator('note', () => JSON.parse('{'));
    expect(calculate.getBasketTotal(7)).toBe('17.50');
  });
});
