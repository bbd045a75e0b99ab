import { expect, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

test.each([
  [{}, ' <b>"Tom"</b> ', ' <b>"Tom"</b> '],
  [{}, 'Quay 4\r\nZurich', 'Quay 4\r\nZurich'],
  [{}, '[]', ''],
  [{}, { en: 'Soup' }, ''],
  [{ validate: 'email' }, ' mira@example.com ', 'mira@example.com'],
])('%j gives the stored %j back as %j', (column, stored, value) => {
  expect(formOf({ a: column }, { data: { a: stored } }).values()).toEqual({ a: value });
});

test('its hook hears of each key once, and of text that comes without one', () => {
  const { form, block } = formOf({
    a: { keyUp: 'input.attr("data-heard", (input.attr("data-heard") || "") + value)' },
  });
  Object.assign(form, { triggerOnChange: true, onChange: vi.fn() });
  const [input] = block('a').find('input').val('a');
  for (const name of ['keydown', 'input', 'keyup']) input.dispatchEvent(new KeyboardEvent(name, { key: 'a' }));
  $(input).val('pasted').trigger('input');
  expect(input.dataset.heard).toBe('apasted');
  expect(form.onChange).toHaveBeenCalledTimes(2);
});

test('a capital counts also when Shift goes up before its letter', () => {
  const { form, block } = formOf({ a: {} });
  Object.assign(form, { triggerOnChange: true, onChange: vi.fn() });
  const [input] = block('a').find('input').val('A');
  for (const press of ['keydown Shift', 'keydown A', 'keyup Shift', 'keyup a']) {
    const [name, key] = press.split(' ');
    input.dispatchEvent(new KeyboardEvent(name, { key }));
  }
  expect(form.onChange).toHaveBeenCalledOnce();
});

test('a hook that fails takes neither the field nor the change with it', () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const { form, type, values } = formOf({ a: { multilanguage: 1, keyUp: 'nobody.listens()' } });
  Object.assign(form, { triggerOnChange: true, onChange: vi.fn() });
  type('a', 'Soup');
  expect(values()?.a).toContain('Soup');
  expect(form.onChange).toHaveBeenCalledOnce();
});

test('a counter cuts what is typed, but not a stored text that the focus only passes, or that is copied', () => {
  const { block, type, values, form } = formOf({ a: { counter: 4 } }, { data: { a: 'Lemonade' } });
  const counter = block('a').find('.input-counter');
  for (const key of ['Tab', 'c', 'Control'])
    block('a').find('input').trigger($.Event('keydown', { key })).trigger($.Event('keyup', { key }));
  expect(counter.text()).toBe('8/4');
  type('a', 'Lemonades');
  expect([counter.text(), values()]).toEqual(['4/4', { a: 'Lemo' }]);
  type('a', 'Tea🍋');
  expect(values()).toEqual({ a: 'Tea' });
  form.form_setValue('a', 'Ei');
  expect(counter.text()).toBe('2/4');
});
