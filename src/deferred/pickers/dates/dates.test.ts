import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { PickerOptions } from './options';

const { datepicker } = vrel.plugins;
const seconds = (text: string) => Date.parse(text) / 1000;
/** Thursday, 15 January 2026, on the clocks of the owner in New York. */
const setClock = (clock: string) => vi.setSystemTime(new Date(`2026-01-15T${clock}-05:00`));

let container: JQuery;
const holders = (times = 1) => container.html(datepicker.getHolders(true, times, true));
const texts = () => Array.from(container.find('input'), (input) => input.value).join('|');
const toggle = (place: number) => container.find('input').eq(place).trigger('click');
const free = () => $('.picker [data-vc-date] > :enabled, .picker-time[aria-disabled=false]').toArray();
const nameOf = (entry: HTMLElement) => entry.parentElement?.dataset.vcDate ?? entry.textContent;

/** What the panel of an input lets choose when it opens. */
function offered(place: number): (string | null)[] {
  toggle(place);
  const names = free().map(nameOf);
  toggle(place);
  return names;
}
const span = (place: number) => [offered(place)[0], offered(place).pop()].join(' to ');

function choose(place: number, name: string): void {
  toggle(place);
  (free().find((entry) => nameOf(entry) === name) as HTMLElement).click();
}

beforeEach(() => {
  vi.useFakeTimers();
  vi.stubGlobal('matchMedia', () => ({}));
  timezone = 'America/New_York';
  setClock('10:07');
  container = $('<div>').appendTo(document.body);
});
afterEach(() => {
  container.remove();
  vi.useRealTimers();
});

test.each([
  [[true, 2, 1], 'checkable datepicker timepicker timepicker'],
  [[1, true], 'datepicker timepicker'],
  [[], ''],
])('a date field has a place for each picker: %j', (wishes, expected) => {
  const places = Array.from($(datepicker.getHolders(...wishes)), (holder) => holder.className.replace('-holder', ''));
  expect(places.join(' ')).toBe(expected);
});

test.each<[string, PickerOptions, string]>([
  ['10:07', {}, '15.01.2026|10:15'],
  ['10:45', { selected: 0, selected_is_UTC_timestamp: true, min_time: '' }, '15.01.2026|11:00'],
  ['23:50', {}, '16.01.2026|00:00'],
  ['10:07', { time_interval: '20' }, '15.01.2026|10:20'],
  ['19:02', { interval: 60 }, '15.01.2026|20:00'],
  ['23:02', { interval: 60 }, '16.01.2026|00:00'],
  ['10:07', { min_time: ['11', '30'] }, '15.01.2026|11:30'],
  ['14:00', { min_time: [11, 30], not_today: true }, '15.01.2026|14:15'],
  ['14:00', { min_time: [11, 30], not_today: true, min_date: seconds('2026-01-20T03:00Z') }, '19.01.2026|11:30'],
  ['14:00', { min_time: [11, 30], not_today: true, no_time_modification: true }, '15.01.2026|11:30'],
  ['10:07', { min_date: seconds('2026-01-20T03:00Z') }, '19.01.2026|10:15'],
  ['10:07', { selected: '28.02.2022 08:05', selected_is_UTC_timestamp: true }, '28.02.2022|08:05'],
  ['10:07', { selected: `${seconds('1965-03-01T02:10Z')}`, selected_is_UTC_timestamp: 1 }, '28.02.1965|21:10'],
  // After the last time of the day
  ['21:50', { min_time: [11, 0], max_time: [22, 0], not_today: true }, '16.01.2026|11:00'],
  ['22:30', { min_time: [11, 0], max_time: [22, 0], not_today: true }, '16.01.2026|11:00'],
  ['23:50', { min_time: [11, 0], max_time: [22, 0] }, '16.01.2026|11:00'],
  ['22:30', { max_time: [22, 0] }, '16.01.2026|00:00'],
  ['22:30', { max_time: [22, 0], min_time: [11, 0], max_date: seconds('2026-01-13T12:00Z') }, '13.01.2026|11:00'],
  ['22:30', { max_time: [22, 0], selected: '15.01.2026 19:00' }, '15.01.2026|19:00'],
  ['22:30', { max_time: [22, 0], selected: '20.01.2026 22:00' }, '20.01.2026|22:00'],
])('at %s the inputs for %j begin with %s', (clock, options, expected) => {
  setClock(clock);
  datepicker.date(true, '', options, holders());
  expect(texts()).toBe(expected);
});

