import { asText } from './as-text';

/** As `parseFloat` reads it, with whatever stands behind the number. */
const PLAIN = /^\s*[+-]?\d+(?:\.\d*)?(?![.,'’]?\d)/;
const WRITTEN = /^\s*([+-]?)([1-9]\d{0,2}(?:(?:,\d{3})+|(?:\.\d{3})+|(?:['’]\d{3})+)|\d+)(?:[.,](\d+))?(?![.,'’]?\d)/;

/**
 * The number that a stored amount stands for, whoever reads it. Some were written as "12,50", "1'250.50", "1,250.50" or
 * "1.250,50". A lone comma before three digits parts the thousands, as in "1,250" but not in "0,125"; a lone point never does.
 */
export function readAmount(value: unknown): number {
  const text = asText(value);
  const [, sign, whole, decimals = ''] = (!PLAIN.test(text) && WRITTEN.exec(text)) || [];
  return whole ? Number(`${sign}${whole.replace(/\D/g, '')}.${decimals}`) : Number.parseFloat(text);
}

/** Taxes have three decimals: a lone comma parts no thousands there. */
export const readTax = (value: unknown): number => readAmount(asText(value).replace(/^([^.,]*),(?=[^.,]*$)/, '$1.'));
