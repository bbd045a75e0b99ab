import { expect, test, vi } from 'vitest';
import { drawn, formOf } from '../../../../journeys/support/unit/forms';
import type { Column, Columns, Values } from '../definition';
import type { Form } from '../form';

test.each<[column: Column, error: string, right: string[], wrong: string[]]>([
  [{ required: '1' }, 'Required', ['0'], ['']],
  [{ maxlength: '3' }, 'Too long value', ['abc'], ['abcd']],
  [{ validate: 'email' }, 'Invalid E-Mail Address', ['a@b', ''], ['a.b']],
  [{ validate: 'ip_address' }, 'Invalid IP-Address', ['10.0.0.255'], ['10.0.0.256', '10.0.0']],
  [{ validate: 'port' }, 'Invalid Port', ['1', '65535'], ['0', '65536', 'x']],
  [{ validate: 'oto_id' }, 'Invalid OTO-ID', ['WP.1.2.3.xxx'], ['C.1.2.3.4', 'A.1.xxx.3.4', 'A.1.2.3']],
  [{ validate: 'one_char' }, 'At least one character', ['a'], ['  ']],
  [{ validate: 'three_chars' }, 'At least three characters', ['abc'], [' ab ']],
  [{ validate: 'phone_number' }, 'Invalid phone number. Eg: +1000000000', [' +41-7912 '], ['0791234567', '+4179']],
  [{ validate: 'quarter_hours' }, 'Invalid hours. Only quarter-hourly allowed.', ['1.25', '1.5', '2', 'x'], ['1.3']],
  [{ validate: 'min_1' }, 'At least 1', ['1', 'x'], ['0.5']],
  [{ validate: 'google_maps' }, 'Click an address from the search', [], ['Seeweg 4']],
])('%j says "%s"', (column, error, right, wrong) => {
  const { type, values, errors } = formOf({ a: column });
  const said = [...right, ...wrong].map((text) => {
    type('a', text);
    return values() ? '' : errors().join();
  });
  expect(said).toEqual([...right.map(() => ''), ...wrong.map(() => error)]);
});

test.each<[Column, start: string, end: string, passes: boolean]>([
  [{}, '9', '10', true],
  [{}, '9', '9', false],
  [{}, '', '1', true],
  [{ validate_bigger_then_is_hours: true }, '9:30', '9:45', true],
  [{ validate_bigger_then_is_date: true }, '28.02.2026', '01.03.2026 08:00', true],
  [{ type: 'date', return_UTC_timestamp: 1, validate_bigger_then_is_date: 1 }, '28.02.2026', '01.03.2026', true],
  [{ type: 'date', return_UTC_timestamp: 1, validate_bigger_then_is_date: 1 }, '28.02.2026', '27.02.2026', false],
  [{ type: 'time', selected_is_seconds: 1, validate_bigger_then_is_hours: 1 }, '9:30', '09:45', true],
  [{ type: 'time', selected_is_seconds: 1, validate_bigger_then_is_hours: 1 }, '9:30', '09:15', false],
  [{ validate_bigger_then: 'missing' }, '9', '10', false],
])('with %j, after %s in an earlier step, %s passes: %s', (column, start, end, passes) => {
  const groups = { one: { collection: ['start'] }, two: { collection: ['end'] } };
  const columns = { start: {}, end: { validate: 'bigger_then', validate_bigger_then: 'start', ...column } };
  const { values } = formOf(columns, { groups, step_system: true, data: { start, end } });
  $('[data-group-id="two"]').trigger('click');
  expect(!!values()).toBe(passes);
});

const BY_DATE = { type: 'datetime', validate_bigger_then_is_date: 1 };

