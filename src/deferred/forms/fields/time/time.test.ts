import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { formOf } from '../../../../../journeys/support/unit/forms';
import type { Column } from '../../definition';

/** The device is in New York, where summer time began this morning; for the owner it is 10:07. */
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-03-08T10:07+01:00') });
  timezone = 'Europe/Zurich';
  const device = { ...Intl.DateTimeFormat().resolvedOptions(), timeZone: 'America/New_York' };
  vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockReturnValue(device);
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

test.each<[Column, unknown, string, unknown]>([
  [{}, undefined, '10:15', '10:15'],
  [{ min_time: '08:30' }, '', '08:30', '08:30'],
  [{ min_time: '08:30' }, '07:10', '07:10', '07:10'],
  [{}, Date.parse('2026-07-01T10:20Z') / 1000, '12:20', '12:20'],
  [{ selected_is_seconds: 1 }, '37200', '10:20', 37200],
  [{ selected_is_seconds: 1 }, 0, '00:00', 0],
  [{ when_0_return_24: 1 }, '00:00', '00:00', '24:00'],
  [{ when_0_return_24: 1, selected_is_seconds: 1 }, 86400, '24:00', 86400],
  [{ convert_selected_to_UTC: 1 }, '02:00', '21:00', '02:00'],
  [{ convert_selected_to_UTC: 1, selected_is_seconds: 1 }, 57600, '12:00', 57600],
])('a column %j shows the stored %j as %s, and collects %j', (column, stored, shown, value) => {
  const { block, values } = formOf({ a: { type: 'time', ...column } }, { data: { a: stored } });
  expect([block('a').find('input').val(), values()]).toEqual([shown, { a: value }]);
});

test('a time that is chosen on the device is told, and collected in UTC', () => {
  const column = { type: 'time', convert_selected_to_UTC: 1, interval: 30 };
  const { form, block, values } = formOf({ a: column }, { data: { a: '16:00' }, trigger_on_change: true });
  form.onChange = vi.fn();
  block('a').find('input').trigger('click');
  $('.picker-time')
    .filter((_place, option) => option.textContent === '21:30')
    .trigger('click');
  expect(form.onChange).toHaveBeenCalledOnce();
  expect(values()).toEqual({ a: '01:30' });
});
