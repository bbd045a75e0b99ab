import * as boolean from './boolean';
import type { FieldType } from './field-type';
import * as hidden from './hidden';
import * as text from './text';

/** The built-in types of fields, by the names that definitions use. */
export const FIELD_TYPES: Record<string, FieldType> = {
  hidden,
  text,
  boolean,
};
