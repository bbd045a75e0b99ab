import { own } from '../../src/pure/own';
import { amountOf } from '../../src/pure/rows/basket';
import { articlePrice } from '../../src/pure/rows/price';
import type { ArticleRow } from '../../src/types/content';
import type { Row } from './content';

/** What a size adds to the price. */
const SIZES: Record<string, number> = { large: 3 };

/** What is charged for an article that is ordered now: the price that the guest was shown. */
export function chargeFor(article: ArticleRow, size: unknown = ''): number {
  const now = Math.floor(Date.now() / 1000);
  return articlePrice(article, now) + (own(SIZES, String(size)) ?? 0);
}

/** Rounds the prices of one order, one after the other, so that they add up to what the guest has read: 3 × 2.333 is 7.00. */
export function rounding(): (price: number) => string {
  let [exact, charged] = [0, 0];
  return (price) => {
    exact += price;
    const cents = Math.round(exact * 100) - charged;
    charged += cents;
    return (cents / 100).toFixed(2);
  };
}

/** What each row of an order says of its tip. Only the demo's own plug-ins read it. Anybody can write any amount. */
export function tipIn(meta: Row | null): { order_tip?: number } {
  const tip = Number(amountOf(meta?.tip)?.toFixed(2));
  return tip > 0 ? { order_tip: tip } : {};
}
