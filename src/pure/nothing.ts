/**
 * Three meanings of "nothing" live side by side in stored records and replies. Choose by what 0, false and null mean
 * at the place in question.
 */

/** Only what was never given: 0, false, null and the empty text are answers. */
export function isMissing(value: unknown): value is undefined {
  return value === undefined;
}

/**
 * What a setting holds when nobody chose a value, and what callers pass for an argument that they skip. Such an argument
 * has the type `T | Unset` and no default value: that, like `??` and `?.()`, would let the empty text and false through.
 */
export type Unset = undefined | null | false | '';

/** For where 0 is a value; elsewhere `given || fallback` and `if (callback)` say the same. */
export function isUnset(value: unknown): value is Unset {
  return value === undefined || value === null || value === false || value === '';
}

/** Unset, or 0 or not a number: what a cached column holds when a level above decides. */
export function isEmpty(value: unknown): boolean {
  return !value;
}
