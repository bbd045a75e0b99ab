/** A record may forbid the first way, and be nested too deeply for both. */
const WAYS: ((value: unknown) => string)[] = [String, JSON.stringify];

/**
 * What `String` makes of a value, also of one from outside. People may send a record where a text belongs, with a
 * member `toString` that is no function: one of them must not stop whoever shows or compares a whole list.
 */
export function asText(value: unknown): string {
  for (const write of WAYS) {
    try {
      return write(value);
    } catch {
      // The next one may know.
    }
  }
  return '';
}
