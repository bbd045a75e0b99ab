import { expect, test } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

test.each([
  ['1', 1],
  [true, 1],
  ['true', 0],
  [null, 0],
])('a stored %j is %i', (stored, value) => {
  expect(formOf({ a: { type: 'boolean' } }, { data: { a: stored } }).values()).toEqual({ a: value });
});

test('a tap on its icon or a value from outside switches it, unless it is disabled', () => {
  const { form, block, values } = formOf({ a: { type: 'boolean' }, b: { type: 'boolean', disabled: 1 } });
  for (const key of ['a', 'b', 'a', 'b']) form.form_setValue(key, 1);
  expect(values()).toEqual({ a: 1, b: 0 });
  block('a').find('i').trigger('click');
  expect([values(), block('a').find('[role="switch"]').attr('aria-checked')]).toEqual([{ a: 0, b: 0 }, 'false']);
});
