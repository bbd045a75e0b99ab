import { hasOwn } from '../../../pure/own';
import { keyOf } from '../blocks';
import type { Values } from '../definition';
import type { Form } from '../form';
import { columnOf } from '../options';
import { isSameValue, staysStored, touch } from '../touched';
import { wholeForm } from './save';

/**
 * What an edit has to send of all that its form has collected. Two people may have the same record open, and the rest
 * would undo what the other one has changed meanwhile.
 *
 * `stored` holds what the servers are known to have. A column that goes out is taken from there, and so goes along with
 * each further save until its owner enters it again: it may have been stored although no answer came.
 */
export function changedValues(form: Form, values: Values, stored: Values): Values {
  const changes = { ...values };
  for (const block of wholeForm(form)) {
    const key = keyOf(block);
    if (!hasOwn(values, key) || !hasOwn(stored, key)) continue;
    const isSame = isSameValue(values[key], stored[key]) && !isLockTurned(form, block, values[key], stored[key]);
    if (isSame || staysStored(block, values[key], stored[key])) delete changes[key];
    else {
      delete stored[key];
      touch(block); // it may go back to what it read at first, which isn't what is stored then
    }
  }
  return changes;
}

/** Elsewhere an empty text and null are the same, but a lock tells an empty value from none. */
function isLockTurned(form: Form, block: HTMLElement, value: unknown, stored: unknown): boolean {
  const hasLock = !!(form.args.onNull || columnOf(form, block)?.onNull);
  const isNone = (one: unknown): boolean => one === null || one === undefined;
  return hasLock && isNone(value) !== isNone(stored);
}
