import type { BasketEntry, OfferBasket } from '../../types/orders';
import { asText } from '../as-text';

/** The chosen articles of an offer by order id, without the values that plug-ins keep beside them. */
export function basketEntries(basket?: OfferBasket | null): [orderId: string, entry: BasketEntry][] {
  return Object.entries(basket ?? {}).filter(([key]) => key !== 'meta');
}

/** The price that takes the place of the computed one. 0 is a price; what is no number doesn't count. */
export function forcedPriceOf({ force_price }: BasketEntry): number | undefined {
  return amountOf(force_price);
}

/** Plug-ins write amounts as numbers or as texts that begin with one. */
export function amountOf(value: unknown): number | undefined {
  const amount = Number.parseFloat(asText(value));
  return Number.isFinite(amount) ? amount : undefined;
}

/** Entries are equal when this text is: when they were made doesn't count. */
export function lineKeyOf(entry: BasketEntry): string {
  return JSON.stringify({ ...entry, _cd: undefined });
}

/** The order ids of the entries that have the key. */
export function equalTo(basket: OfferBasket | undefined, key: string): string[] {
  return linesOf(basket).get(key) ?? [];
}

/** The order ids of equal entries by their key, in the order in which the first of each was chosen. */
export function linesOf(basket?: OfferBasket): Map<string, string[]> {
  const lines = new Map<string, string[]>();
  for (const [orderId, entry] of basketEntries(basket)) {
    const key = lineKeyOf(entry);
    lines.set(key, [...(lines.get(key) ?? []), orderId]);
  }
  return lines;
}
