let last = 0;

/** The time in milliseconds, but never the same one twice: clients only learn of values that differ. */
export function newStamp(): number {
  last = Math.max(Date.now(), last + 1);
  return last;
}
