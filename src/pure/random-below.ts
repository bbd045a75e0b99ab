/**
 * A whole number from 0 up to the limit, which is not included, each equally likely. The source is cryptographic:
 * passwords and keys are made of these numbers.
 */
export function randomBelow(limit: number): number {
  // Numbers above the last whole multiple are drawn again, or the small results would come up more often.
  const end = 2 ** 53 - (2 ** 53 % limit);
  let drawn: number;
  do {
    const [high, low] = crypto.getRandomValues(new Uint32Array(2));
    drawn = (high >>> 11) * 2 ** 32 + low;
  } while (drawn >= end);
  return drawn % limit;
}
