import { expect, test } from 'vitest';

const { string, number, maxNumber } = random;
const many = <T>(draw: () => T): T[] => Array.from({ length: 300 }, draw);

test.each<[call: string, draw: () => string, form: RegExp]>([
  ['string()', () => string(), /^[b-df-hk-np-tv-z][0-9A-XZa-ik-z]{7}$/i],
  ['string(0)', () => string(0), /^.{8}$/],
  ['string(1)', () => string(1), /^[^aeiouj\d]$/],
  ['string(20)', () => tools.rand_string(20), /^\D[^Yj]{19}$/],
  ['number()', () => number(), /^\d$/],
  ['number(4)', () => tools.rand_number(4), /^\d{4}$/],
  ['number(-1)', () => number(-1), /^$/],
  ['name()', random.name, /^([^aeiou\d][aeiou]){4}\d\d$/],
  ['previewName()', random.previewName, /^[B-Z][aeiou]([b-z][aeiou]){3}$/],
  ['animation()', () => random.animation(), /^fadeIn/],
  ['animation(true)', () => random.animation('1'), /^bounceIn/],
  ['animation(list)', () => random.animation(['flip']), /^flip$/],
  ['delay()', random.delay, /^random-delay-duration random-delay-[1-5]$/],
  ['productKey()', random.productKey, /^([B-DF-Z][0-9A-Z]{4}-){3}[B-DF-Z][0-9A-Z]{4}$/],
  ['color()', random.color, /^#[0-9A-F]{6}$/],
])('%s', (_call, draw, form) => {
  for (const text of many(draw)) expect(text).toMatch(form);
});

test('a number between two others, both included', () => {
  expect(new Set(many(() => maxNumber(1, 5)))).toEqual(new Set([1, 2, 3, 4, 5]));
  expect(tools.rand_number_ranged(7, 7)).toBe(7);
  expect(many(() => maxNumber(0, 1e12)).some((drawn) => drawn > 2 ** 32)).toBe(true);
});
