import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const { timestamp, clock, decimal, seconds, output, date } = time;
const { fromDate } = date.convert;
const at = (text: string) => Date.parse(text) / 1000;
const HOUR = 3600;

/** The owner sits in New York, the device in Zurich; it is a Friday noon there. */
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2024-03-08T11:00:00Z') });
  timezone = 'America/New_York';
  const device = { ...Intl.DateTimeFormat().resolvedOptions(), timeZone: 'Europe/Zurich' };
  vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions').mockReturnValue(device);
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

test('moments are shifted into the zones of owner and device, whose clocks change on different days', () => {
  expect(timestamp.timezone() - timestamp.UTC()).toBe(-5 * HOUR);
  expect(timestamp.browser() - timestamp.UTC()).toBe(HOUR);
  expect(timestamp.custom('No/Where') - timestamp.UTC()).toBe(0);
  const { fromUTC, fromTimezone } = timestamp.convert;
  for (const moment of ['2024-03-10T06:59:59Z', '2024-03-10T07:00:00Z', '2024-11-03T07:00:00Z'].map(at))
    expect(fromTimezone.toUTC(fromUTC.toTimezone(moment))).toBe(String(moment));
  expect(fromUTC.toTimezone(at('2024-03-20T12:00:00Z'))).toBe(at('2024-03-20T08:00:00Z'));
  expect(fromUTC.toJSDate(at('2024-03-31T01:00:00Z'))).toBe('2024-03-31T03:00:00');
  expect(timestamp.UTC_00()).toBe(at('2024-03-08T05:00:00Z'));
  timezone = '';
  expect(timestamp.timezone()).toBe(timestamp.UTC());
});

test.each([
  [0, '2024-03-08'],
  [1, '2024-03-11'],
  [4, '2024-03-14'],
  [5, '2024-03-15'],
  [16, '2024-04-01'],
])('%i working days after a Friday', (days, expected) => {
  const later = new Date(Number(timestamp.addWorkDays('', days)) * 1000).toISOString();
  expect(later).toBe(`${expected}T${days === 16 ? '10' : '11'}:00:00.000Z`); // noon in summer time
});

test.each<[call: string, got: () => unknown, expected: unknown]>([
  ['decimal hours', () => clock.convert.toDecimal('10:20'), 10.33],
  ['whole hours', () => clock.convert.toDecimal('8:00'), '8.00'],
  ['decimal hours with seconds', () => clock.convert.toDecimal('1:30:36'), 1.51],
  ['no clock', () => clock.convert.toDecimal('10'), undefined],
  ['seconds of a clock', () => clock.convert.toSeconds('10:20'), 37200],
  ['next quarter', () => clock.convert.nextQuarter('10:15'), [10, 30]],
  ['next quarter in the next hour', () => clock.convert.nextQuarter([22, 50], true), [23, 0]],
  ['next quarter after midnight', () => clock.convert.nextQuarter('23:45'), ['nextday', 0]],
  ['next step', () => clock.convert.nextAvailable('10:39', false, 20), [10, 40]],
  ['next step in the next hour', () => clock.convert.nextAvailable('10:57', false, '7'), [11, 0]],
  ['time of decimal hours', () => decimal.convert.toTime(10.5), '10:30'],
  ['time of few hundredths', () => decimal.convert.toTime('10.05'), '10:3'],
  ['time of whole hours', () => decimal.convert.toTime(10), '10:00'],
  ['clock of seconds', () => seconds.convert.toClock(25 * HOUR), '25:00'],
  ['clock with days and seconds', () => seconds.convert.toClock(25 * HOUR + 61, 1, 1), '1 01:01:01'],
  ['minutes only', () => seconds.convert.toClock(HOUR + 120, false, false, true), '02'],
  ['a long duration', () => seconds.convert.toDuration(25 * HOUR + 61), '1d 1h 1m'],
  ['a short duration', () => seconds.convert.toDuration(59), '59s'],
  ['no duration', () => seconds.convert.toDuration(0), ''],
])('%s', (_call, got, expected) => expect(got()).toEqual(expected));

test.each([0, -5, 2.5, Number.NaN])('steps of %d minutes lead nowhere', (interval) => {
  expect(() => clock.convert.nextAvailable('10:00', false, interval)).toThrow('Interval cannot be 0');
});

