import { isOn } from '../../pure/flag';
import type { Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import type { Column, Values } from '../forms/definition';
import type { Form } from '../forms/form';
import { changedValues } from '../forms/saving/changed-values';
import { isSameValue, noteStored } from '../forms/touched';
import { getElementType } from '../rows/element-type';
import type { Write } from './write';

/** The form of a stored record, and what the servers are known to have of it. */
interface Opening {
  record: string;
  form: Form;
  stored: Values;
}

const openings = new WeakMap<object, Opening>();
/** What the device shows of its rows, and the servers may lack. */
const ahead = new Set<string>();

const placeOf = (...path: unknown[]): string => path.join('/');

/** The row shows these values before the servers have taken them. */
export function noteAhead({ type, id, values }: Write): void {
  for (const key of Object.keys(values)) ahead.add(placeOf(type, id, key));
}

/** The servers have them, and so has a form that stays open: what hooks have added goes along each time. */
export function noteTaken({ name, type, id, values, options }: Write): void {
  const opening = openingOf(options.f, name, id);
  if (opening) noteStored(opening.form);
  for (const [key, value] of Object.entries(values)) {
    ahead.delete(placeOf(type, id, key));
    const column = opening && own<Column>(opening.form.cols, key);
    if (!opening || !column) continue;
    opening.stored[key] = value;
    // For "Reset". A localized text is read by its id, which stays.
    if (!isOn(column.localize)) opening.form.data = { ...opening.form.data, [key]: value };
  }
}

/** To be called when the form of a stored record is drawn. */
export function noteOpened(form: Form, name: string, id: unknown, row: Values): void {
  const type = getElementType(name);
  const stored: Values = {};
  for (const [key, column] of Object.entries<Column>(form.cols)) {
    const value = own<unknown>(row, key);
    // What its opener has filled in has to be sent.
    if (ahead.has(placeOf(type, id, key)) || !isSameValue(value, own(form.data, key))) continue;
    stored[key] = value && isOn(column?.localize) ? locale(value) : value;
  }
  openings.set(form, { record: placeOf(name, id), form, stored });
}

function openingOf(form: object | Unset, name: string, id: unknown): Opening | undefined {
  const opening = form ? openings.get(form) : undefined;
  return opening?.record === placeOf(name, id) ? opening : undefined;
}

/** The values that an edit has to send. */
export function changesIn(form: object | Unset, name: string, id: unknown, values: Values): Values {
  const opening = openingOf(form, name, id);
  return opening ? changedValues(opening.form, values, opening.stored) : values;
}
