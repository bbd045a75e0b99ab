import { deepMerge } from '../../../pure/deep-merge';
import { parseJson } from '../../../pure/json';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { entriesOf } from '../../../pure/rows/basket';
import { runAll } from '../../../pure/run-all';
import type { Id } from '../../../types/content';
import type { Basket, OfferBasket } from '../../../types/orders';
import { temp } from '../../content/renderer/state';
import { active } from '../../core/active';
import { storage } from '../../core/storage';

export const KEY = 'basket';

/** Run when the basket, or the articles in it, have changed behind the back of whoever shows it. */
export const followers = new Set<() => void>();

/** Goes on with the basket of the last visit, and from now on with what the app's other tabs store. */
export function restoreBasket(): void {
  if (storage.get(KEY)) basket = stored();
  window.addEventListener('storage', followOtherTab);
}

export function save(): void {
  storage.set(KEY, JSON.stringify(basket));
}

/** The counters belong to entries of the bars, which ask for their figure whenever they are drawn. */
export function count(): void {
  for (const bar of [temp.header_instance, temp.bar_instance]) vrel.try(() => bar?.$forceUpdate());
}

export function hasOneItem(offerId?: Id | Unset): boolean {
  return entriesOf(own(basket, offerId || active.offer)).length > 0;
}

/**
 * Takes what an order has carried out of the basket, and returns it. The order may have come from a basket of its own,
 * or complete late: what the guest has chosen beside it stays. Without order ids nothing tells them apart, and all goes.
 */
export function takeOutOrdered(offerId: Id, sent: string | OfferBasket | Unset): Basket {
  const held = own(basket, offerId);
  if (!held) return {};
  const sentIds = entriesOf(parseJson(sent)).map(([orderId]) => orderId);
  const isSent = (key: string): boolean => !sentIds.length || sentIds.includes(key);
  if (sentIds.length && !Object.keys(held).some(isSent)) return {};

  const taken = Object.entries(held).filter(([key]) => key === 'meta' || isSent(key));
  for (const [key] of taken) delete held[key];
  if (!Object.keys(held).length) delete basket[offerId];
  vrel.basket.save();
  showChange();
  return { [offerId]: deepMerge({}, Object.fromEntries(taken)) };
}

export function emptyBasket(): void {
  storage.delete(KEY);
  takeOverStored();
}

const stored = (): Basket => ({ ...parseJson(storage.get(KEY)) });

function followOtherTab({ key }: StorageEvent): void {
  if (key === KEY) takeOverStored();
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
