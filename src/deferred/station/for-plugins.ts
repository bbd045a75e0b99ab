// Plug-ins pass arguments by position. Our own code calls what lies behind.
import type { Unset } from '../../pure/nothing';
import type { OrderStatus } from '../../pure/rows/order-status';
import type { Answered } from '../../types/request';
import { changeStatus, type StatusChange, type StatusOptions } from './orders/answers/status';
import { type OrderView, showOrder } from './orders/view';
import type { Rows, ViewOptions } from './orders/view/drawing';

/** Draws one order for the staff. */
export function displayOrder(
  orders: Rows,
  container: JQuery | HTMLElement,
  withClickableStatuses?: unknown,
  onHelpClick?: OrderView['onHelpClick'],
  onClose?: OrderView['onClose'],
  lineButtons?: OrderView['lineButtons'],
  options?: ViewOptions | Unset,
): void {
  const view = { withClickableStatuses, onHelpClick, onClose, lineButtons };
  showOrder(orders, $(container as HTMLElement), { ...(options || {}), ...view });
}

/** Sets the status of rows. */
export function setStatus(
  ids: StatusChange['ids'],
  status: string | null,
  informed?: StatusChange['informed'],
  text?: StatusChange['text'],
  informIfAllFinished?: unknown,
  completed?: StatusChange['completed'],
  answered?: StatusChange['answered'],
  options?: StatusOptions | Unset,
): void {
  // What staff saw when they pressed a plug-in's button.
  const drawn: Rows = $('.kesto-station-order').last().data('rows') ?? {};
  const seen = [ids].flat().some((id) => id in drawn) ? Object.values(drawn) : undefined;
  const noted: Answered = (reply) => {
    for (const id of [ids].flat()) if (drawn[id]) drawn[id].order_status = status as OrderStatus; // for the next press
    if (answered) answered(reply);
  };
  const change = { ids, status, informed, text, informIfAllFinished, completed, answered: noted };
  changeStatus({ seen, ...(options || {}), ...change });
}
