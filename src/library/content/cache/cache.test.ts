import { beforeEach, expect, test } from 'vitest';

declare let localCache: Record<string, any>;

const { get, getInheritValue } = vrel.cache;

beforeEach(() => {
  locales = { 1: { en: 'Restaurant' }, 2: { en: 'Drinks' }, 3: { en: 'Wine' } };
  localCache = {
    articles: { 511: { id_category: 532, id_menu_cart: 5 }, 505: { id_category: '0', id_menu_cart: 5, price: 9 } },
    cats: {
      53: { parent_id: 0, category_name: 2, id_menu_cart: 5, tax: 0 },
      532: { parent_id: 53, category_name: 3, id_menu_cart: 5, opts: '{"colour":"red"}', zero: 0 },
    },
    offers: { 5: { cart_name: 1, price: 3, surcharge_per_order: 5 } },
  };
});

test.each([
  [['cats', 'zero', 532], 0],
  [['cats', 'zero', 532, 'none'], 'N/A'],
  [['cats', 'colour', 532, 'opts'], 'red'],
  [['cats', 'size', 532, 'opts'], undefined],
  [['cats', 'zero', 1], 'N/A'],
  [['constructor', 'name', 'prototype'], 'N/A'],
] as [Parameters<typeof get>, unknown][])('get %j is %j', (args, expected) => expect(get(...args)).toBe(expected));

test.each([
  ['the nearest category', ['articles', '', 'tax', 511], [0, 'Drinks', 'cat', 53]],
  ['the offer, when no category says anything', ['articles', '', 'price', 511], [3, 'Restaurant', 'offer', 5]],
  ['the offer of an article without category', ['articles', '', 'price', 505], [3, 'Restaurant', 'offer', 5]],
  ['nothing, when the search ends at the categories', ['cats', 'cats', 'price', 532], undefined],
  ['the offer’s own surcharge', ['cats', 'offers', 'offer_surcharge', 532], [5, 'Restaurant', 'offer', 5]],
  ['an article that is not there', ['articles', '', 'price', 1], ['N/A', 'N/A', 'offer', 'N/A']],
] as [string, Parameters<typeof getInheritValue>, unknown][])('inherits from %s', (_title, args, expected) =>
  expect(getInheritValue(...args)).toEqual(expected),
);

test('a category with rules for surcharges has none of its own', () => {
  localCache.cats[53].surcharge_rules = '[{"from":10}]';
  expect(getInheritValue('cats', 'offers', 'offer_surcharge', 532)).toEqual([0, 'Drinks', 'cat', 53]);
});
