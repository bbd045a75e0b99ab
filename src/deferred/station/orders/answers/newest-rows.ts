import { ask } from '../../../../library/server/ask';
import { sameId } from '../../../../pure/same-id';
import type { OrderRow } from '../../../../types/orders';
import type { Failed } from '../../../../types/request';
import { isSettled } from '../cancelled';

/** Staff wait for it before each answer. */
const LIMIT = 2000;

/**
 * Fetches the rows of an order before somebody answers it: a colleague may have been quicker, and the signal that tells
 * of it may be down. There are none if the servers don't say in time, unless `failed`
 * deals with that.
 */
export function withNewestRows(
  { id_order_group }: Pick<OrderRow, 'id_order_group'>,
  go: (rows: OrderRow[]) => void,
  failed?: Failed,
): void {
  ask({
    target: 'Station/Orders/Get',
    fields: { stornos: 1, sales_id: id_order_group },
    timeout: failed ? true : LIMIT,
    failed: failed || (() => go([])),
    answered: (reply) => go(Object.values(reply?.result?.orders ?? {})),
  });
}

/** The same for a single row. */
export const withNewestRow = (order: OrderRow, go: (newest?: OrderRow) => void, failed?: Failed): void =>
  withNewestRows(order, (rows) => go(rows.find((row) => sameId(row.id_order, order.id_order))), failed);

/** Whether a colleague has settled a row in another way since it was seen. Nobody undoes that unknowingly. */
export const isOvertaken = ({ order_status }: OrderRow, seen: OrderRow | undefined, status: string | null): boolean =>
  isSettled({ order_status }) && ![seen?.order_status, status].includes(order_status);
