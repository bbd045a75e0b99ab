import { expect, test, vi } from 'vitest';
import { runningApp } from '../../../journeys/support/unit/running-app';
import './order_options.js';

declare let localCache: Record<string, any>;

test('the sizes follow a price that changes while the guest chooses, and keep that of a dish that is deleted', () => {
  vi.useFakeTimers({ now: 100_000 });
  runningApp();
  qk_currency = 'CHF';
  const promotion = { menu_special_price: '7', article_promo_enable: 1, article_promo_end: 102 };
  localCache.articles = { 501: { article_type: 'default', menu_price: '9.50', ...promotion } };
  vrel.basket.prepare(501, null, true);
  const prices = () =>
    $('.order-options-sizes span')
      .get()
      .map((price) => price.textContent);
  const seen = [prices()];
  vi.advanceTimersByTime(2000);
  seen.push(prices());
  localCache.articles[501].deleted = 1;
  vi.advanceTimersByTime(2000);
  seen.push(prices());
  const usual = ['9.50 CHF', '12.50 CHF'];
  expect(seen).toEqual([['7.00 CHF', '10.00 CHF'], usual, usual]);
  vi.useRealTimers();
});
