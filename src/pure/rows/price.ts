import type { PriceColumns } from '../../types/content';
import { isUnset } from '../nothing';

/** What the price depends on, in the order in which the menu's price rule takes it. */
export const PRICE_COLUMNS = [
  'menu_price',
  'menu_special_price',
  'article_promo_enable',
  'article_promo_start',
  'article_promo_end',
] as const;

// `now` is always in Unix seconds.

/** What a guest pays for one of the article. */
export function articlePrice(article: PriceColumns, now: number): number {
  return isPromoted(article, now) ? specialPriceOf(article) : usualPriceOf(article);
}

export function usualPriceOf({ menu_price }: PriceColumns): number {
  return Number.parseFloat(String(menu_price)) || 0;
}

/** Whether the special price holds. The seconds of its start and its end lie outside. */
export function isPromoted(article: PriceColumns, now: number): boolean {
  return hasPromotion(article) && now > startOf(article) && now < endOf(article);
}

/** Whether the special price has ceased to hold since an earlier moment. */
export function hasPromotionEnded(article: PriceColumns, since: number, now: number): boolean {
  return hasPromotion(article) && since < endOf(article) && endOf(article) <= now;
}

/** When another price may hold next. */
export function nextPriceChange(article: PriceColumns, now: number): number {
  return Math.min(...[startOf(article) + 1, endOf(article)].filter((moment) => moment > now));
}

/**
 * The switch is on unless it says no: an empty text is on, and so is the time that the app writes into it while the
 * promotion runs. A promotion without a price of its own must not give the article away.
 */
function hasPromotion(article: PriceColumns): boolean {
  const { article_promo_enable: value } = article;
  const isSwitchedOn = value === '' || (!isUnset(value) && Number(value) !== 0);
  return isSwitchedOn && !Number.isNaN(specialPriceOf(article));
}

const specialPriceOf = (article: PriceColumns): number => Number.parseFloat(String(article.menu_special_price));
const startOf = (article: PriceColumns): number => Number(article.article_promo_start) || 0;
const endOf = (article: PriceColumns): number => Number(article.article_promo_end) || Number.POSITIVE_INFINITY;
