import { expect, test, vi } from 'vitest';
import { getArticle } from '../../../src/library/customer/content/elements/article';
import './articles.js';

declare let localCache: Record<string, any>;

test('a dish goes into the basket, and a request goes out without it, once its guest has read the price', () => {
  localCache.articles = {
    1: { id_menu: 1, id_menu_cart: 8, article_type: 'default' },
    2: { id_menu: 2, id_menu_cart: 8, article_type: 'request' },
  };
  const start = vi.fn();
  Object.assign(vrel.basket, { order: { start } });
  const articlesIn = (held: object) => Object.values(held).map(({ id_menu }) => id_menu);

  kesto_call_function('articles', 'orderArticle', { articleId: 1 });
  getArticle(2, $(document.body));
  $('[data-designer="button"]')[0].click();
  const [[own, ...rest]] = start.mock.calls;
  expect([articlesIn(basket[8]), articlesIn(own[8]), rest]).toEqual([[1], [2], [true, 8]]);

  localCache.articles[2].menu_price = '95.00';
  $('[data-designer="button"]')[0].click();
  expect([start.mock.calls.length, $('.popup-classic').text()]).toEqual([1, expect.stringContaining('95.00')]);
  $('.popup-classic .success').trigger('click');
  expect(start).toHaveBeenCalledTimes(2);
});
