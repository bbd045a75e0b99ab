import { hashCode } from '../../../pure/hash-code';
import { parseJson } from '../../../pure/json';
import { own } from '../../../pure/own';
import { basketEntries } from '../../../pure/rows/basket';
import type { OfferBasket } from '../../../types/orders';
import type { Note } from './note';
import { articlesText, type Order } from './request';

/**
 * Whether the guest has changed a dish, the tip, the table or the way to pay since the order of the note went out. What
 * they have added waits in the basket.
 */
export function isChanged({ offerId, articles, pressed, rules, isFromBasket }: Note, next?: Order): boolean {
  const sent: OfferBasket = pressed?.refused ?? parseJson(articles);
  const held: OfferBasket = own(basket, offerId) ?? {};
  const differs = (key: string): boolean => articlesText(own(held, key)) !== articlesText(own(sent, key));
  if (isFromBasket && [...Object.keys(sent), 'meta'].some(differs)) return true;
  const isSameMeal = basketEntries(parseJson(next?.articles)).some(([orderId]) => own(sent, orderId));
  return isSameMeal && rules !== hashCode(next?.rules);
}
