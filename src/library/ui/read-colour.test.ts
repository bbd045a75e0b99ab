import { expect, test } from 'vitest';
import { BLACK, writeColour } from '../../pure/colours';
import { parseColour } from './read-colour';

globalThis.$KESTO_COLOR_PICKER_INDEX = { 1: '#1b1b1b' };

test.each([
  ['#1b1b1bff', '#1b1b1b'],
  ['#111f', '#111111'],
  [' Navy ', '#000080'],
  ['hsl(220, 30%, 12%)', '#151c28'],
  ['rgb(20 20 28 / 100%)', '#14141c'],
  ['color(srgb 0 0 0.5)', '#000080'],
  ['var(--color-picker-1)', '#1b1b1b'],
  ['var(--color-picker-2)', undefined],
  ['darkish', undefined],
  ['', undefined],
  [undefined, undefined],
])('%s is the colour %s', (text, colour) => {
  const read = parseColour(text);
  expect(read && writeColour(read)).toBe(colour);
});

test('what lets something through is mixed with what lies below', () => {
  const half = 'rgba(255, 0, 0, 0.5)';
  expect(parseColour(half)).toEqual([255, 127.5, 127.5]);
  expect(parseColour(half, BLACK)).toEqual([127.5, 0, 0]);
  expect(parseColour('transparent')).toBeUndefined();
  expect(parseColour('transparent', BLACK)).toEqual(BLACK);
});
