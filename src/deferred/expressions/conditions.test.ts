import { expect, test } from 'vitest';
import { conditionHolds } from './conditions';

test.each<[unknown, string, unknown, boolean]>([
  ['', 'equal', '0', true],
  [null, 'equal', 0, true],
  ['0', 'equal', '', true],
  [true, 'equal', '1', true],
  ['a', 'equal', 'b', false],
  [0, 'equal', undefined, false],
  [undefined, 'is_not', '', false],
  ['Room 12', 'contains', 12, true],
  [['a', 'b'], 'contains', 'a', true],
  [['12'], 'contains', 12, false],
  [123, 'contains', 2, false],
  ['12 kg', 'greater_than', '9', true],
  ['9', 'smaller_than', '12', true],
  ['9', 'greater_or_equal', 9, true],
  ['abc', 'greater_than', 1, false],
  ['abc', 'smaller_or_equal', 1, false],
])('%j %s %j: %s', (value, operator, comparison, holds) => {
  expect(conditionHolds(operator, value, comparison)).toBe(holds);
});

test.each(['between', 'constructor'])('the unknown operator %s throws', (operator) => {
  expect(() => conditionHolds(operator, 1, 1)).toThrow(operator);
});
