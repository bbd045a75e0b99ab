/** A message to a customer about an order. Nothing is sent: it waits to be looked at. */
export interface Notice {
  /** In milliseconds. */
  time: number;
  id_order_group?: number;
  /** Uid of the customer. */
  customer?: string;
  /** The order's new status, if it is about that. */
  status?: string;
  title?: unknown;
  text: unknown;
  /** Travels with the push message. */
  data?: object;
}