test.each<[PickerOptions, string]>([
  [{ selected: '37200', selected_is_seconds: true }, '10:20'],
  [{ selected: 0, selected_is_seconds: true }, '00:00'],
  [{ selected: 86400, selected_is_UTC_timestamp: true }, '24:00'],
  [{ selected: seconds('2026-07-01T13:05Z'), selected_is_UTC_timestamp: true }, '09:05'],
  [{ select_first_time: [18, 0] }, '18:00'],
])('a time of %j is shown as %s', (options, expected) => {
  datepicker.time(false, '', options, holders());
  expect(texts()).toBe(expected);
});

test('plug-ins are told the first day and time in the form of limits', () => {
  const { date, time } = datepicker.options;
  expect([date('min'), date('min', [2026, 5, 1]), time('min')]).toEqual([
    [2026, 0, 15],
    [2026, 5, 1],
    [10, 15],
  ]);
  setClock('23:50');
  expect([date('min', [2026, 5, 1]), time('min_readable', { time_interval: 30 })]).toEqual([[2026, 0, 16], '24:00']);
  expect(() => datepicker.time(false, '', { time_interval: 0 }, holders())).toThrow('Interval cannot be 0');
  expect(texts()).toBe('');
});

test.each<[PickerOptions, string]>([
  [{}, '2026-01-15 to 2026-01-31'],
  [{ min: [2026, 0, 10] }, '2026-01-10 to 2026-01-31'],
  [{ min_date: 'no_min_date', max_date: '' }, '2026-01-01 to 2026-01-31'],
  [{ allow_all_dates: true, selected: '03.04.1950' }, '1950-04-01 to 1950-04-30'],
  [{ min_date: 'today', max_date: seconds('2026-01-21T03:00Z') }, '2026-01-15 to 2026-01-20'],
  [{ disable: [3, 5] }, '2026-01-16 to 2026-01-30'],
  [{ max_time: [10, 0], selected: '20.01.2026' }, '2026-01-16 to 2026-01-31'],
])('the calendar of %j offers %s', (options, expected) => {
  datepicker.date(!!options.max_time, '', options, holders());
  expect(span(0)).toBe(expected);
});

test.each<[PickerOptions, string[]]>([
  [{ max_time: [10, 45] }, ['10:15', '10:30', '10:45']],
  [{ not_today: false, interval: '480', disable: [0, 1] }, ['00:00', '08:00', '16:00']],
  [{ min_time: [11, 30], max_time: [15, 0], interval: 60, disable: [[12, 30], '13:30'] }, ['11:30', '14:30']],
])('the list of %j offers %j', (options, expected) => {
  datepicker.time(false, '', options, holders());
  expect(offered(0)).toEqual(expected);
});

test('a day decides which times are left', () => {
  datepicker.date(true, '', { min_time: [8, 0], max_time: [20, 0] }, holders());
  choose(0, '2026-01-16');
  expect(span(1)).toBe('08:00 to 20:00');
  choose(1, '09:00');
  choose(0, '2026-01-15');
  expect([texts(), span(1)]).toEqual(['15.01.2026|', '10:15 to 20:00']);

  const time = container.find('.timepicker').val('21:10');
  choose(0, '2026-01-17');
  expect([texts(), time.hasClass('validationFailed')]).toEqual(['17.01.2026|', true]);
  choose(1, '12:00');
  expect(time.hasClass('validationFailed')).toBe(false);
});

test('a proposed day that lies ahead has no times that have passed', () => {
  setClock('18:10');
  datepicker.date(true, '', { min_date: seconds('2026-01-17T03:00Z') }, holders());
  expect([texts(), span(1)]).toEqual(['16.01.2026|18:15', '00:00 to 23:45']);
});

