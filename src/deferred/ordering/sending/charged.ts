import { calculate } from '../../../library/ordering/basket/totals';
import { parseJson } from '../../../pure/json';
import { amountOf } from '../../../pure/rows/basket';
import { isLine } from '../../../pure/rows/order';
import type { OrderRow } from '../../../types/orders';

/** What a guest reads of the price of these articles, without what plug-ins add to the whole basket. */
export const chargedPrice = (articles: string): string =>
  calculate.getBasketTotal('', false, false, parseJson(articles), true);

/** What the order costs in all, if the platform charges another price than the one that the guest has read. */
export function changedTotal(read: string | undefined, rows: OrderRow[], articles: string): string | undefined {
  const charged = rows.filter(isLine).reduce((sum, row) => sum + (amountOf(row.save_menu_price) ?? Number.NaN), 0);
  if (read === undefined || Number.isNaN(charged) || format.price(charged) === read) return undefined;
  return format.price(charged + Number(calculate.getMetaTotal('', false, false, parseJson(articles))));
}
