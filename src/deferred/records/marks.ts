import type { Fields } from '../../types/request';

/** By their fields: the marks of new records that may have been stored, though no answer came. */
const unanswered = new Map<string, string>();

/**
 * Marks the fields of a new record: the same fields under the same mark are a repeat to the servers, and nothing is stored
 * twice. Returns what notes that no answer came, so that the next press on "Create" sends that repeat.
 */
export function markNew(fields: Fields): () => void {
  const record = JSON.stringify(fields);
  const mark = unanswered.get(record) ?? random.string(20);
  unanswered.delete(record); // whoever makes the same one meanwhile wants another
  // When a kept connection breaks, the browser repeats the request by itself, and without a word.
  Object.assign(fields, { retryAmount: 0, _: mark });
  return () => void unanswered.set(record, mark);
}
