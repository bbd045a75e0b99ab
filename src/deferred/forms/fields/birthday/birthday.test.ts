import { afterEach, expect, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';

afterEach(() => void vi.useRealTimers());

test.each([
  [{}, '02.11.1989', { a: '2.11.1989' }, []],
  [{ min_age: 60 }, null, { a: null }, []],
  [{ required: 1 }, null, { a: '15.6.1990' }, []],
  [{}, '2.11.89', { a: '2.11.89' }, []],
  [{ required: 1, min_age: 18 }, '1989-11-02', { a: '1989-11-02' }, []],
  [{ readonly: 1, required: 1 }, '1989-11-02', { a: '1989-11-02' }, []],
])('%j with the stored %j saves %j and says %j', (column, stored, saved, said) => {
  const { values, errors } = formOf({ a: { type: 'birthday', ...column } }, { data: { a: stored } });
  expect([values(), errors()]).toEqual([saved, said]);
});

test('the proposed day is saved in a new record, and in a stored one once somebody has opened a list', () => {
  expect(formOf({ a: { type: 'birthday' } }).values()).toEqual({ a: '15.6.1990' });
  const { block, values } = formOf({ a: { type: 'birthday' } }, { data: {} });
  expect(values()).toEqual({});
  block('a').find('select')[0].click();
  expect(values()).toEqual({ a: '15.6.1990' });
});

test.each([
  ['4.1.2007', '2025-01-03T22:59Z', ['Minimum age 18']],
  ['4.1.2007', '2025-01-03T23:00Z', []],
  ['29.2.2008', '2026-02-28T12:00Z', ['Minimum age 18']],
  ['29.2.2008', '2026-03-01T12:00Z', []],
])('born on %s, asked in Zurich at %s: %j', (born, now, said) => {
  timezone = 'Europe/Zurich';
  vi.setSystemTime(now);
  const { form, errors } = formOf({ a: { type: 'birthday', min_age: '18' } }, { data: { a: born } });
  form.collect();
  expect(errors()).toEqual(said);
});

test('a day that no calendar has is refused; another choice takes the error away, and is saved', () => {
  const { block, values, errors } = formOf({ a: { type: 'birthday' } }, { data: { a: '31.1.1990' } });
  const choose = (month: string) => block('a').find('[aria-label="Month"]').val(month).trigger('change');
  choose('2');
  expect([values(), errors()]).toEqual([undefined, ['Invalid date']]);
  choose('3');
  expect([errors(), values()]).toEqual([[], { a: '31.3.1990' }]);
});
