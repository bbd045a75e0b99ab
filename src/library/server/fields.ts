import type { Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import type { Addressee, Fields } from '../../types/request';

/**
 * The caller's own record with the store that is open. Callers send a record more than once: what an earlier request
 * added must not go along, or the reply that is kept for offline use wouldn't be found again.
 */
export function openFields(given: Fields | Unset, { store }: Addressee): Fields {
  const fields = given || {};
  for (const name of ['TEMP', ...Object.keys(window.$KESTO_GLOBALS ?? {})]) delete fields[name];
  fields.$store = store;
  return fields;
}

export function addGlobals(fields: Fields): void {
  for (const [name, values] of Object.entries(window.$KESTO_GLOBALS ?? {})) fields[name] = JSON.stringify(values);
}

/** Servers send changes of a registered global back under its name. */
export function mergeGlobals(reply: any): void {
  for (const name of Object.keys(window.$KESTO_GLOBALS ?? {})) {
    const values = own<any>(reply, name);
    if (values) kesto_register_global_variable(name, name === 'GC-DATA' ? withoutEmptied(values) : values);
  }
}

/** Some servers write a workflow that got no new results as an empty list, which would take the place of those it has. */
const withoutEmptied = (results: object): object =>
  Object.fromEntries(Object.entries(results).filter(([, found]) => !Array.isArray(found) || found.length));

/** Whoever has put globals of their own in place, as a workflow does, says here how later work gets them back. */
export const globalsOwner: { resume?: (work: () => void) => void } = {};

/** A callback that finds the globals of the present owner, whoever has been at work by the time it is called. */
export function withOwnGlobals<Values extends unknown[]>(
  callback: (...values: Values) => unknown,
): (...values: Values) => void {
  const { resume } = globalsOwner;
  return resume ? (...values) => resume(() => callback(...values)) : callback;
}
