import { isOn } from '../../../pure/flag';
import { type Picker, raiseKeyUp } from './picker';
import { firstOpenDay } from './proposals';
import { atOwner, type Day, dayAfter, type Minutes, nextQuarter, readTime, writeDay } from './values';

/** What a choice means for the other inputs of its group: a day for its time, a start for its end. */

export function afterDay(picker: Picker<Day>, day: Day, isStart: boolean): void {
  if (isOn(picker.options.no_time_modification)) return;
  const dates = picker.group<Day>('datepicker');
  const times = picker.group<Minutes>('timepicker');
  if (!picker.input.is('[allow_all_dates]')) {
    if (times.length) fitTimeToDay(times[isStart ? 0 : times.length - 1], day, picker.input);
    return;
  }
  const [start, end] = dates;
  if (picker === start && end) end.restrict({ min: day }, (end.value ?? '') < day);
  if (times.length > 1) fitEndTime(times[0], times[1], !!end && start.text !== end.text);
  for (const { input } of [...dates, ...times]) raiseKeyUp(input);
}

export function afterStartTime(start: Picker<Minutes>): void {
  const end = start.group<Minutes>('timepicker').find(({ input }) => input.is('[isTimeEnd]'));
  const [first, last] = start.group<Day>('datepicker');
  if (end) fitEndTime(start, end, start.input.is('[from_till]') && !!last && first.text !== last.text);
}

/** Today has no time left. A day that was only proposed moves on; a stored one is a fact, and stays. */
export function afterLastTime(picker: Picker<Day>): void {
  const { min = '', max } = picker.limits;
  const [earliest] = [dayAfter(atOwner().day), min].sort().reverse();
  if (max && max < earliest) return; // it is about days that have passed
  picker.restrict({ min: earliest });
  if (picker.text !== picker.proposal || (picker.value ?? '') >= earliest) return;
  const day = firstOpenDay(earliest, picker.options, max);
  picker.proposal = writeDay(day);
  picker.select(day);
}

function fitTimeToDay(picker: Picker<Minutes>, day: Day, dateInput: JQuery): void {
  const now = atOwner();
  const [first, last] = ['min_time', 'max_time'].map((name) => readTime(dateInput.attr(name)));
  const { value } = picker;
  const isToday = day === now.day;
  const hasPassed = isToday && value !== undefined && value <= now.minutes;
  const isTooLate = value !== undefined && last !== undefined && value >= last;
  const min = !isToday || (first !== undefined && now.minutes <= first) ? first : nextQuarter(now.minutes);
  if (isTooLate) picker.input.addClass('validationFailed');
  picker.restrict({ min, max: last ?? picker.limits.max }, hasPassed || isTooLate);
}

function fitEndTime({ value: start }: Picker<Minutes>, end: Picker<Minutes>, spansDays: boolean): void {
  if (spansDays || start === undefined) end.restrict({ min: undefined });
  else end.restrict({ min: nextQuarter(start) }, end.value !== undefined && end.value <= start);
}
