import type { Id } from '../../../../types/content';
import type { OrderRow } from '../../../../types/orders';
import { statusChanges } from './status';

interface How {
  /** The row's key in a reply, where that is at hand. */
  id?: Id;
  oldStatus?: string | null;
  /** The guest is told, with these words. */
  notice?: string;
}

/** Sets the status of one row, with the loader on. The row in memory changes only when the server has agreed. */
export function changeRow(order: OrderRow, status: string, { id, oldStatus, notice }: How, done: () => void): void {
  const informed = notice === undefined ? '' : order.id_order_group;
  const changed = (): void => {
    loader.stop();
    order.order_status = status;
    done();
  };
  loader.start();
  statusChanges.setStatus([id ?? order.id_order], status, informed, notice, false, '', changed, { oldStatus });
}
