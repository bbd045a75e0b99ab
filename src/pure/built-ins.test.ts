import { expect, test } from 'vitest';

test('texts and dates have further methods, which no loop over members meets', () => {
  expect(['abc'.hashCode(), ''.hashCode(), 'menu.pdf'.hashCode()]).toEqual([96354, 0, -604903453]);
  expect(['AB'.toCharCodes(), 'AB'.toCharCodes(true), ''.toCharCodes(), ''.toCharCodes(true)]).toEqual([
    '65.66',
    131,
    '',
    0,
  ]);
  expect('soup'.capitalize()).toBe('Soup');
  const date = new Date(2026, 0, 31, 12);
  expect(date.addDays(-31).toDateString()).toBe('Wed Dec 31 2025');
  expect(date.getDate()).toBe(31);
  for (const value of [new String('a'), date, CanvasRenderingContext2D.prototype]) {
    const names = [];
    for (const name in value) names.push(name);
    expect(names.filter((name) => name !== '0')).toEqual([]);
  }
});
