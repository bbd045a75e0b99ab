import type { Fields } from '../../types/request';

/** By their fields: the marks of new records that may be stored already, though no answer has come. */
const unanswered = new Map<string, string>();

interface Mark {
  /** No answer has come: the next press sends the record again. */
  keep(): void;
  /** Its fate is known, or somebody else's: the same fields are another record from now on. */
  drop(): void;
}

/**
 * Marks the fields of a new record: the same fields under the same mark are a repeat to the servers, and nothing is
 * stored twice. A form saves one record at a time; others may make two equal ones at once.
 */
export function markNew(fields: Fields, isOfForm: boolean): Mark {
  const record = JSON.stringify(fields);
  const text = unanswered.get(record) ?? random.string(20);
  const mark = {
    keep: () => void unanswered.set(record, text),
    drop: () => void unanswered.delete(record),
  };
  // Kept from now on, since nobody is told when the user declines to have a task queued.
  if (isOfForm) mark.keep();
  else mark.drop();
  // When a kept connection breaks, the browser repeats the request by itself, and without a word.
  Object.assign(fields, { retryAmount: 0, _: text });
  return mark;
}
