import { articles as content } from '../../../library/content/cache/articles';
import { forage } from '../../../library/core/forage';
import { storage, store } from '../../../library/core/storage';
import { auth } from '../../../library/identity/auth';
import { COMPLETED, takeOverStored } from '../../../library/ordering/basket/store';
import { deviceMarker } from '../../../pure/device-marker';
import { hashCode } from '../../../pure/hash-code';
import { parseJson } from '../../../pure/json';
import { own } from '../../../pure/own';
import { plainStore, tabStore } from '../../../pure/plain-store';
import { basketEntries } from '../../../pure/rows/basket';
import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';
import type { OfferBasket } from '../../../types/orders';
import { groupsHere } from '../../accounts/live-data';
import { isMigrationDue } from '../../accounts/sign-in/migration';
import type { Order, Pressed } from './request';

// What the device remembers of its orders, for the next start and for the app's other tabs.

/** An order that has gone out, and of which nobody knows yet whether it arrived. */
export interface Note {
  /** Where it went: the members of a group app share the storage, and each knows only its own orders. */
  host: string;
  offerId: Id;
  /** The JSON text that was sent. */
  articles: string;
  pressed?: Pressed;
  /** Stands for what the rules gave, which is for nobody to read on the device. */
  rules: string;
  /** A request, and what a plug-in orders by itself, were never in the guest's basket. */
  isFromBasket: boolean;
  /** The customer's order groups from before. */
  known: Id[];
  sentAt: number;
  /** By this the platform tells a repeat from a later order of the same things. */
  mark: string;
  /** The push id that went along. It may come between two tries, and would make a repeat look new. */
  PLAYER_ID: string;
  /** The customer's uid. */
  sender?: string;
  hasAccount: boolean;
  /** By this the servers call the device. */
  device: string;
  /** The guest has decided to order again, whether it arrives or not. */
  isLetGo?: boolean;
  /** The articles of those that were let go before this one: they may arrive in its place. */
  letGo?: string[];
}

/** The order that was completed last, with the entries that it took out of the basket. */
interface Completed {
  group?: Id;
  orderIds?: string[];
  /** In milliseconds: a quick order arrives in the second in which a plug-in has saved its basket. */
  at?: number;
}

/** So long the platform may be at work, and knows a repeat. After that nobody is kept from ordering. */
const PATIENCE = 5 * 60_000;
/** An order of the day before is nobody's concern. */
const LIFETIME = 12 * 60 * 60_000;

const noteAt = (host: string): string => `order.note.${host}`;
const completedAt = (host: string): string => COMPLETED + host;
const completed = (): Completed => parseJson(storage.get(completedAt(content.getActiveFqdn())));

export function writeNote(outgoing: Order): Note {
  const earlier = openNote();
  // The first try may be on its way to the kitchen even now.
  const repeated = earlier && isRepeat(earlier, outgoing) ? earlier : undefined;
  const letGo = earlier?.isLetGo ? [...(earlier.letGo ?? []), earlier.articles] : undefined;
  const { offerId, articles, pressed, rules } = outgoing;
  const note: Note = {
    host: content.getActiveFqdn(),
    offerId,
    articles,
    pressed,
    rules: hashCode(rules),
    isFromBasket: isInBasket(offerId, pressed.refused ?? parseJson(articles)),
    // None is there after a reload, nor while the realtime service is down.
    known: repeated?.known ?? [...groupsHere(), completed().group ?? ''],
    sentAt: Date.now(),
    mark: repeated?.mark ?? random.string(20),
    PLAYER_ID: repeated?.PLAYER_ID ?? (my_player_id || ''),
    sender: auth.user?.uid,
    hasAccount: auth.isRealUser(),
    device: deviceMarker(),
    letGo: repeated ? repeated.letGo : letGo,
  };
  keepNote(note);
  return note;
}

/** The platform takes only the same order of the same customer for a repeat. */
export const isRepeat = (note: Note, next: Order): boolean =>
  note.articles === next.articles && note.rules === hashCode(next.rules) && note.sender === auth.user?.uid;

export function keepNote(note: Note): void {
  dropNote(note);
  const [place, text] = [noteAt(note.host), JSON.stringify(note)];
  try {
    store(place, text);
  } catch {
    // The tab has room of its own, which outlasts a reload; that of the database outlasts a restart.
    tabStore.set(place, text);
    forage.set(place, text);
  }
}

/** Brings back a note that only the database has kept. */
export function recallNote(done: () => void): void {
  const host = content.getActiveFqdn();
  if (openNote()) done();
  else
    forage.get(noteAt(host), (text) => {
      if (text && !openNote()) keepNote({ ...parseJson(text), host });
      done();
    });
}

/** The note of the app that is shown. */
export function openNote(): Note | undefined {
  const host = content.getActiveFqdn();
  const text = storage.get(noteAt(host)) || tabStore.get(noteAt(host));
  if (!text) return undefined;
  const note: Note = { ...parseJson(text), host };
  if (ageOf(note) < LIFETIME) return note;
  dropNote(note);
  return undefined;
}

/** Whether the platform may still be at work on it. */
export const isRecent = (note: Note): boolean => ageOf(note) < PATIENCE;

/** The clock of a device may be put back. */
const ageOf = ({ sentAt }: Note): number => Math.abs(Date.now() - sentAt);

export function dropNote({ host }: Note): void {
  const place = noteAt(host);
  storage.delete(place);
  tabStore.delete(place);
  forage.delete(place);
}

/**
 * The platform tells a customer only of their own orders, and only of those at the app that is shown. Those of a temporary
 * user move to the account at a sign-in.
 */
export function canAskFor({ host, sender, hasAccount }: Note): boolean {
  if (host !== content.getActiveFqdn()) return false;
  return !sender || sender === auth.user?.uid || (!hasAccount && auth.isRealUser() && !isMigrationDue());
}

export function rememberCompleted(
  group: Id | undefined,
  takenOut: OfferBasket | undefined,
  host = content.getActiveFqdn(),
): void {
  const orderIds = basketEntries(takenOut).map(([orderId]) => orderId);
  // A request takes nothing out, and an old tab may still show how to pay for what has left the basket before.
  const taken: Completed = orderIds.length ? { orderIds, at: Date.now() } : parseJson(storage.get(completedAt(host)));
  storage.set(completedAt(host), JSON.stringify({ ...taken, group } satisfies Completed));
}

/** The app that has taken the order. Two may give the same number: the shown one comes first. */
export function takerOf(order: Id): string | undefined {
  const shown = content.getActiveFqdn();
  if (groupsHere().some((group) => sameId(group, order))) return shown;
  // Of the others only the last order is known, and at the start that of the shown one too.
  const others = plainStore.keys().filter((key) => key.startsWith(COMPLETED));
  const isTaker = (key: string): boolean => sameId(parseJson(storage.get(key)).group, order);
  return [completedAt(shown), ...others].find(isTaker)?.slice(COMPLETED.length);
}

/** Whether the basket holds some of these entries. */
export const isInBasket = (offerId: Id, chosen: OfferBasket): boolean =>
  basketEntries(chosen).some(([orderId]) => own(own(basket, offerId), orderId));

/** Whether some of these entries have left the basket with an order: another tab's, while the guest chose how to pay. */
export function isOrderedAlready(offerId: Id, chosen: OfferBasket): boolean {
  const ordered = (completed().orderIds ?? []).filter((orderId) => own(chosen, orderId));
  // The turn to order may reach this tab before the event that tells of the other one's basket.
  if (ordered.length) takeOverStored();
  return ordered.some((orderId) => !own(own(basket, offerId), orderId));
}
