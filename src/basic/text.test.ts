import { expect, test } from 'vitest';

test.each<[call: string, got: unknown, expected: unknown]>([
  ['capitalize', capitalize('soup'), 'Soup'],
  ['capitalize what is no text', capitalize(5), 5],
  ['a digit counts as upper case', firstIsUppercase('1abc'), true],
  ['a small letter', firstIsUppercase('abc'), false],
  ['nothing is no upper case', firstIsUppercase(''), false],
  ['special characters', stripSpecialCharacters('Café & Bar_1-2'), 'Caf  Bar_1-2'],
  ['a name without blanks', stripSpaces('Hello World-2!'), 'hello_world_2'],
  ['an amount without letters', stripAlphabetical('CHF -12.50'), '-12.50'],
  ['contains a digit', contains_number('Table 5'), true],
  ['contains a letter', contains_alphabetical('12 é'), false],
  ['nothing contains no letter', contains_alphabetical(null), false],
  ['contains either', contains_alphabetical_or_numbers('- 5'), true],
  ['URL encoding', enc('a/b é'), 'a%2Fb%20%C3%A9'],
  ['URL decoding', enc('a%2Fb', true), 'a/b'],
])('%s', (_call, got, expected) => expect(got).toBe(expected));

test('only whole values that read as numbers are numbers', () => {
  expect([12, '12', ' 12 ', '1.5', '1e3'].filter(isNumber)).toHaveLength(5);
  expect(['', '12px', null, true, undefined, Number.POSITIVE_INFINITY].filter(isNumber)).toEqual([]);
});
