import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { type Colour, contrast } from '../../pure/colours';
import { parseColour } from '../ui/read-colour';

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

test('every class has colours that can be read', () => {
  const read = (sheet: string) => readFileSync(`src/library/${sheet}.css`, 'utf8');
  const [fixed, ofBusiness] = [read('core/classes'), read('ui/elements/button')];
  for (const name of Object.keys(colors).filter((name) => name !== 'no-color')) {
    const rule = new RegExp(`\\.${name} \\{([^}]+)\\}`).exec(fixed)?.[1];
    if (!rule) {
      expect(ofBusiness).toMatch(new RegExp(`\\.${name}[ ,]`));
      continue;
    }
    const [text, ...fills] = (rule.match(/#\w+/g) ?? []).map((colour) => parseColour(colour) as Colour).reverse();
    expect(fills.length, name).toBeGreaterThan(0);
    for (const fill of fills) expect(contrast(text, fill), name).toBeGreaterThanOrEqual(4.5);
  }
});
