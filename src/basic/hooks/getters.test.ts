/*
 * Checks what the getters return for values that are there, missing or empty. They read globals
 * such as `localCache`, `basket` and `app`, which the tests fill directly.
 */
import { expect, test, vi } from 'vitest';

declare let basket: Record<string, any>;

test('rows are found in both forms of a table', () => {
  // `offers` is a plain record of rows. `sales` is a list loaded by pages, whose rows stand in its
  // first place.
  Object.assign(localCache, { offers: { 5: { a: 1 } }, sales: [{ 7: { b: 1 } }, {}, 'sum', '', [7]], empty: null });
  expect(kesto_get_localCache('offers', '5')).toEqual({ a: 1 });
  expect(kesto_get_localCache('sales', 7)).toEqual({ b: 1 });
  expect(kesto_get_localCache('offers')).toBe(localCache.offers);
  // `sales` has an entry at index 1, but ids are looked up among its rows, where only 7 exists.
  const missing = [['offers', 6], ['offers', 'constructor'], ['empty'], ['none', 1], ['sales', 1]] as const;
  expect(missing.map(([table, id]) => kesto_get_localCache(table, id))).toEqual(missing.map(() => false));
});

// `$&` would insert the match if `replace` were used; splitting and joining keeps it as it is.
test.each([
  ['Hi %name%', '', { name: '$& Mia', other: 1 }, 'Hi $& Mia'],
  [{ en: 'Tray' }, 'x', undefined, 'Tray'],
  ['[]', { en: 'fallback' }, undefined, 'fallback'],
  ['', 'no_such_key', undefined, 'no_such_key'],
  ['[]', undefined, { a: 1 }, ''],
])('the custom text of %j, else of %j', (value, fallback, replacements, expected) =>
  expect(kesto_get_custom_text(value, fallback, replacements)).toBe(expected),
);

test('the basket is that of the offer, at the station that of the guest who is served', () => {
  basket = { 5: { id: {} }, guest: { articles: { other: {} } } };
  globalThis.$activeBasket = 'guest';
  expect(kesto_get_basket(5)).toBe(basket[5]);
  app.station_enabled = true;
  // At the station the offer's id is ignored and the active guest decides.
  expect(kesto_get_basket(5)).toBe(basket.guest.articles);
});

test('a view without a currency leaves prices bare', () => {
  expect(`14.00 ${kesto_get_currency()}`).toBe('14.00 ');
});

test('expressions in braces are handed over in order', () => {
  const fn = vi.fn();
  // Empty braces are skipped, and blanks inside braces are kept.
  kesto_foreach_expression('{a} and {} and { b.c }', fn);
  kesto_foreach_expression(null, fn);
  expect(fn.mock.calls).toEqual([['a'], [' b.c ']]);
});
