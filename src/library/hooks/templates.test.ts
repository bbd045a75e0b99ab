import { expect, test, vi } from 'vitest';

const add = (letter: string) => (text: string) => text + letter;

test('an element passes through the extensions of its template', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  expect(kesto_call_templates('station', 'requests', 'x')).toBe('x');
  kesto_extend_template('station', 'requests', 'a', add('old'));
  kesto_extend_template('station', 'requests', 'b', () => {
    throw new Error('no');
  });
  kesto_extend_template('station', 'requests', 'c', add('c'), '', null, ['receipt']);
  kesto_extend_template('station', 'requests', 'a', add('a'));
  kesto_extend_template('station', 'requests', 'silent', () => {});
  expect(kesto_call_templates('station', 'requests', 'x')).toBe('xac');
  expect(warn).toHaveBeenCalledTimes(1);
  expect(kesto_call_templates('station', 'requests', 'x', { templateSource: 'receipt' })).toBe('xa');
  expect(kesto_call_templates('station', 'requests', 'x', { key: 'c' })).toBe('xc');
  expect(kesto_call_templates('station', 'requests', 'x', { key: 'none' })).toBe('x');
  warn.mockRestore();
});

test('an extension may put an element of its own in the place of another, or of none', () => {
  const own = $('<p>');
  kesto_extend_template('station', 'card', 'own', () => own);
  for (const given of [$('<div>'), null]) expect(kesto_call_templates('station', 'card', given)).toBe(own);
});

test('extensions can add lines to a receipt', () => {
  Object.assign(globalThis, { format: { price: (amount: number) => amount.toFixed(2) }, qk_currency: 'CHF' });
  kesto_extend_template('station', 'lines', 'a', (element, { newRow }) =>
    element.append(newRow('Large', '3'), newRow('Free', 0), newRow('Note')),
  );
  const rows = kesto_call_templates('station', 'lines', $('<div>')).children().get() as HTMLElement[];
  expect(rows.map((row) => row.textContent)).toEqual([' Large3.00 CHF', ' Free', ' Note']);
  expect(rows.map((row) => row.querySelector('.mobile-price-col')?.getAttribute('data-single-price'))).toEqual([
    '3',
    '0',
    null,
  ]);
});

test('a colour setting is kept by all that it colours', () => {
  kesto_register_custom_color(['a', 'b'], ['.x', '.y'], '', 'color');
  kesto_register_custom_color(['a', 'b'], ['.x', '.y'], '', 'color', true);
  kesto_register_custom_color('a', '.x', [], ['color', 'border']);
  expect(Object.keys(window.$KESTO_REGISTER_CUSTOM_COLOR ?? {})).toEqual(['a,b.x,.ycolor', 'acolor,border']);
});
