import { calculate } from '../../../library/ordering/basket/totals';
import { parseJson } from '../../../pure/json';
import { amountOf, basketEntries } from '../../../pure/rows/basket';
import { isLine } from '../../../pure/rows/order';
import type { BasketEntry, OfferBasket, OrderRow } from '../../../types/orders';

/** What a guest reads of the price of these articles, without what plug-ins add to the whole basket. */
export const chargedPrice = (articles: string): string =>
  calculate.getBasketTotal('', false, false, parseJson(articles), true);

/** What the order costs in all, if the platform charges more than the guest has read. */
export function changedTotal(read: string | undefined, rows: OrderRow[], articles: string): string | undefined {
  const chosen: OfferBasket = parseJson(articles);
  const entries = basketEntries(chosen);
  const lines = rows.filter(isLine);
  const charged = lines.reduce((sum, row) => sum + (amountOf(row.save_menu_price) ?? Number.NaN), 0);
  // Some servers add rows of their own, as for a fee or a voucher. Nobody can tell a new price from those.
  const hasMore = entries.length > 0 && lines.length > entries.length;
  if (read === undefined || Number.isNaN(charged) || hasMore) return undefined;
  // The rows of others hold the price of the dish alone, and what plug-ins charge for its options stands elsewhere.
  const options = entries.reduce((sum, [, entry]) => sum + optionsOf(entry), 0);
  const [change] = [charged, charged + options].map((sum) => sum - Number(read)).sort(byAmount);
  if (!isMore(change, lines.length)) return undefined;
  return format.price(Number(read) + change + Number(calculate.getMetaTotal('', false, false, chosen)));
}

const optionsOf = (entry: BasketEntry): number => calculate.getBasketEntryTotal('', '', false, entry, true);

const byAmount = (a: number, b: number): number => Math.abs(a) - Math.abs(b);

/** The guest reads a rounded sum, and servers may round each line: by half a cent each. */
const isMore = (change: number, lines: number): boolean => Math.round(change * 100) > (lines + 1) / 2;
