import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';

const { colors, nameToClass } = vrel.classes;

test('a name has one colour, by its first letter', () => {
  expect(['Anna', 'ann', 'Zoe', 'küche', '', null, '7 Eleven', 'Öl'].map(nameToClass)).toEqual([
    'button-dark',
    'button-dark',
    'button-hot',
    'alert-kesto-1',
    undefined,
    undefined,
    undefined,
    undefined,
  ]);
});

test('the style sheet gives every class colours that can be read', () => {
  const sheet = readFileSync('src/library/core/classes.css', 'utf8');
  const rules = [...sheet.matchAll(/\.([\w-]+) \{([^}]+)\}/g)].map(([, name, body]) => ({ name, body }));
  expect(rules.map(({ name }) => name)).toEqual(Object.keys(colors).filter((name) => name !== 'no-color'));
  for (const { name, body } of rules) {
    const [text, ...fills] = (body.match(/#\w+/g) ?? []).map(brightness).reverse();
    for (const fill of fills)
      expect((Math.max(text, fill) + 0.05) / (Math.min(text, fill) + 0.05), name).toBeGreaterThanOrEqual(4.5);
  }
});

/** Relative luminance, as the accessibility guidelines define it. */
function brightness(colour: string): number {
  const digits = colour.length === 4 ? colour.replace(/\w/g, '$&$&') : colour;
  const [red, green, blue] = [1, 3, 5].map((place) => {
    const part = Number.parseInt(digits.slice(place, place + 2), 16) / 255;
    return part <= 0.04045 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}
