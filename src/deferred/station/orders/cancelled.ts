import { isSettled as hasEnded } from '../../../pure/rows/order';

type WithStatus = { order_status?: string | null };

/** Plug-ins have statuses of their own, and add those that cost nothing to the list. */
export const isCancelled = ({ order_status }: WithStatus): boolean =>
  vrel.basket.badStatuses.includes(String(order_status));

/** Nothing is left to do for it. */
export const isSettled = (row: WithStatus): boolean => hasEnded(row) || isCancelled(row);