test.each(['no_time_modification', 'allow_all_dates'])('with %s it leaves the time alone', (option) => {
  datepicker.date(true, '', { [option]: true, selected: '16.01.2026 09:00' }, holders());
  choose(0, '2026-01-15');
  expect(texts()).toBe('15.01.2026|09:00');
});

test('the end of a time stays behind its start, and other groups stay out of it', () => {
  const other = datepicker.time(true, '', '', $('<div>').html(datepicker.getHolders(false, 2)).appendTo('body'));
  other.find('input').val('10:30');
  datepicker.time(true, '', '', holders(2));
  expect([container.find('label').text(), texts(), offered(1)[0]]).toEqual(['FromUntil', '10:15|', '10:30']);
  choose(1, '11:00');
  choose(0, '10:45');
  expect(texts()).toBe('10:45|11:00');
  choose(0, '11:00');
  expect([texts(), offered(1)[0], other.find('input').last().val()]).toEqual(['11:00|', '11:15', '10:30']);
  choose(0, '23:45');
  expect(offered(1)).toEqual([]);
  other.remove();
});

test('a range ends after it begins: on a later day at any time', () => {
  const [, until, , untilTime] = datepicker.from_until(true, '', { selected: '16.01.2026 12:00' }, holders(2));
  expect([texts(), offered(1)[0]]).toEqual(['16.01.2026||12:00|', '2026-01-16']);
  until.select('2026-01-20');
  untilTime?.select(9 * 60);
  choose(2, '14:00');
  choose(0, '2026-01-18');
  expect([texts(), offered(1)[0]]).toEqual(['18.01.2026|20.01.2026|14:00|09:00', '2026-01-18']);
  choose(0, '2026-01-20');
  expect([texts(), offered(3)[0]]).toEqual(['20.01.2026|20.01.2026|14:00|', '14:15']);
  choose(0, '2026-01-22');
  expect(texts()).toBe('22.01.2026||14:00|');
});

test('callers hear of each choice, also of the same one again, whatever they make of it', () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  const heard: string[] = [];
  const onSet = () => {
    heard.push(texts());
    throw new Error('A caller fails');
  };
  datepicker.date(false, '', { onSet, click_the_date: seconds('2026-01-20T00:00Z') }, holders());
  container.on('keyup', () => heard.push('keyup'));
  vi.advanceTimersByTime(100);
  choose(0, '2026-01-20');
  expect(heard).toEqual(['keyup', '20.01.2026', 'keyup', '20.01.2026']);
  expect($('.picker').length).toBe(0);
  logged.mockRestore();
});

test('what a caller writes into the inputs is what the panels show', () => {
  datepicker.date(true, '', { not_today: true }, holders());
  container.find('.datepicker').val('03.05.2027');
  container.find('.timepicker').val('12:07');
  toggle(0);
  expect(nameOf(document.activeElement as HTMLElement)).toBe('2027-05-03');
  toggle(0);
  toggle(1);
  expect(document.activeElement?.textContent).toBe('12:15');
  toggle(1);
  expect(texts()).toBe('03.05.2027|12:07');
});

test('panels that are always shown follow their inputs, and leave a dialog its buttons', () => {
  datepicker.date(true, '', { show_always: true }, holders().addClass('vrelModal'));
  container.find('[data-vc-date="2026-01-16"] > button')[0].click();
  container.find('.picker-time')[4].click();
  expect([texts(), container.find('.picker [aria-selected=true]').length]).toEqual(['16.01.2026|01:00', 2]);
  expect(container.hasClass('picker-is-shown')).toBe(false);
});

test('"for now" stands in place of the pickers while it is ticked', () => {
  datepicker.nowBtn(datepicker.date(true, '', {}, holders()));
  const hidden = () => Array.from(container.find('[style*=none]'), (element) => element.className);
  expect(hidden()).toEqual([]);
  datepicker.clickNowBtn(container);
  expect(hidden()).toEqual(['datepicker-holder', 'timepicker-holder']);
  datepicker.clickNowBtn(container);
  expect(hidden()).toEqual(['checkable-hint']);
});
