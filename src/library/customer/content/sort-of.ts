import { own } from '../../../pure/own';
import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';

/** The owner's order for an offer's own level, or for a category: kind (`c` or `a`) and id of each element. */
export function sortOf(offer: Id, category: Id): string[][] {
  const row = sameId(category, 0) ? own<any>(localCache.offers, offer) : own<any>(localCache.cats, category);
  return String(row?.sort ?? '')
    .split(',')
    .filter(Boolean)
    .map((entry) => entry.split(':'));
}
