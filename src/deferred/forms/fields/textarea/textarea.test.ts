import { expect, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

test.each([
  ['a<br></textarea><b>&amp;', 'a\n</textarea><b>&amp;', 'a<br></textarea><b>&amp;'],
  ['a\r\nb', 'a\nb', 'a<br>b'],
  ['[]', '', ''],
  [0, '0', '0'],
  [null, '', ''],
])('the stored %j shows as %j and comes back as %j', (stored, shown, value) => {
  const { block, values } = formOf({ a: { type: 'textarea' } }, { data: { a: stored } });
  expect([block('a').find('textarea').val(), values()]).toEqual([shown, { a: value }]);
});

test('a pasted text reaches the hook as it will be stored, and takes the error away', () => {
  const keyUp = vi.fn();
  const { block, values, errors } = formOf({ a: { type: 'textarea', required: 1, keyUp } });
  expect([values(), errors()]).toEqual([undefined, ['Required']]);
  block('a').find('textarea').val('a\nb').trigger('input');
  expect([keyUp.mock.lastCall?.[0], errors()]).toEqual(['a<br>b', []]);
});

test('a key that brings text is a change, and one that only passes is none', () => {
  const { form, block, values } = formOf({ a: { type: 'textarea', multilanguage: 1 } });
  Object.assign(form, { triggerOnChange: true, onChange: vi.fn() });
  const area = block('a').find('textarea').val('Soup');
  for (const key of ['p', 'Tab']) area.trigger($.Event('keyup', { key }));
  expect(form.onChange).toHaveBeenCalledOnce();
  expect(values()).toEqual({ a: '{"en":"Soup"}' });
});

test('a rich text stays out of a save until its editor stands, or has failed to come', async () => {
  const load = vi.spyOn(vrel, 'require').mockImplementation(() => {});
  const { values } = formOf({ a: { type: 'textarea', tiny: 1, icon: 'ion-edit' } }, { data: { a: 'a<br>b' } });
  expect(values()).toEqual({});
  (load.mock.calls[0][4] as () => void)();
  await vi.waitFor(() => expect(values()).toEqual({ a: 'a<br>b' }));
});
