import { articles as content } from '../../../library/content/cache/articles';
import { storage, store } from '../../../library/core/storage';
import { auth } from '../../../library/identity/auth';
import { takeOverStored } from '../../../library/ordering/basket/store';
import { parseJson } from '../../../pure/json';
import { own } from '../../../pure/own';
import { tabStore } from '../../../pure/plain-store';
import { entriesOf } from '../../../pure/rows/basket';
import type { Id } from '../../../types/content';
import type { OfferBasket } from '../../../types/orders';
import { isMigrationDue } from '../../accounts/sign-in/migration';

// What the device remembers of its orders, for the next start and for the app's other tabs.

/** An order that has gone out, and of which nobody knows yet whether it arrived. What the rules gave stays out. */
export interface Note {
  offerId: Id;
  /** The JSON text that was sent. */
  articles: string;
  /** The customer's order groups from before. */
  known: Id[];
  sentAt: number;
  /** By this the platform tells a repeat from a later order of the same things. */
  mark: string;
  /** The customer's uid. */
  sender?: string;
  hasAccount: boolean;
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

/** The order that the platform named in place of a noted one. It is older than all that is sent from now on. */
let other: Id | undefined;

export function rememberOther(group: Id | undefined): void {
  other = group;
}

/** The same entries once more keep their mark: the first try may be on its way to the kitchen even now. */
export function writeNote(offerId: Id, articles: string): Note {
  const earlier = openNote();
  const inMemory = Object.values(globalThis.orders ?? {}).flatMap((groups) => Object.keys(groups ?? {}));
  const note: Note = {
    offerId,
    articles,
    // `orders` is empty after a reload, and stays so while the realtime service is down.
    known: [...inMemory, completed().group ?? '', other ?? ''],
    sentAt: Date.now(),
    mark: earlier?.articles === articles ? earlier.mark : random.string(20),
    sender: auth.user?.uid,
    hasAccount: auth.isRealUser(),
  };
  dropNote();
  try {
    store(key('note'), JSON.stringify(note));
  } catch {
    // The tab has room of its own, which outlasts a reload.
    tabStore.set(key('note'), JSON.stringify(note));
  }
  return note;
}

export function openNote(): Note | undefined {
  const note: Note = parseJson(storage.get(key('note')) || tabStore.get(key('note')));
  if (Math.abs(Date.now() - note.sentAt) < LIFETIME) return note;
  dropNote();
  return undefined;
}

export function dropNote(): void {
  storage.delete(key('note'));
  tabStore.delete(key('note'));
}

/** The platform tells a customer only of their own orders. Those of a temporary user move to the account at a sign-in. */
export function canAskFor({ sender, hasAccount }: Note): boolean {
  return !sender || sender === auth.user?.uid || (!hasAccount && auth.isRealUser() && !isMigrationDue());
}

export function rememberCompleted(group: Id | undefined, takenOut: OfferBasket | undefined): void {
  const orderIds = entriesOf(takenOut).map(([orderId]) => orderId);
  storage.set(key('completed'), JSON.stringify({ group, orderIds } satisfies Completed));
}

/** Whether some of these entries have left the basket with an order: another tab's, while the guest chose how to pay. */
export function isOrderedAlready(offerId: Id, chosen: OfferBasket): boolean {
  const ordered = (completed().orderIds ?? []).filter((orderId) => own(chosen, orderId));
  // The turn to order may reach this tab before the event that tells of the other one's basket.
  if (ordered.length) takeOverStored();
  return ordered.some((orderId) => !own(own(basket, offerId), orderId));
}
