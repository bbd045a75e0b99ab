import { own } from '../../pure/own';
import type { Column } from './definition';
import { FIELD_TYPES } from './fields';
import { type Options, readOption } from './options';

/** The options of a column where no form draws it, as in tables. */
export function optionsIn(column: Column, type = column.type ?? ''): Options {
  return (key) => (key ? readOption(column, own(FIELD_TYPES, type)?.defaults, key) : column);
}
