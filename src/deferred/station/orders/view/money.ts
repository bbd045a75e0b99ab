import { escapeHtml } from '../../../../pure/escape-html';

/** What is no number counts nothing: one such price would spoil the whole total. */
export const amountOrZero = (price: unknown): number => Number.parseFloat(String(price)) || 0;

/** As markup. The currency stands apart, so that columns which name it in their head can leave it out. */
export const money = (price: unknown, currency?: string): string =>
  withCurrency(format.price(amountOrZero(price)), currency);

export const withCurrency = (amount: string, currency = kesto_get_currency()): string =>
  `${escapeHtml(amount)}<span class="currency"> ${escapeHtml(currency)}</span>`;
