/**
 * Three meanings of "nothing" live side by side in stored records and replies. Choose by what 0, false and null mean
 * at the place in question.
 */

/** Only what was never given: 0, false, null and the empty text are answers. */
export function isMissing(value: unknown): value is undefined {
  return value === undefined;
}

/** Missing, null, false or the empty text: what a setting or an argument holds when nobody chose a value. */
export function isUnset(value: unknown): value is undefined | null | false | '' {
  return value === undefined || value === null || value === false || value === '';
}

/** Unset, or 0 or not a number: what a cached column holds when a level above decides. */
export function isEmpty(value: unknown): boolean {
  return !value;
}
