// biome-ignore-all lint/suspicious/noDoubleEquals: numbers come as texts, and stored conditions count on it
import { own } from '../../pure/own';

type Operator = (value: any, comparison: any) => boolean;

/** To a condition, 0, "0", the empty text and nothing at all are the same. */
const equal: Operator = (value, comparison) =>
  (comparison == 0 && (value == null || value == '')) ||
  (comparison == '' && (value == null || value == 0)) ||
  value == comparison;

/** What the conditions of forms, buttons and flows can ask. A number is what a text begins with: "12 kg" is 12. */
export const condition_operators = {
  equal,
  contains: (value, comparison) => (typeof value === 'string' || Array.isArray(value)) && value.includes(comparison),
  is_not: (value, comparison) => !equal(value, comparison),
  greater_than: (value, comparison) => parseFloat(value) > parseFloat(comparison),
  smaller_than: (value, comparison) => parseFloat(value) < parseFloat(comparison),
  greater_or_equal: (value, comparison) => parseFloat(value) >= parseFloat(comparison),
  smaller_or_equal: (value, comparison) => parseFloat(value) <= parseFloat(comparison),
} satisfies Record<string, Operator>;

/** Asks the operator that a definition names. An unknown one throws: only the caller knows what should hold then. */
export function conditionHolds(operator: string, value: unknown, comparison: unknown): boolean {
  const compare = own<Operator>(condition_operators, operator);
  if (!compare) throw new Error(`Unknown condition operator "${operator}"`);
  return compare(value, comparison);
}
