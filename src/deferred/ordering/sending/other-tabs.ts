import { basketKey } from '../../../library/ordering/basket/store';
import { parseJson } from '../../../pure/json';
import type { Id } from '../../../types/content';
import type { Basket, OfferBasket } from '../../../types/orders';

/** What other tabs have taken out of the basket, or replaced in it, since the guest pressed Order in this one. */
const outdated = new Set<string>();

export function watchBasket(): void {
  outdated.clear();
  window.addEventListener('storage', follow);
}

/** Whether the guest would get, or pay, something that they have taken back in another tab. What they have added waits. */
export function isOutdated(offerId: Id, articles: OfferBasket): boolean {
  const held = membersOf(basket);
  return membersOf({ [offerId]: articles }).some((member) => outdated.has(member) && !held.includes(member));
}

function follow({ key, oldValue, newValue }: StorageEvent): void {
  if (key !== basketKey) return;
  const kept = membersOf(parseJson(newValue));
  for (const member of membersOf(parseJson(oldValue))) if (!kept.includes(member)) outdated.add(member);
}

/** Entries and values of plug-ins, such as a tip, each as text. */
const membersOf = (all: Basket): string[] =>
  Object.entries(all).flatMap(([offerId, held]) =>
    Object.entries(held ?? {}).map((member) => JSON.stringify([offerId, ...member])),
  );
