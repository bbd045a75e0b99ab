/*
 * Taps icons in turn and checks the collected text, the number of lit icons and a second field
 * that depends on the rating.
 */
import { expect, test } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

test.each([
  [null, [], '', 0],
  [3, [], '3', 3],
  [3, [5, 2], '2', 2],
])('stored %j and tapped at %j, it gives %j', (stored, taps, value, rated) => {
  const columns = { a: { type: 'iconrating' }, why: { dependency: [{ a: 2 }] } };
  const { block, values } = formOf(columns, { data: { a: stored } });
  for (const rating of taps) block('a').find(`[data-value="${rating}"] i`).trigger('click');
  // The field why needs a rating of 2: with 3 it is left out.
  expect(values()).toEqual({ a: value, why: value === '2' ? '' : undefined });
  expect([block('a').find('.ratingicon').length, block('a').find('.error-yellow').length]).toEqual([5, rated]);
});
