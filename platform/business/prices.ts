import type { Row } from './content';

/** What an article costs now. The special price holds while its promotion runs; 0 leaves that side open. */
export function priceOf(article: Row): string {
  const { menu_price, menu_special_price, article_promo_enable, article_promo_start, article_promo_end } = article;
  const now = Math.floor(Date.now() / 1000);
  const isRunning = now > Number(article_promo_start) && now < (Number(article_promo_end) || Number.POSITIVE_INFINITY);
  return Number(article_promo_enable) && isRunning ? menu_special_price : menu_price;
}
