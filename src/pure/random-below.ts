/**
 * A whole number from 0 up to the limit, which is not included, each equally likely. The source is cryptographic:
 * passwords and keys are made of these numbers.
 */
export function randomBelow(limit: number): number {
  return randomNumbers(1, limit)[0];
}

/** Many such numbers at once, which is much quicker than one by one. */
export function randomNumbers(count: number, limit: number): number[] {
  // Numbers above the last whole multiple are drawn again, or the small results would come up more often.
  const end = 2 ** 32 - (2 ** 32 % limit);
  const drawn = [...crypto.getRandomValues(new Uint32Array(Math.max(0, count)))];
  return drawn.map((number) => (number < end ? number % limit : randomBelow(limit)));
}
