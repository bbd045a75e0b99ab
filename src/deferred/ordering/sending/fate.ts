import { auth } from '../../../library/identity/auth';
import { ask } from '../../../library/server/ask';
import { deviceMarker, isDeviceMarker } from '../../../pure/device-marker';
import { parseJson } from '../../../pure/json';
import { basketEntries } from '../../../pure/rows/basket';
import { isTemporaryAddress } from '../../../pure/rows/customer';
import { isLine, userInfoOf } from '../../../pure/rows/order';
import { sameId } from '../../../pure/same-id';
import type { OrderReply, OrderRow } from '../../../types/orders';
import { putOrders } from '../../accounts/live-data';
import { canAskFor, isRecent, type Note } from './note';
import { whileWaiting } from './waiting';

/** What the platform says of an order that has got no answer. Without either member it lacks that order. */
export interface Fate {
  arrived?: OrderReply;
  /** Nobody can say it. */
  isUnknown?: 'silence' | 'refusal';
}

const LOOK_AGAIN = 3;

/** Asks whether the order of the note has arrived. */
export async function lookFor(note: Note): Promise<Fate> {
  if (!canAskFor(note)) return { isUnknown: 'refusal' };
  try {
    const newest: OrderReply = (await askAsCustomer('Order/FetchLast/Fetch'))?.success || {};
    const { letGo = [] } = note;
    const isOurs = (order: OrderReply): boolean => isNoted(order, note) && !letGo.some((sent) => isJust(order, sent));
    if (isOurs(newest)) return { arrived: newest };
    if (!isNew(newest, note)) return {};
    // It is another device's, or one that the guest has let go, and may hide ours.
    const rows: OrderRow[] = Object.values((await askAsCustomer('AppUser/Orders/Get', { cacheId: '' }))?.orders ?? []);
    // Known from now on, none is taken for a later order.
    putOrders([...Object.values(newest.id_orders ?? []), ...rows]);
    const fitting = ordersIn(rows).filter((order) => isLast(order, note) && isNoted(order, note));
    const arrived = fitting.find(isOurs) ?? fitting[letGo.length];
    // Nobody can tell them apart. For a while that does no harm: the platform knows a repeat.
    if (!arrived && fitting.length && !isRecent(note)) return { isUnknown: 'refusal' };
    return { arrived };
  } catch (request: any) {
    return { isUnknown: request?.status === 0 ? 'silence' : 'refusal' };
  }
}

/** Like `lookFor`, while the guest waits. */
export function searchFor(note: Note): Promise<Fate> {
  return whileWaiting(label('searching_best_connection'), 'kesto-icon kesto-icon-globe', () => lookFor(note));
}

const askAsCustomer = (target: string, fields?: object): Promise<any> =>
  new Promise((answered, failed) => ask({ target, fields, auth: 'firebase', retries: LOOK_AGAIN, answered, failed }));

function ordersIn(rows: OrderRow[]): OrderReply[] {
  const orders = new Map<string, OrderRow[]>();
  for (const row of rows) {
    const group = String(row.id_order_group);
    orders.set(group, [...(orders.get(group) ?? []), row]);
  }
  return Array.from(orders, ([id_order_group, id_orders]) => ({ id_order_group, id_orders }));
}

const isNew = ({ id_order_group: group }: OrderReply, { known }: Note): boolean =>
  !!group && !known.some((id) => sameId(id, group));

/** Not all of the customer's orders are known on each device, but those from before have lower numbers. */
const isLast = ({ id_order_group: group }: OrderReply, { known }: Note): boolean =>
  known.every((id) => Number(id) < Number(group));

/**
 * Whether this order is the one of the note. An order from another device may be unknown here, so it must also hold what
 * was sent. Of an account that was signed in to since, none is known: its own bear its address.
 */
function isNoted(order: OrderReply, note: Note): boolean {
  if (!isNew(order, note)) return false;
  if (!order.id_orders) return true;
  const rows = Object.values(order.id_orders);
  const { email, DEVICE_ORIGIN } = userInfoOf(rows[0] ?? {});
  // A device that can't keep its marker has another one by now.
  if (isDeviceMarker(DEVICE_ORIGIN) && ![note.device, deviceMarker()].includes(DEVICE_ORIGIN)) return false;
  if (note.sender !== auth.user?.uid && email && !isTemporaryAddress(email)) return false;
  return !!restOf(rows, note.articles);
}

/** Whether the order holds these articles and no others. */
const isJust = ({ id_orders }: OrderReply, articles: string): boolean =>
  restOf(Object.values(id_orders ?? {}).filter(isLine), articles)?.length === 0;

/** What the rows hold besides these articles, if they hold them all. */
function restOf(rows: OrderRow[], articles: string): string[] | undefined {
  const rest = rows.map((row) => String(row.order_value));
  const hasAll = basketEntries(parseJson(articles)).every(([, entry]) => {
    const place = rest.indexOf(String(entry?.id_menu));
    return place >= 0 && rest.splice(place, 1);
  });
  return hasAll ? rest : undefined;
}
