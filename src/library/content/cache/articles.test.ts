import { beforeEach, expect, test } from 'vitest';

declare let localCache: Record<string, any>;

const { article, offer, parent, category, hasOnlyOneOffer } = vrel.helpers;

beforeEach(() => {
  vrel.localizations = { en: { soup_of_the_day: 'Soup of the day', article_does_not_exist: 'Gone' } };
  locales = { 7: { en: 'Lentil soup' } };
  localCache = {
    articles: {
      11: {
        menu_name: 7,
        id_category: '3',
        article_type: 'default',
        set_article_type: 'request',
        otherOpts: '{"a":1}',
      },
      12: { menu_name: 'soup_of_the_day', id_category: 5, article_type: 'info', set_article_type: '' },
    },
    cats: {
      1: { parent_id: 0 },
      3: { parent_id: 1 },
      5: { parent_id: 3 },
      6: { parent_id: 1 },
      8: { parent_id: 9 },
    },
    offers: {
      1: { cart_type: 'default', parent_id: 0, disabled: '0', deleted: 0, publicOpts: '{"rules":{"a":1}}' },
      2: { cart_type: 'reservation', parent_id: 0, disabled: 1, deleted: 0 },
      3: { cart_type: 'group', parent_id: '0' },
    },
  };
});

test('articles', () => {
  expect([article.getName(0, 11), article.getName(0, 12), article.getName(99)]).toEqual([
    'Lentil soup',
    'Soup of the day',
    'Gone',
  ]);
  expect([11, 12, 13].map(article.getType)).toEqual(['request', 'info', undefined]);
  expect([article.getOtherOpts(11), article.getOpts(13)]).toEqual([{ a: 1 }, {}]);
});

test('the options of an offer are a copy', () => {
  localCache.offers[1].publicOpts = { rules: { a: 1 } };
  offer.getPublicOpts(1).rules.a = 2;
  expect(offer.getPublicOpts(1)).toEqual({ rules: { a: 1 } });
  expect(offer.getPublicOpts(9)).toEqual({});
});

test.each([
  ['1,2,77', [true, '1']],
  ['1,3', [false]],
  ['2', [false]],
  [undefined, [false]],
])('of the offers %s', (ids, expected) => {
  loc = { id_menu_carts: ids };
  expect(hasOnlyOneOffer()).toEqual(expected);
});

test('the road up', () => {
  const { getAllParentCategoriesOfCategory } = category;
  expect(getAllParentCategoriesOfCategory(5, true)).toEqual([5, 3, 1]);
  expect(getAllParentCategoriesOfCategory(77, true)).toEqual([]);
  expect(parent.getAllParent(77, 'cats', true)).toEqual([77]);
  expect(parent.getAllParent(8, 'cats')).toEqual([9]); // a parent that is not cached
  expect(parent.getAllParent(5, 'cats', false, 'parent_id')).toEqual([1, 0]);
});

test('the road down', () => {
  expect(category.getAllCategoriesInCategory(1, [0])).toEqual([0, '3', '5', '6']);
  expect(category.getArticlesOfCategory(3, [])).toEqual(['11']);
  expect(category.getAllArticlesOfCategory(1, [])).toEqual(['11', '12']);
  expect(category.getAllArticlesOfCategory(1, [], true)).toEqual(['11']);
  expect(category.getAllArticlesOfCategory(5, [])).toEqual([]);
});

test('a category that is its own ancestor ends every road', () => {
  localCache.cats[1].parent_id = 5;
  expect(category.getAllParentCategoriesOfCategory(5)).toEqual([3, 1, 5]);
  expect(category.getAllCategoriesInCategory(5, [])).toEqual(['1', '3', '6']);
});
