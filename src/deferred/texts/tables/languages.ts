import { own } from '../../../pure/own';
import isoLanguages from './iso-languages.json';
import names from './language-names.json';
import { lookUp } from './look-up';

const nameOf = lookUp(names);

/** The English name of a language, twice, as callers read the first of a pair; without a code the whole table. */
export function getLanguage(code?: '', all?: boolean): Record<string, string>;
export function getLanguage(code: string): [name?: string, sameName?: string];
export function getLanguage(code?: string): Record<string, string> | [name?: string, sameName?: string] {
  return code ? [nameOf(code), nameOf(code)] : nameOf();
}

/** A language's English name and its name in itself. */
export function isoLangs(code?: string): { name: string; nativeName: string } | undefined {
  const language = own(isoLanguages, code ?? '');
  return language && { ...language };
}
