import type { BasketEntry, OfferBasket } from '../../types/orders';

/** The chosen articles of an offer by order id, without the values that plug-ins keep beside them. */
export function entriesOf(basket: OfferBasket = {}): [orderId: string, entry: BasketEntry][] {
  return Object.entries(basket).filter(([key]) => key !== 'meta');
}

/** The price that takes the place of the computed one. 0 is a price; what is no number doesn't count. */
export function forcedPriceOf({ force_price }: BasketEntry): number | undefined {
  const price = Number.parseFloat(String(force_price));
  return Number.isNaN(price) ? undefined : price;
}
