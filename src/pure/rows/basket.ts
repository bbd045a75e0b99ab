import type { BasketEntry, OfferBasket } from '../../types/orders';

/** The chosen articles of an offer by order id, without the values that plug-ins keep beside them. */
export function entriesOf(basket?: OfferBasket | null): [orderId: string, entry: BasketEntry][] {
  return Object.entries(basket ?? {}).filter(([key]) => key !== 'meta');
}

/** The price that takes the place of the computed one. 0 is a price; what is no number doesn't count. */
export function forcedPriceOf({ force_price }: BasketEntry): number | undefined {
  return amountOf(force_price);
}

/** Plug-ins write amounts as numbers or as texts that begin with one. */
export function amountOf(value: unknown): number | undefined {
  const amount = Number.parseFloat(String(value));
  return Number.isFinite(amount) ? amount : undefined;
}
