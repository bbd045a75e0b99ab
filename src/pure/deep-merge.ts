type Bag = Record<string, any>;

/** These names would reach the prototype that all objects share. */
const UNSAFE = new Set(['__proto__', 'constructor', 'prototype']);

export const isSafeName = (name: string): boolean => !UNSAFE.has(name);

/**
 * Merges records into the first one, member by member, and returns it. Lists and plain values are replaced; a member
 * that is missing (`undefined`) in a source leaves the target's alone.
 */
export function deepMerge<T extends object>(target: T, ...sources: unknown[]): T {
  const into = target as Bag;
  for (const source of sources)
    for (const name of Object.keys(source ?? {})) {
      const value = (source as Bag)[name];
      if (!isSafeName(name) || value === undefined) continue;
      into[name] = isRecord(value) ? deepMerge(isRecord(into[name]) ? into[name] : {}, value) : copy(value);
    }
  return target;
}

/** Like `deepMerge`, but lists are merged too, place by place: a longer one keeps its tail. */
export function deepMergeLists<T extends object>(target: T, source: object): T {
  const into = target as Bag;
  for (const [name, value] of Object.entries(source)) {
    if (!isSafeName(name) || value === undefined) continue;
    const old = into[name];
    if (Array.isArray(value)) into[name] = deepMergeLists(Array.isArray(old) ? old : [], value);
    else into[name] = isRecord(value) ? deepMergeLists(isRecord(old) ? old : {}, value) : value;
  }
  return target;
}

/** A plain object, as JSON knows it: no list, no element, no instance of a class. */
export function isRecord(value: unknown): value is Bag {
  if (typeof value !== 'object' || value === null) return false;
  const prototype = Object.getPrototypeOf(value);
  return prototype === null || Object.getPrototypeOf(prototype) === null;
}

const copy = (value: unknown): unknown => (Array.isArray(value) ? value.map(copyItem) : value);
const copyItem = (item: unknown): unknown => (isRecord(item) ? deepMerge({}, item) : copy(item));
