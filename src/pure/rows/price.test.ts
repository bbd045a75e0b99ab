import { expect, test } from 'vitest';
import type { PriceColumns } from '../../types/content';
import { articlePrice, hasPromotionEnded } from './price';

const SOUP: PriceColumns = {
  menu_price: '9.50',
  menu_special_price: '7',
  article_promo_enable: 1,
  article_promo_start: '100',
  article_promo_end: 200,
};

test.each<[change: Partial<PriceColumns>, now: number, price: number]>([
  [{}, 100, 9.5],
  [{}, 101, 7],
  [{}, 200, 9.5],
  [{ article_promo_start: '', article_promo_end: '0' }, 900, 7],
  [{ article_promo_enable: '' }, 150, 7],
  [{ article_promo_enable: 1_790_000_000 }, 150, 7],
  [{ article_promo_enable: '0' }, 150, 9.5],
  [{ article_promo_enable: null }, 150, 9.5],
  [{ menu_special_price: '' }, 150, 9.5],
  [{ menu_special_price: 0 }, 150, 0],
  [{ menu_price: '' }, 900, 0],
])('with %j at %i a guest pays %d', (change, now, price) => {
  expect(articlePrice({ ...SOUP, ...change }, now)).toBe(price);
});

test('a promotion ends once, and only one that was on', () => {
  const looks = [190, 195, 200, 205];
  const ends = (article: PriceColumns) => looks.filter((now) => hasPromotionEnded(article, now - 5, now));
  expect(ends({ ...SOUP, article_promo_enable: '' })).toEqual([200]);
  expect(ends({ ...SOUP, article_promo_enable: 0 })).toEqual([]);
});
