/*
 * Compares the results of `format` with fixed values, mostly in one table, and covers halves,
 * signs, currencies behind the number and input that is no number.
 */
import { afterEach, expect, test } from 'vitest';

afterEach(() => {
  // The language is shared by all tests, and one of them changes it.
  languages.activeLang = 'en';
});

// The results are computed while the table is built, before any test runs. `Math.round` takes
// halves upwards, so -12.5 cents become -12. Five-cent steps start from whole cents: 1.051 counts
// as 1.05 and stays, while 1.056 counts as 1.06 and becomes 1.10.
test.each<[call: string, got: unknown, expected: unknown]>([
  ['a price', format.price(1000.5), '1000.50'],
  ['thousands apart', format.price(-1234567.5, true), '-1,234,567.50'],
  ['only true and 1 ask for it', format.price(1000.5, 2), '1000.50'],
  ['half a cent up', format.price(0.125), '0.13'],
  ['half a cent up, below zero', format.price(-0.125), '-0.12'],
  ['a price with its currency', format.price('12.5 CHF'), '12.50'],
  ['no price', format.price(''), 'NaN'],
  ['round', format.round(1.005, 2), 1.01],
  ['round below zero', format.round(-2.5, 0), -2],
  ['round a tiny number', format.round(1e-7, 2), 0],
  ['round without decimals', format.round(3.25, undefined as any), Number.NaN],
  ['so many decimals', format.financial(12.345, 2), '12.35'],
  ['decimals of a word', format.financial('abc', 2), 'abc'],
  ['decimals of an amount with its currency', format.financial('12.5 CHF', 2), 'NaN'],
  [
    'five cents up',
    [1.01, 1.05, 1.051, 1.056, 1.15, -1.02].map(format.toFiveCentsUp).join(),
    '1.05,1.05,1.05,1.10,1.15,-1.00',
  ],
  ['a duration', format.duration(25 * 3600), '25:00:00'],
  ['a file name', format.clean_string('Menü card-1_a.pdf'), 'Mencard1_apdf'],
  ['whole numbers', [format.roundUp(1.1), format.roundDown(-1.1)].join(), '2,-2'],
])('%s', (_call, got, expected) => expect(got).toBe(expected));

test('other languages part the thousands with an apostrophe', () => {
  languages.activeLang = 'de';
  expect(format.price(-1000.5, 1)).toBe("-1'000.50");
});

test('numbers are read in place, in lists and records', () => {
  const list = ['1.5', '2 kg'];
  // The same list comes back, not a copy, so callers holding it see the numbers too.
  expect(format.parseFloatArray(list)).toBe(list);
  expect(list).toEqual([1.5, 2]);
  expect(format.parseFloatArray({ a: '3' })).toEqual({ a: 3 });
});
