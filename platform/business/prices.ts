import { own } from '../../src/pure/own';
import { priceOf } from '../../src/pure/rows/price';
import type { ArticleRow } from '../../src/types/content';

/** What a size adds to the price. */
const SIZES: Record<string, number> = { large: 3 };

/** What is charged for an article that is ordered now: the price that the guest was shown. */
export function chargeFor(article: ArticleRow, size: unknown = ''): string {
  const now = Math.floor(Date.now() / 1000);
  return (priceOf(article, now) + (own(SIZES, String(size)) ?? 0)).toFixed(2);
}
