import { parseJson } from '../../pure/json';
import { isUnset, type Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import { keyOf } from '../forms/blocks';
import type { Columns, Values } from '../forms/definition';
import type { Form } from '../forms/form';
import { readDrawn } from '../forms/saving/collect';
import { wholeForm } from '../forms/saving/save';
import { getElementType } from '../rows/element-type';
import type { Write } from './write';

/**
 * Two people may have the same record open, and a save of all its values would undo what the other one has changed
 * meanwhile. So an edit sends only those that differ from what its form showed at first.
 */
interface Opening {
  record: string;
  columns: Columns;
  /** By column. One that is missing here is sent. */
  shown: Map<string, string>;
}

const openings = new WeakMap<object, Opening>();
/** What the device shows of its rows, and the servers may lack. */
const ahead = new Set<string>();

const placeOf = (...path: unknown[]): string => path.join('/');

/** The row shows these values before the servers have taken them. */
export function noteAhead({ type, id, values }: Write): void {
  for (const key of Object.keys(values)) ahead.add(placeOf(type, id, key));
}

/** The servers have them. A form that stays open shows them from now on; what hooks have added goes along each time. */
export function noteTaken({ name, type, id, values, options }: Write): void {
  const opening = openingOf(options.f, name, id);
  for (const [key, value] of Object.entries(values)) {
    ahead.delete(placeOf(type, id, key));
    if (own(opening?.columns, key)) opening?.shown.set(key, asSent(value));
  }
}

/** To be called when the form of a stored record is drawn, before anybody can change it. */
export function noteShown(form: Form, name: string, id: unknown, stored: Values): void {
  const shown = new Map<string, string>();
  const type = getElementType(name);
  for (const block of wholeForm(form)) {
    const key = keyOf(block);
    if (ahead.has(placeOf(type, id, key))) continue;
    const [before, given] = [own<unknown>(stored, key), own<unknown>(form.data, key)];
    // What its opener has filled in counts as changed.
    if (!own(form.cols, key) || asSent(before) !== asSent(given)) continue;
    try {
      const value = readDrawn(form, block);
      // Where the record holds nothing, people take what they see for stored.
      if (!isUnset(before) || saysNothing(value)) shown.set(key, asSent(value));
    } catch (error) {
      console.warn(`The column ${key} can't be read before it is saved.`, error);
    }
  }
  openings.set(form, { record: placeOf(name, id), columns: form.cols, shown });
}

function openingOf(form: object | Unset, name: string, id: unknown): Opening | undefined {
  const opening = form ? openings.get(form) : undefined;
  return opening?.record === placeOf(name, id) ? opening : undefined;
}

/**
 * The values that an edit has to send. Once sent, a column goes along with each further save of its form until the servers
 * have taken it: they may have stored it although no answer came.
 */
export function changesIn(form: object | Unset, name: string, id: unknown, values: Values): Values {
  const { shown } = openingOf(form, name, id) ?? {};
  if (!shown) return values;
  for (const [key, value] of Object.entries(values)) if (shown.get(key) !== asSent(value)) shown.delete(key);
  return Object.fromEntries(Object.entries(values).filter(([key]) => !shown.has(key)));
}

const asSent = (value: unknown): string =>
  value && typeof value === 'object' ? JSON.stringify(value) : String(value ?? '');

function saysNothing(value: unknown): boolean {
  if (typeof value === 'object' || /^[[{]/.test(String(value)))
    return Object.values(parseJson(value)).every(saysNothing);
  return isUnset(value) || Number(value) === 0;
}
