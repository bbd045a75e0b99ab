/*
 * Draws a hidden field for each row of the table and checks what it collects and whether its block
 * is out of sight, which a show_text prevents.
 */
import { expect, test } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

test.each([
  [{}, 'kept', /^kept$/, true],
  [{}, [{ id: 7 }], /^\[{"id":7}]$/, true],
  [{}, 'randomString(5)', /^\w{8}$/, true],
  [{ create_id: true }, null, /^\w{15}$/, true],
  [{ show_text: 'or' }, '', /^$/, false],
])('%j with the stored %j gives %s, out of sight: %s', (column, stored, value, isHidden) => {
  const { values, block } = formOf({ a: { type: 'hidden', ...column } }, { data: { a: stored } });
  expect([values()?.a, block('a').is('.force-hide')]).toEqual([expect.stringMatching(value), isHidden]);
});
