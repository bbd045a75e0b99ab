import type { OrderStatus } from '../../../../pure/rows/order-status';
import type { Id } from '../../../../types/content';
import type { OrderRow } from '../../../../types/orders';
import { addComment } from './add-comment';
import { isOvertaken, withNewestRow } from './newest-rows';
import { tell } from './send';
import { changeStatus } from './status';

interface How {
  /** The row's key in a reply, where that is at hand. */
  id?: Id;
  oldStatus?: string | null;
  comment?: string;
  /** The guest is told, with the comment. */
  informs?: boolean;
}

/** Sets the status of one row, with the loader on. The row in memory changes only when the server has agreed. */
export function changeOrder(order: OrderRow, status: OrderStatus, how: How, done: () => void): void {
  const { id = order.id_order, oldStatus, comment = '', informs } = how;
  const end = (agreed: OrderStatus | null): void => {
    loader.stop();
    order.order_status = agreed;
    done();
  };
  const go = (newest = order): void => {
    if (isOvertaken(newest, order, status)) {
      end(newest.order_status);
      tell('station_status_lost', label('409_error_text'), order.order_number);
      return;
    }
    if (comment) addComment(order, newest, comment);
    const informed = informs ? order.id_order_group : undefined;
    changeStatus({ ids: id, status, oldStatus, informed, text: comment, seen: [newest], answered: () => end(status) });
  };
  loader.start();
  // Comments are sent as a whole list: an older one lacks what a colleague has written, so a slow line is waited for.
  withNewestRow(order, go, comment ? () => go() : undefined);
}
