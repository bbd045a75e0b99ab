import { afterEach, expect, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

afterEach(() => {
  languages.activeLang = 'en';
});

test.each([
  ['en', {}, '-12a.5', '-12.5', '-12a.5'],
  ['en', {}, '1,250', '1250'],
  ['en', {}, '0,125', '0.125'],
  ['en', {}, '1250,505', '1250.505'],
  ['en', {}, '12,', '12'],
  ['en', {}, '12,50', '12.50'],
  ['en', {}, '1.250,50', '1250.50'],
  ['de', {}, '12,50', '12.50'],
  ['de', {}, '1,250', '1.250'],
  ['de', {}, '-1,250,000.5', '-1250000.5'],
  ['de', {}, '1.250.000', '1250000'],
  ['de', {}, '120.-', '120'],
  ['de', {}, '-1.250,--', '-1250'],
  ['de', {}, '10.0.0.255', '10.0.0.255'],
  ['ar', {}, '١٢٫٥', '12.5'],
  ['fr', { type: 'cash' }, '1.250,50 €', '1250.50', '1250.50 €'],
  ['de', { type: 'numbers', phoneNumber: 1 }, '+41 (44) 123, 45', '+414412345', '+41 (44) 123, 45'],
  ['de', { type: 'numbers', phoneNumber: 1 }, '800.123.456', '800.123.456'],
])(
  'in %s, %j makes %j into %j; the hook hears it with its other signs',
  (language, column, typed, value, heard = value) => {
    languages.activeLang = language;
    const keyUp = vi.fn();
    const { type, values } = formOf({ a: { type: 'number', keyUp, ...column } });
    type('a', typed);
    expect([values(), keyUp.mock.lastCall?.[0]]).toEqual([{ a: value }, heard]);
  },
);

test.each([
  [{ minValue: 10 }, '2', '2', '10'],
  [{ minValue: 10 }, '', '', ''],
  [{ minValue: '0' }, '-3', '-3', '0'],
  [{ minValue: 0 }, '-3', '-3', '-3'],
  [{ maxValue: '100' }, '150', '100', '100'],
  [{ maxValue: -10 }, '-2', '-2', '-10'],
])('with %j, a typed %j shows as %j, and as %j once it is left or saved', (bounds, typed, meanwhile, value) => {
  const column = { type: 'number', ...bounds };
  const { block, type, values } = formOf({ left: column, saved: column, asks: { dependency: [{ saved: 7 }] } });
  const shown = () => ['left', 'saved'].map((key) => block(key).find('input').val());
  type('left', typed);
  type('saved', typed);
  block('left').find('input').trigger('focusout');
  expect(shown()).toEqual([value, meanwhile]);
  expect([values(), shown()]).toEqual([{ left: value, saved: value }, [value, value]]);
});

test('a stored number stays when the focus only passes, or when it is locked', () => {
  const columns = {
    a: { type: 'number', maxValue: 10 },
    b: { type: 'number', minValue: 10, readonly: 1 },
    c: { type: 'number', minValue: 10 },
  };
  const { form, values } = formOf(columns, { data: { a: '12,50', b: 0, c: 0 } });
  form.container
    .find('input')
    .trigger($.Event('keyup', { key: 'Tab' }))
    .trigger($.Event('keyup', { key: 'ArrowLeft' }))
    .trigger('focusout');
  expect(values()).toEqual({ a: '12,50', b: '0', c: '0' });
});

test('the caret stays in place when a sign is taken out', () => {
  const [input] = formOf({ a: { type: 'number' } })
    .block('a')
    .find<HTMLInputElement>('input');
  input.focus();
  input.value = '1x25';
  input.setSelectionRange(2, 2);
  $(input).trigger('keyup');
  expect([input.value, input.selectionStart]).toEqual(['125', 1]);
});
