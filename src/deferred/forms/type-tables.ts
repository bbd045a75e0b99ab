import type { Content } from '../../library/ui/elements/element';
import { deepMerge } from '../../pure/deep-merge';
import { own } from '../../pure/own';
import { findBlocks, rootOf, typeOf } from './blocks';
import type { Column, Saved } from './definition';
import { FIELD_TYPES } from './fields';
import { dateToTimestamp } from './fields/date';
import type { FieldType } from './fields/field-type';
import type { Form } from './form';
import { clearErrorsAround } from './saving/errors';
import { touch } from './touched';

/** The built-in field types, bound to one form. */

export type Renderers = Record<string, (...more: any[]) => Content>;

export interface Collectors {
  /** The root of the field that is being read. */
  current: JQuery;
  /** What a collector hands to `steps.collect_data` when its uploads are done. */
  current_callback?: Saved;
  [type: string]: any;
}

export const renderersOf = (form: Form): Renderers => table(({ render }) => render.bind(null, form));

export const collectorsOf = (form: Form): Collectors => ({
  ...table(({ collect }) => collect?.bind(null, form)),
  current: $(),
  // The types of plug-ins end their dates with it.
  temp: { date_to_timestamp: (text: unknown) => dateToTimestamp(form, text) },
});

/** Each form gets its own, which its owner may change. */
export const typeDefaults = (): Record<string, Column> => table(({ defaults }) => deepMerge({}, defaults));

export const exampleValues = (): Record<string, unknown> => table(({ example }) => example);

function table<Entry>(entryOf: (type: FieldType) => Entry | undefined): Record<string, Entry> {
  const entries = Object.entries(FIELD_TYPES).map(([name, type]) => [name, entryOf(type)]);
  return Object.fromEntries(entries.filter(([, entry]) => entry !== undefined));
}

/** Sets a field from outside. Types that can't be set stay as they are. */
export function setValue(form: Form, key: string, value: unknown): void {
  for (const block of findBlocks(form, key)) {
    const set = own(FIELD_TYPES, typeOf(block))?.set;
    if (!set) continue;
    set(form, $(rootOf(block)), value);
    touch(block);
    clearErrorsAround(form, block);
  }
}
