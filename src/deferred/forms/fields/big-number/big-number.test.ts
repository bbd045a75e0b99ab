import { expect, test } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

test.each([
  [{}, undefined, '-', 1],
  [{ minVal: '5' }, undefined, '+--', 5],
  [{ maxVal: '3' }, '2', '+++-', 2],
  [{ minVal: 5 }, 3, '---', 1],
  [{}, 0, '', 0],
  [{}, 'many', '+', 2],
])('%j with the stored %j counts %j to %i', (column, stored, presses, value) => {
  const { block, values } = formOf({ a: { type: 'bigNumber', ...column } }, { data: { a: stored } });
  for (const sign of presses)
    block('a')
      .find(`[aria-label="${sign === '+' ? 'One more' : 'One less'}"]`)
      .trigger('click');
  expect(values()).toEqual({ a: value });
});

test('a field that depends on the count follows it', () => {
  const { block, values } = formOf({ a: { type: 'bigNumber' }, second: { dependency: [{ a: 2 }] } });
  expect(values()).toEqual({ a: 1 });
  block('a').find('.kesto-form-bigNumber-plus').trigger('click');
  expect(values()).toEqual({ a: 2, second: '' });
});
