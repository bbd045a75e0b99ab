import { own } from '../../src/pure/own';
import type { Row } from './content';

/** What a size adds to the price. */
const SIZES: Record<string, number> = { large: 3 };

/** What an article costs now. The special price holds while its promotion runs; 0 leaves that side open. */
export function priceOf(article: Row, size: unknown = ''): string {
  const { menu_price, menu_special_price, article_promo_enable, article_promo_start, article_promo_end } = article;
  const now = Math.floor(Date.now() / 1000);
  const isRunning = now > Number(article_promo_start) && now < (Number(article_promo_end) || Number.POSITIVE_INFINITY);
  const price = Number(article_promo_enable) && isRunning ? menu_special_price : menu_price;
  const more = own(SIZES, String(size));
  return more ? (Number(price) + more).toFixed(2) : price;
}
