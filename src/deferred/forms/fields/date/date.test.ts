import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { drawn, formOf } from '../../../../../journeys/support/unit/forms';
import type { Column } from '../../definition';

const seconds = (text: string) => String(Date.parse(text) / 1000);
const days = () => $('.picker [data-vc-date] > :enabled');

function choose(block: JQuery, day: string): void {
  block.find('.datepicker').trigger('click');
  $(`.picker [data-vc-date="${day}"] > button`)[0].click();
}

/** It is Friday, 16 January 2026, 10:07 for the owner. */
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-01-16T10:07+01:00') });
  vi.stubGlobal('matchMedia', () => ({}));
  timezone = 'Europe/Zurich';
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const AS_SECONDS = { return_UTC_timestamp: true };
/** In that night it was 02:30 twice. */
const FIRST_OF_TWO = seconds('2025-10-26T02:30:45+02:00');

test.each<[Column, unknown, unknown]>([
  [{}, undefined, '16.01.2026'],
  [AS_SECONDS, 0, seconds('2026-01-16T00:00+01:00')],
  [{}, '28.02.2022', '28.02.2022'],
  [AS_SECONDS, 'soon', 'soon'],
  [AS_SECONDS, 1768649400000, 1768649400000],
  [AS_SECONDS, seconds('2022-02-28T08:05+01:00'), seconds('2022-02-28T08:05+01:00')],
  [{ type: 'datetime' }, 'some day soon', 'some day soon'],
  [{ type: 'timestamp' }, seconds('2022-02-28T23:30Z'), '01.03.2022'],
  [{ type: 'timestamp', with_time: 1 }, seconds('2022-02-28T23:30Z'), '01.03.2022 00:30'],
  [{ type: 'datetime' }, '', '16.01.2026 10:15'],
  [{ type: 'datetime', ...AS_SECONDS }, '28.02.2022 08:05', seconds('2022-02-28T08:05+01:00')],
  [{ type: 'datetime', ...AS_SECONDS, max_time: '10:00' }, FIRST_OF_TWO, FIRST_OF_TWO],
  [{ allow_no_date: 1 }, null, null],
  [{ allow_no_date: 1 }, '', null],
  [{ type: 'datetime', allow_no_date: 1 }, '0', null],
  [{ allow_no_date: 1, default_no_date: 1 }, '28.02.2022', '28.02.2022'],
  [{ allow_now: 1, default_now: 1, min_days: 3 }, '', '16.01.2026'],
  [{ type: 'datetime', allow_now: 1, default_now: 1 }, undefined, '16.01.2026 10:07'],
  [{ type: 'datetime', allow_now: 1, allow_no_date: 1, default_now: 1 }, undefined, null],
])('a column %j with the stored %j collects %j', (column, stored, value) => {
  expect(formOf({ a: { type: 'date', ...column } }, { data: { a: stored } }).values()).toEqual({ a: value });
});

test.each<[Column, string, string]>([
  [{}, '16.01.2026', '1 to 31'],
  [{ min_days: '2', max_days: 5, min_date: seconds('2026-01-02T12:00Z') }, '18.01.2026', '18 to 21'],
  [{ min_date: seconds('2026-01-02T23:00Z'), max_date: seconds('2026-01-20T23:00Z') }, '03.01.2026', '3 to 21'],
  [{ max_days: -5 }, '11.01.2026', '1 to 11'],
  [{ max_days: -5, disable_days: '6' }, '10.01.2026', '1 to 10'],
  [{ min_workdays: 1, min_days: 9 }, '19.01.2026', '19 to 31'],
  [{ min_workdays: 1, disable_days: 0 }, '20.01.2026', '20 to 31'],
  [{ min_workdays: 1, disable_days: '0, 1,5' }, '21.01.2026', '21 to 30'],
  [{ min_workdays: 1, disable_days: '0,1,2,3,4,5,6' }, '19.01.2026', ' to '],
  [{ disable_days: '4,5', min_date: '0' }, '18.01.2026', '1 to 29'],
])('a column %j proposes %s, and offers the days %s', (column, proposed, offered) => {
  const { block, values } = formOf({ a: { type: 'date', ...column } });
  const input = block('a').find('input').trigger('click');
  expect([
    values()?.a,
    `${days().first().prop('innerText') ?? ''} to ${days().last().prop('innerText') ?? ''}`,
  ]).toEqual([proposed, offered]);
  input.trigger('click');
});

