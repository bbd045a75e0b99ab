import { articles as content } from '../../../library/content/cache/articles';
import { storage } from '../../../library/core/storage';
import { parseJson } from '../../../pure/json';
import { own } from '../../../pure/own';
import { entriesOf } from '../../../pure/rows/basket';
import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';
import type { OfferBasket, OrderReply } from '../../../types/orders';

// What the device remembers of its orders, for the next start and for the app's other tabs.

/** An order that has gone out, and of which nobody knows yet whether it arrived. What the rules gave stays out. */
export interface Note {
  offerId: Id;
  /** The JSON text that was sent. */
  articles: string;
  /** The customer's order groups from before. */
  known: Id[];
  sentAt: number;
}

/** The order that was completed last, with the entries that it took out of the basket. */
interface Completed {
  group?: Id;
  orderIds?: string[];
}

/** After that the guest knows better than the app, and must not be kept from ordering. */
const LIFETIME = 5 * 60_000;

/** The members of a group app share the storage, and each knows only its own orders. */
const key = (name: 'note' | 'completed'): string => `order.${name}.${content.getActiveFqdn()}`;
const completed = (): Completed => parseJson(storage.get(key('completed')));

export function writeNote(offerId: Id, articles: string): Note {
  const inMemory = Object.values(globalThis.orders ?? {}).flatMap((groups) => Object.keys(groups ?? {}));
  // `orders` is empty after a reload, and stays so while the realtime service is down.
  const note = { offerId, articles, known: [...inMemory, completed().group ?? ''], sentAt: Date.now() };
  storage.set(key('note'), JSON.stringify(note));
  return note;
}

export function openNote(): Note | undefined {
  const note: Note = parseJson(storage.get(key('note')));
  if (Math.abs(Date.now() - note.sentAt) < LIFETIME) return note;
  dropNote();
  return undefined;
}

export function dropNote(): void {
  storage.delete(key('note'));
}

/**
 * Whether the customer's newest order is the one of the note. An order from another device may be unknown here, so it
 * must also hold what was sent.
 */
export function isNoted({ id_order_group: group, id_orders: rows }: OrderReply, { known, articles }: Note): boolean {
  if (!group || known.some((id) => sameId(id, group))) return false;
  const holds = (article: Id): boolean => !rows || Object.values(rows).some((row) => sameId(row.order_value, article));
  return entriesOf(parseJson(articles)).every(([, entry]) => holds(entry?.id_menu));
}

export function rememberCompleted(group: Id | undefined, takenOut: OfferBasket | undefined): void {
  const orderIds = entriesOf(takenOut).map(([orderId]) => orderId);
  storage.set(key('completed'), JSON.stringify({ group, orderIds } satisfies Completed));
}

/** Whether some of these entries have left the basket with an order: another tab's, while the guest chose how to pay. */
export function isOrderedAlready(offerId: Id, chosen: OfferBasket): boolean {
  return !!completed().orderIds?.some((orderId) => own(chosen, orderId) && !own(own(basket, offerId), orderId));
}
