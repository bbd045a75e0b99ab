import { asText } from './as-text';

/** Ids arrive as numbers or as texts, depending on the road that a record took. */
export function sameId(one: unknown, other: unknown): boolean {
  return asText(one) === asText(other);
}
