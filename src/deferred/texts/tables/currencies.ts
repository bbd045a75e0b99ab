import { lookUp } from '../../../pure/look-up';
import names from './currency-names.json';

const withCode = Object.entries(names).map(([code, name]) => [code, `${name} (${code})`]);
const nameOf = lookUp(Object.fromEntries(withCode));

/** A currency's name with its code behind it; without a code all of them, on request with the code in front as well. */
export function getCurrencyName(code?: '', withCodePrefix?: boolean): Record<string, string>;
export function getCurrencyName(code: string, withCodePrefix?: boolean): string | undefined;
export function getCurrencyName(code?: string, withCodePrefix = false): unknown {
  if (code) return nameOf(code);
  const all = nameOf();
  if (withCodePrefix) for (const key of Object.keys(all)) all[key] = `${key} - ${all[key]}`;
  return all;
}