test('a stored 0 stays until somebody chooses a day, and be it the one that is proposed', () => {
  const all = { type: 'json', jsonData: drawn({ a: { type: 'date' } }) };
  const { block, values } = formOf({ all }, { data: { all: '{"a":0}' } });
  expect(values()).toEqual({ all: '{"a":0}' });
  choose(block('a'), '2026-01-16');
  expect(values()).toEqual({ all: '{"a":"16.01.2026"}' });
});

test('"now" is this very hour, also in the night in which it comes twice', () => {
  vi.setSystemTime(Number(FIRST_OF_TWO) * 1000);
  const { values } = formOf({ a: { type: 'datetime', allow_now: 1, default_now: 1, ...AS_SECONDS } });
  expect(values()).toEqual({ a: seconds('2025-10-26T02:30+02:00') });
});

test('a day that is "NOW" by default begins at midnight: a stay needs a night', () => {
  const end = { defaultValue: 'NOW', validate: 'bigger_then', validate_bigger_then: 'start' };
  const { block, values } = formOf({
    start: { type: 'date', ...AS_SECONDS },
    end: { type: 'date', ...AS_SECONDS, ...end },
  });
  expect(values()).toBeUndefined();
  choose(block('end'), '2026-01-17');
  expect(values()?.end).toBe(seconds('2026-01-17T00:00+01:00'));
});

test('so many days ahead are those of the calendar, also in the night in which the clocks are changed', () => {
  vi.setSystemTime('2026-03-28T22:30Z');
  expect(formOf({ a: { type: 'date', min_days: 1 } }).values()).toEqual({ a: '29.03.2026' });
});

test('working days are those of the owner, also where the device is a day behind', () => {
  const device = { ...Intl.DateTimeFormat().resolvedOptions(), timeZone: 'Pacific/Pago_Pago' };
  vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockReturnValue(device);
  expect(formOf({ a: { type: 'date', min_workdays: 1 } }).values()).toEqual({ a: '19.01.2026' });
});

test.each([
  [false, 1],
  [true, 2],
])('with trigger_change_always %s, the same day chosen twice is told %i times', (always, count) => {
  const onClick = vi.fn();
  const { form, block } = formOf(
    { a: { type: 'date', onClick, trigger_change_always: always } },
    { trigger_on_change: true },
  );
  form.onChange = vi.fn();
  choose(block('a'), '2026-01-20');
  choose(block('a'), '2026-01-20');
  expect(form.onChange).toHaveBeenCalledTimes(count);
  expect(onClick.mock.calls).toEqual(Array(count).fill([]));
});

test('a day whose time has passed is refused until it has a new one, or "now" is ticked', () => {
  const column = { type: 'datetime', allow_now: 1, ...AS_SECONDS };
  const { block, values, errors } = formOf({ a: column }, { data: { a: seconds('2026-01-20T09:00+01:00') } });
  choose(block('a'), '2026-01-16');
  expect([values(), errors()]).toEqual([undefined, ['Choose a time']]);
  block('a').find('.checkable').trigger('click');
  expect([errors(), values()]).toEqual([[], { a: seconds('2026-01-16T10:07+01:00') }]);

  block('a').find('.checkable').trigger('click');
  expect(values()).toBeUndefined();
  block('a').find('.timepicker').trigger('click');
  $('.picker-time')
    .filter((_place, option) => option.textContent === '18:30')
    .trigger('click');
  expect([errors(), values()]).toEqual([[], { a: seconds('2026-01-16T18:30+01:00') }]);
});

test('the filters of a table empty the inputs, and read them after each pick', () => {
  const { block, values } = formOf({ a: { type: 'datetime', no_time_modification: true } });
  block('a').find('input').val('');
  expect(values()).toEqual({ a: '' });
  choose(block('a'), '2026-01-16');
  expect(values()).toEqual({ a: '16.01.2026' });
});

test('a locked field keeps its value, box and all', () => {
  const { block, values } = formOf(
    { a: { type: 'date', readonly: 1, allow_no_date: 1 } },
    { data: { a: '28.02.2022' } },
  );
  for (const control of block('a').find('input, .checkable')) control.click();
  expect([$('.picker').length, values()]).toEqual([0, { a: '28.02.2022' }]);
});