test.each<[string, start: Column, end: Column, values: [start: unknown, end: unknown], passes: boolean]>([
  ['a later time', { type: 'datetime' }, BY_DATE, ['28.02.2026 18:00', '28.02.2026 09:00'], false],
  ['a choice', { type: 'select', values: { 5: 'Few', 10: 'Many' } }, {}, [10, 9], false],
  ['a count', { type: 'bigNumber' }, {}, [10, 9], false],
  ['no date', { type: 'date', allow_no_date: 1 }, BY_DATE, [null, '28.02.2026 09:00'], true],
  ['a lock', { onNull: { '0_is_null': 1 } }, {}, [0, -5], true],
  ['a hidden column', { dependency: [{ end: 'x' }] }, {}, [9, 5], true],
])('after %s as its start an end is compared with the value of that column, if it has one', (_what, ...row) => {
  const [start, end, [from, until], passes] = row;
  const columns = { start, end: { validate: 'bigger_then', validate_bigger_then: 'start', ...end } };
  expect(!!formOf(columns, { data: { start: from, end: until } }).values()).toBe(passes);
});

test.each<[columns: (end: Column) => Columns, data: Values, passes: boolean]>([
  [(end) => ({ end }), { start: 9, end: 10 }, true],
  [(end) => ({ end }), { start: 11, end: 10 }, false],
  [(end) => ({ end }), { start: null, end: 10 }, true],
  [(end) => ({ end }), { end: 10 }, false],
  [(end) => ({ stay: { type: 'json', jsonData: drawn({ end }) } }), { stay: '{"start":11,"end":10}' }, false],
  [(end) => ({ stay: { type: 'json', jsonData: drawn({ end }) } }), { stay: '{"start":9,"end":10}', start: 11 }, true],
])('a start that the form leaves out is the stored one: %o with %j passes: %s', (columns, data, passes) => {
  const end = { validate: 'bigger_then', validate_bigger_then: 'start' };
  expect(!!formOf(columns(end), { data }).values()).toBe(passes);
});

test('an end in a repeated entry is compared with its own start', () => {
  const columns = drawn({ start: {}, end: { validate: 'bigger_then', validate_bigger_then: 'start' } });
  const entry = (form: Form, start: number, end: number) => {
    form.override_current_values = { start, end };
    return form.steps.cols(columns, 2, vrel.ele.div('rows-entry'));
  };
  kesto_register_form_type(
    'hours',
    (form: Form) => vrel.ele.div('', [entry(form, 11, 14), entry(form, 18, 17)]),
    (form: Form) => form.steps.collect_data(form.form_collect.current, 2),
  );
  const { values, block } = formOf({ hours: { type: 'hours' } });
  values();
  expect(Array.from(block('end'), (end) => end.matches('.has-error'))).toEqual([false, true]);
});

test('where nothing is required, an empty field meets no validator', () => {
  const { values } = formOf({ a: { required: 1, validate: 'email' } }, { disable_required: 1 });
  expect(values()).toEqual({ a: '' });
});

test.each<[Column, unknown, boolean]>([
  [{ multilanguage: 1 }, '{"en":"","de":"Suppe"}', true],
  [{ multilanguage: 1 }, '{"en":""}', false],
  [{ type: 'boolean' }, 0, false],
  [{ type: 'photo_upload', multiple: true }, '[]', false],
  [{ type: 'signature' }, '', true],
  [{ type: 'select' }, null, false],
])('a required %j with %j passes: %s', (column, value, passes) => {
  expect(formOf({}).form.form_validate.required.validate(column, value)).toBe(passes);
});

test('a validator of a plug-in replaces the one of its name, and an unknown one lets all pass', () => {
  const warned = vi.spyOn(console, 'warn').mockReturnValue();
  const { values, errors } = formOf({ a: { validate: 'email' }, b: { validate: 'odd' } }, { data: { a: 'a@b', b: 1 } });
  kesto_register_form_validation('email', {
    validate: (_column, text) => text.endsWith('.ch'),
    text: { de: 'Nur .ch' },
  });
  expect([values(), errors(), warned.mock.calls]).toEqual([
    undefined,
    ['Nur .ch'],
    [['missing validation type <odd>']],
  ]);
  warned.mockRestore();
});
