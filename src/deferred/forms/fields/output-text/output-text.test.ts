import { expect, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/forms';

test.each([
  ['<b onclick="go()">Note</b>', '<b onclick="go()">Note</b>'],
  [{ en: 'Welcome', de: 'Willkommen' }, 'Welcome'],
  [() => ({ en: 'Welcome', de: 'Willkommen' }), 'Welcome'],
  ['eval: column.col + " of <i>" + form.data.guest + "</i>"', 'note of <i>Eve<img src="x"></i>'],
])('shows %j, and is no part of the values', (value, markup) => {
  const data = { guest: 'Eve<img src=x onerror=alert(1)>' };
  const { block, values } = formOf({ note: { type: 'output_text', value } }, { data });
  expect(block('note').find('.vrel-form-output').html()).toBe(markup);
  expect(values()).toStrictEqual({});
});

test('an element is shown as it is, with its click', () => {
  const pressed = vi.fn();
  const button = vrel.ele.btn('', 'Choose', pressed);
  const { block } = formOf({ picker: { type: 'output_text', value: button } });
  block('picker').find('.vrel-form-output > *')[0].click();
  expect(pressed).toHaveBeenCalledOnce();
});
