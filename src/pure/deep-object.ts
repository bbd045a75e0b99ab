import { isSafeName } from './deep-merge';
import { hasOwn } from './own';

type Bag = Record<string, any>;

/** Walks down a list of keys, replaces whatever is no object by a new one, and returns the innermost object. */
export function createDeepObject(root: object, keys: string[]): Bag {
  let innermost = root as Bag;
  for (const key of keys.filter(isSafeName)) {
    const inner = hasOwn(innermost, key) ? innermost[key] : undefined;
    if (typeof inner !== 'object' || inner === null || Array.isArray(inner)) innermost[key] = {};
    innermost = innermost[key];
  }
  return innermost;
}
