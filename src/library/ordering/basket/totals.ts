import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { amountOf, basketEntries, forcedPriceOf } from '../../../pure/rows/basket';
import { articlePrice, PRICE_COLUMNS } from '../../../pure/rows/price';
import { guarded } from '../../../pure/run-all';
import type { ArticleRow, Id } from '../../../types/content';
import type { BasketEntry, OfferBasket } from '../../../types/orders';
import { play } from '../../content/play';
import { articleOf } from './entries';

/** Names an entry: the given one, else on request the one under construction, else the one of that order id. */
type Entry = [offerId?: Id | Unset, orderId?: string | Unset, isBasketObject?: unknown, given?: BasketEntry | Unset];
/** Names the entries of an offer in the same way. */
type Offer = [offerId?: Id | Unset, isBasketObject?: unknown, noSurcharge?: unknown, given?: OfferBasket | Unset];

/** What the basket costs. Entries have exact numbers; sums are rounded once, at the end, and come as text. */
export const calculate = {
  /** The price of the entry's article, or 0 for one that has left the content. */
  getItemTotal(...named: Entry): number {
    const article = articleOf(entryOf(...named)?.id_menu);
    return article ? menuPriceOf(article) : 0;
  },

  /** With what plug-ins add for its options. */
  getBasketEntryTotal(...[offerId, orderId, isBasketObject, given, optionsOnly]: [...Entry, unknown?]): number {
    const entry = entryOf(offerId, orderId, isBasketObject, given);
    if (!entry) return 0;
    let total = isOn(optionsOnly) ? 0 : calculate.getItemTotal(offerId, orderId, isBasketObject, given);
    for (const calculator of Object.values(window.$KESTO_EXTEND_ITEM_PRICE_CALCULATOR ?? {}))
      vrel.try(
        () => (total += amountOf(calculator(entry)) ?? 0),
        (error) => console.warn('err in $KESTO_EXTEND_ITEM_PRICE_CALCULATOR', error),
      );
    return forcedPriceOf(entry) ?? total;
  },

  getBasketTotal(
    ...[offerId, isBasketObject, , given, noMeta, apart]: [...Offer, unknown?, (string[] | Unset)?]
  ): string {
    const held = offerOf(offerId, isBasketObject, given);
    let total = !given && isOn(isBasketObject) ? totalForAllPersons(offerId) : 0;
    for (const [orderId, entry] of basketEntries(held))
      total += calculate.getBasketEntryTotal(offerId, orderId, false, entry);
    return format.price(isOn(noMeta) ? total : withMeta(total, held, apart));
  },

  getMetaTotal(...[offerId, isBasketObject, , given, apart]: [...Offer, (string[] | Unset)?]): string {
    return format.price(withMeta(0, offerOf(offerId, isBasketObject, given), apart));
  },
};

/** A plug-in may bring a price rule of its own. One that fails leaves the usual price. */
function menuPriceOf(article: ArticleRow): number {
  const rule: (...values: any[]) => unknown = play.methods.articles._all.getPricingOutput;
  const price = guarded(() => rule.call(article, ...PRICE_COLUMNS.map((column) => article[column]), false, true));
  return amountOf(price) ?? articlePrice(article, time.timestamp.UTC());
}

function entryOf(...[offerId, orderId, isBasketObject, given]: Entry): BasketEntry | undefined {
  if (given) return given;
  return isOn(isBasketObject) ? (basket_object as BasketEntry) : own(offerOf(offerId), orderId || '');
}

function offerOf(offerId?: Id | Unset, isBasketObject?: unknown, given?: OfferBasket | Unset): OfferBasket | undefined {
  if (given) return given;
  return isOn(isBasketObject) ? undefined : own(basket, String(offerId));
}

function totalForAllPersons(offerId?: Id | Unset): number {
  const persons = Math.ceil(amountOf(basket_object.order_persons) ?? 0);
  return persons > 0 ? persons * calculate.getBasketEntryTotal(offerId, '', true) : 0;
}

/** A value is priced by the calculator of its key, unless that is one of those set `apart`. */
function withMeta(sum: number, held?: OfferBasket, apart?: string[] | Unset): number {
  let total = sum;
  for (const [key, value] of Object.entries(held?.meta ?? {})) {
    const calculator = own(window.$KESTO_EXTEND_BASKET_META_PRICE_CALCULATOR, key);
    const isApart = Array.isArray(apart) && apart.includes(key);
    if (calculator && !isApart) vrel.try(() => (total += amountOf(calculator(value)) ?? 0));
  }
  return total;
}
