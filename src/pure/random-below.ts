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
  const end = 2 ** 53 - (2 ** 53 % limit);
  const words = crypto.getRandomValues(new Uint32Array(2 * Math.max(0, count)));
  return Array.from({ length: words.length / 2 }, (_, place) => {
    const drawn = (words[2 * place] >>> 11) * 2 ** 32 + words[2 * place + 1];
    return drawn < end ? drawn % limit : randomBelow(limit);
  });
}
