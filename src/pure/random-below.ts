/**
 * A whole number from 0 up to the limit, which is not included, each equally likely. The source is cryptographic:
 * passwords and keys are made of these numbers.
 */
export function randomBelow(limit: number): number {
  // Numbers above the last whole multiple are drawn again, or the small results would come up more often.
  const end = 2 ** 32 - (2 ** 32 % limit);
  let drawn: number;
  do [drawn] = crypto.getRandomValues(new Uint32Array(1));
  while (drawn >= end);
  return drawn % limit;
}
