import { hashCode } from '../../../pure/hash-code';
import { parseJson } from '../../../pure/json';
import { own } from '../../../pure/own';
import { basketEntries } from '../../../pure/rows/basket';
import type { BasketEntry, OfferBasket } from '../../../types/orders';
import { isRecent, type Note } from './note';
import { articlesText, type Order } from './request';

/**
 * Whether the guest has changed a dish, the tip, the table or the way to pay since the order of the note went out. What
 * they have added waits in the basket.
 */
export function isChanged({ offerId, articles, pressed, rules, isFromBasket }: Note, next?: Order): boolean {
  const sent: OfferBasket = pressed?.refused ?? parseJson(articles);
  const held: OfferBasket = own(basket, offerId) ?? {};
  // A tip that was taken back leaves an empty `meta`.
  const differs = (key: string): boolean => articlesText(own(held, key) ?? {}) !== articlesText(own(sent, key) ?? {});
  if (isFromBasket && [...Object.keys(sent), 'meta'].some(differs)) return true;
  const isSameMeal = basketEntries(parseJson(next?.articles)).some(([orderId]) => own(sent, orderId));
  return isSameMeal && rules !== hashCode(next?.rules);
}

/**
 * Who takes a dish out and soon puts the same one in again wants it once. The note returned holds the entry that is in
 * the basket now in place of the one that was sent.
 */
export function withPutBack(note: Note): Note {
  if (!note.isFromBasket || !isRecent(note)) return note;
  const sent: OfferBasket = parseJson(note.articles);
  const held: OfferBasket = own(basket, note.offerId) ?? {};
  const added = basketEntries(held).filter(([orderId]) => !own(sent, orderId));
  for (const [orderId, entry] of basketEntries(sent).filter(([id]) => !own(held, id))) {
    const index = added.findIndex(([, other]) => wishOf(other) === wishOf(entry));
    if (index < 0) continue;
    const [[newId, again]] = added.splice(index, 1);
    delete sent[orderId];
    sent[newId] = again;
  }
  return { ...note, articles: articlesText(sent) };
}

const wishOf = (entry: BasketEntry): string => articlesText({ ...entry, _cd: undefined });
