import { own } from '../../../pure/own';
import isoLanguages from './iso-languages.json';

/** A language's English name and its name in itself. */
export function isoLangs(code?: string): { name: string; nativeName: string } | undefined {
  const language = own(isoLanguages, code ?? '');
  return language && { ...language };
}
