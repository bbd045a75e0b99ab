import { lookUp } from '../pure/look-up';
import names from './language-names.json';

// Not among the deferred tables: a guest who can't read the first screen asks for these at once.
const nameOf = lookUp(names);

/** The English name of a language, twice, as callers read the first of a pair; without a code the whole table. */
export function getLanguage(code?: '', all?: boolean): Record<string, string>;
export function getLanguage(code: string): [name?: string, sameName?: string];
export function getLanguage(code?: string): Record<string, string> | [name?: string, sameName?: string] {
  return code ? [nameOf(code), nameOf(code)] : nameOf();
}
