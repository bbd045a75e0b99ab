import { expect, test } from 'vitest';
import { contrast, parseColour } from '../../pure/colours';
import { colourTokens } from './tokens';

const apart = (one: string, other: string): number => contrast(parseColour(one) as any, parseColour(other) as any);

test.each([
  ['no settings', {}],
  ['warm paper', { mobile_color: '#0f3d4c', background: '#f6f3ee', 'button-green': '#1f7a5a' }],
  ['a pale main colour', { mobile_color: '#ffe14d', 'button-blue': '#8ad', 'button-blue-f': '#fff' }],
  ['a dark ground', { mobile_color: '#3b3b58', background: '#14141c', 'button-red': '#7a1010' }],
  ['grey on grey', { mobile_color: '#777', background: 'rgb(120, 120, 120)', 'social-head': '#808080' }],
])('everything can be read: %s', (_name, settings) => {
  const token = colourTokens(settings);
  const pairs = [
    ['ink', 'ground', 4.5],
    ['ink', 'surface', 4.5],
    ['soft', 'ground', 4.5],
    ['soft', 'surface', 4.5],
    ['edge', 'ground', 2.5],
    ...['main', 'bar', 'accent', 'go', 'calm', 'stop'].map((name) => [`on-${name}`, name, 4.5]),
    ...['main', 'go', 'calm', 'stop'].map((name) => [`${name}-word`, 'surface', 4.5]),
  ] as [string, string, number][];
  const unreadable = pairs.filter(([one, other, wanted]) => apart(token[`--${one}`], token[`--${other}`]) < wanted);
  expect(unreadable).toEqual([]);
});

test('a transparent ground is not taken for a black one', () => {
  expect(colourTokens({ background: 'rgba(0, 0, 0, 0)' })).toEqual(colourTokens({}));
  expect(parseColour('rgba(10, 20, 0, 0.5)')).toEqual([10, 20, 0]);
});
