import { deepMerge } from '../../../pure/deep-merge';
import { parseJson } from '../../../pure/json';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { plainStore } from '../../../pure/plain-store';
import { basketEntries } from '../../../pure/rows/basket';
import { runAll } from '../../../pure/run-all';
import type { Id } from '../../../types/content';
import type { Basket, OfferBasket } from '../../../types/orders';
import { temp } from '../../content/renderer/state';
import { active } from '../../core/active';
import { deferredScripts } from '../../core/deferred-scripts';
import { storage } from '../../core/storage';

const OWN = 'basket';
/** Begins the key of a visited app's basket. Its host follows. */
export const VISITED = 'order.basket.';

/** Begins the key of the order that was completed last. The host that has it follows. */
export const COMPLETED = 'order.completed.';

/** Where the basket is stored. An app that is only visited, such as a group's member, has a place of its own. */
export let basketKey = OWN;

/** Run when the basket, or the articles in it, have changed behind the back of whoever shows it. */
export const followers = new Set<() => void>();

/** Goes on with the basket of the last visit, and from now on with what the app's other tabs store. */
export function restoreBasket(): void {
  if (storage.get(basketKey)) basket = stored();
  window.addEventListener('storage', followOtherTab);
  window.addEventListener('pageshow', followLaterPage);
}

/**
 * Goes on with the basket of the app that is shown now: offers and dishes of two apps may have the same ids. `host` names
 * an app that is only visited.
 */
export function changeBasket(host: string | Unset): void {
  const key = host ? VISITED + host : OWN;
  if (key === basketKey) return;
  basketKey = key;
  if (!storage.get(basketKey)) {
    // Older versions kept all in one basket. What the app that is left doesn't know of it may belong to this one.
    const foreign = Object.entries(stored(OWN)).filter(([offerId]) => !own(localCache.offers, offerId));
    storage.set(basketKey, JSON.stringify(Object.fromEntries(foreign)));
  }
  takeOverStored();
  // A reload may have cut an order off there.
  deferredScripts.when('deferred', () => vrel.basket.order.resume());
}

/** In a group, a table's code leaves the tray of a room's guest with their business, which is only visited then. */
export function bringHome(host: string): void {
  const tray = storage.get(VISITED + host);
  // The way back to the group has left an empty one here.
  if (!tray || Object.keys(stored(OWN)).length) return;
  storage.delete(VISITED + host);
  storage.set(OWN, tray);
  takeOverStored();
}

export function save(): void {
  storage.set(basketKey, JSON.stringify(basket));
}

/** The counters belong to entries of the bars, which ask for their figure whenever they are drawn. */
export function count(): void {
  for (const bar of [temp.header_instance, temp.bar_instance]) vrel.try(() => bar?.$forceUpdate());
}

export function hasOneItem(offerId?: Id | Unset): boolean {
  return basketEntries(own(basket, offerId || active.offer)).length > 0;
}

/**
 * Takes what an order has carried out of the basket, and returns it. The order may have come from a basket of its own,
 * or complete late: what the guest has chosen beside it stays. Without order ids nothing tells them apart, and all goes.
 */
export function takeOutOrdered(offerId: Id, sent: string | OfferBasket | Unset): Basket {
  const sentIds = basketEntries(parseJson(sent)).map(([orderId]) => orderId);
  let taken = takeFrom(basket, offerId, sentIds);
  if (taken) {
    vrel.basket.save();
    showChange();
  }
  // The guest may have gone on to another app, and would order it again on the way back.
  for (const key of sentIds.length ? keysOfOthers() : []) {
    const other = stored(key);
    const found = takeFrom(other, offerId, sentIds);
    if (!found) continue;
    storage.set(key, JSON.stringify(other));
    taken = { ...taken, ...found };
  }
  return taken ? { [offerId]: taken } : {};
}

function takeFrom(all: Basket, offerId: Id, sentIds: string[]): OfferBasket | undefined {
  const held = own(all, offerId);
  const isSent = (key: string): boolean => !sentIds.length || sentIds.includes(key);
  if (!held || (sentIds.length && !Object.keys(held).some(isSent))) return undefined;
  const taken = Object.entries(held).filter(([key]) => key === 'meta' || isSent(key));
  for (const [key] of taken) delete held[key];
  if (!Object.keys(held).length) delete all[offerId];
  return deepMerge({}, Object.fromEntries(taken));
}

const keysOfOthers = (): string[] =>
  plainStore.keys().filter((key) => key !== basketKey && (key === OWN || key.startsWith(VISITED)));

/**
 * Puts a saved basket back, without what has left it with an order since: the kitchen would make it twice. What was
 * ordered before it was saved, a plug-in has put back into it, as after a payment that failed. Plug-ins and older
 * libraries may have noted no time: then nobody can tell, and all comes back.
 */
export function putBack(key: string, saved: Basket, savedAt: number): void {
  const orders = plainStore.keys().filter((name) => name.startsWith(COMPLETED));
  const ordered = orders.flatMap((name): string[] => {
    const { orderIds = [], at } = parseJson(storage.get(name));
    return at > savedAt ? orderIds : [];
  });
  const [held, all] = [stored(key), deepMerge({}, saved)];
  for (const offerId of Object.keys(all)) {
    const gone = ordered.filter((orderId) => !held[offerId]?.[orderId]);
    if (gone.length) takeFrom(all, offerId, gone);
  }
  storage.set(key, JSON.stringify(all));
  takeOverStored();
}

/** Those of visited apps too. */
export function emptyBasket(): void {
  for (const key of [basketKey, ...keysOfOthers()]) storage.delete(key);
  takeOverStored();
}

/** An empty offer may be stored as a list, which would lose its entries with the next save. */
const stored = (key = basketKey): Basket =>
  Object.fromEntries(
    Object.entries<OfferBasket>(parseJson(storage.get(key))).map(([offerId, held]) => [offerId, { ...held }]),
  );

/**
 * The order ids that the device holds of an offer. Plug-ins may ask for an order before the app has taken the basket from
 * there, or before a guest of a group is back at the member that it belongs to. Another member's count only for an offer
 * that this app doesn't know: their ids may be the same.
 */
export const storedOrderIds = (offerId: Id | Unset): string[] =>
  [basketKey, ...(offerId && !own(localCache.offers, offerId) ? keysOfOthers() : [])].flatMap((key) => {
    const all = stored(key);
    const held = offerId ? [own(all, offerId)] : Object.values(all);
    return held.flatMap((entries) => basketEntries(entries).map(([orderId]) => orderId));
  });

function followOtherTab({ key }: StorageEvent): void {
  if (key === basketKey) takeOverStored();
}

/** The browser's Back may show this page as it was left, and it has heard of nothing since. */
function followLaterPage({ persisted }: PageTransitionEvent): void {
  if (persisted) takeOverStored();
}

/** The object stays the same: the tasks of an order that is under way hold it. */
export function takeOverStored(): void {
  for (const offerId of Object.keys(basket)) delete basket[offerId];
  Object.assign(basket, stored());
  showChange();
}

export function showChange(): void {
  vrel.basket.count();
  runAll(followers);
}