const MORNING = at('2024-03-05T07:05:09Z');
test.each<[form: string, got: () => unknown, expected: unknown]>([
  ['everything', () => output.default(MORNING, 0, 0, 0, 1), '05.03.2024 7:05:9'],
  ['month from 0', () => output.default(0, true), '01.00.1970 0:00'],
  ['time', () => output.default(MORNING, 0, 1), [7, '05']],
  ['time as text', () => output.default(MORNING, 0, 1, 0, 0, 1), '7:05'],
  ['for a date picker', () => output.date(MORNING + 10 * 86400, 0, 1, 1), [2024, '02', 15]],
  ['American', () => output.date(MORNING, 1, 1), '03/05/2024'],
  ['day of the owner', () => output.date(at('2024-03-05T04:00:00Z'), 1, 0, 0, 1), '04.03.2024'],
  ['date and time of the owner', () => output.date_and_time(MORNING, true, true), '05.03.2024 02:05'],
  ['date and time of the device', () => output.date_and_time_browser_timezone(MORNING), '05.03.2024 08:05'],
  ['now', () => output.date_and_time_today(), '08.03.2024 06:00'],
  ['month', () => `${output.month()} ${output.year()}`, 'March 2024'],
  ['month and year', () => output.month_year(MORNING, 1), '03/2024'],
  ['clock', () => output.hours_minutes(MORNING), '7:05'],
  ['clock parts', () => output.hours_minutes(MORNING, 1, 1), ['7', '05', '9']],
  ['passed of today', () => [output.seconds_now(), output.decimal_now()], [6 * HOUR, '6.00']],
  ['message of today', () => output.chat_date(timestamp.UTC() - 60, true), '05:59'],
  ['older message', () => output.chat_date(MORNING, true), '05.03.2024 02:05'],
])('shows %s', (_form, got, expected) => expect(got()).toEqual(expected));

test('relative times speak the active language', () => {
  const ago = (distance: number) => output.ago(timestamp.UTC() - distance);
  expect([ago(20), ago(3 * HOUR), ago(-2 * 86400)]).toEqual(['now', '3 hours ago', 'in 2 days']);
  languages.activeLang = 'zh_CN';
  expect(ago(3 * HOUR)).toBe('3小时前');
});

test.each<[what: string, got: () => unknown, expected: unknown]>([
  ['weekday', () => fromDate.toWeekday('10.03.2024'), 6],
  ['weekday name', () => fromDate.toWeekday('10.03.2024', true), 'sunday'],
  ['month from 0', () => fromDate.toJsDate('05.03.2024'), '05.02.2024'],
  ['January from 0', () => fromDate.toJsDate('05.01.2024'), '05.12.2023'],
  ['parts', () => fromDate.asEngArray('05.03.2024'), ['2024', '03', '05']],
  ['the moment, for the owner', () => fromDate.toTimestamp('05.03.2024 02:05:09'), String(MORNING)],
  ['UTC', () => fromDate.fromTimezoneDate.toUTCDate('05.03.2024 00:30'), '04.03.2024 23:30'],
  ['and back', () => fromDate.fromUTC.toTimezoneDate('04.03.2024 23:30'), '05.03.2024 00:30'],
  ['month', () => fromDate.toStartAndEndOfMonth('05.02.2024'), { start: '01.02.2024', endOfMonth: '29.02.2024' }],
  [
    'month with times',
    () => fromDate.toStartAndEndOfMonth('05.02.2024', { withTime: 1 }),
    { start: '01.02.2024 00:00', end: '29.02.2024 23:59' },
  ],
  [
    'month in seconds',
    () => fromDate.toStartAndEndOfMonth('05.12.2024', { timestamp: true }),
    { start: String(at('2024-11-30T23:00:00Z')), endOfMonth: String(at('2024-12-31T22:59:59Z')) },
  ],
])('a written date gives the %s', (_what, got, expected) => expect(got()).toEqual(expected));

test.each(['America/New_York', ''])('a shown time is read back as the same moment, in the zone "%s"', (zone) => {
  timezone = zone;
  const moment = at('2024-03-05T23:30:00Z');
  expect(fromDate.toTimestamp(output.date_and_time(moment, true, true))).toBe(String(moment));
});

test.each([
  ['Europe/Zurich', '29.03.2026 02:30', '2026-03-29T03:30+02:00'],
  ['America/Santiago', '06.09.2026', '2026-09-06T01:00-03:00'],
])('in %s the clocks skip %s, which lies after the change', (zone, text, moment) => {
  timezone = zone;
  expect(fromDate.toTimestamp(text)).toBe(String(at(moment)));
});

test('every day of a month comes once, also when the clocks change', () => {
  const days = fromDate.toStartAndEndOfMonth('05.10.2024', { everyDay: true }) as number[];
  const dates = days.map(output.date_and_time_browser_timezone);
  expect(dates).toHaveLength(31);
  expect([dates[0], dates[30]]).toEqual(['01.10.2024 00:00', '31.10.2024 00:00']);
});
