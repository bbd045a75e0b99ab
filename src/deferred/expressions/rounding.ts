/** Behind these digits stand the faults of binary fractions. A moment in milliseconds has 13. */
const DIGITS = 14;

/** Whole numbers have no such faults. What comes of a larger amount is only as exact as that one. */
export function rounded(value: number, largest = value): number {
  if (Number.isInteger(value)) return value;
  const decimals = DIGITS - 1 - Math.floor(Math.log10(Math.abs(largest)));
  return Number(value.toFixed(Math.min(Math.max(decimals, 0), 100)));
}

/** With it 0.1 and 0.2 are 0.3, and 100 less 99.9 is 0.1. */
export const add = (one: number, other: number): number =>
  rounded(one + other, Math.max(Math.abs(one), Math.abs(other)));
