import { isOn } from '../../../pure/flag';
import { isMissing, isUnset } from '../../../pure/nothing';
import { afterLastTime, afterStartTime } from './links';
import { openTimes, type PickerOptions } from './options';
import { type Kind, Picker, pickersIn, raiseKeyUp } from './picker';
import { nextSlot, timeLeft } from './proposals';
import { timeList } from './time-list';
import { atOwner, type Day, isSeconds, type Minutes, nextQuarter, readTime, writeTime } from './values';

const TIMES: Kind<Minutes> = { name: 'timepicker', read: readTime, write: writeTime, draw: timeList };

/** Puts a time into its holder, and after a start its end. */
export function addTime(container: JQuery, identification: string, options: PickerOptions, isStart = false): void {
  const slot = nextSlot(options);
  const title = isStart ? label('from') : options.time_title || label('label_select_a_time');
  const picker = new Picker(TIMES, title, identification, options);
  const { input } = picker;
  const isEnd = !isStart && isOn(options.isTimeEnd);
  if (isStart) input.attr('isTimeStart', 'true');
  if (isEnd) input.attr('isTimeEnd', 'true');
  if (isOn(options.from_till)) input.attr('from_till', 'true');

  const [first, last] = [readTime(options.min_time), readTime(options.max_time)];
  const left = timeLeft(options);
  const start = pickersIn<Minutes>(container, 'timepicker').find(
    (other) => other.input.is('[isTimeStart]') && other.input.attr('identification') === identification,
  );
  const usual = first ?? (isMissing(options.not_today) && left !== undefined ? slot : 0);
  input.val(isEnd ? '' : firstText(options, left));
  picker.limits = { min: isEnd && start?.value !== undefined ? nextQuarter(start.value) : usual, max: last };
  if (isStart) picker.onChoice = () => afterStartTime(picker);
  picker.putInto(container.find('.timepicker-holder').eq(isStart ? 0 : -1));

  const wanted = readTime(options.select_first_time);
  if (!isStart && wanted !== undefined) (start ?? picker).select(wanted);
  raiseKeyUp(container.find('input'));
  if (isStart)
    addTime(container, identification, Object.assign(options, { isTimeEnd: true, time_title: label('until') }));

  const [date] = pickersIn<Day>(container, 'datepicker');
  if (!date || isEnd) return;
  if (date.value && date.value > atOwner().day) picker.limits.min = first; // a later day has all its times
  const hasPassed = isProposalPast(date, picker);
  if (hasPassed && left !== undefined) input.val(writeTime(left));
  if (hasPassed ? left !== undefined : last === undefined || atOwner().minutes < last) return;
  // What has passed today says nothing about the days that are left.
  picker.limits.min = first;
  afterLastTime(date);
}

/** Without a stored time, one that can be chosen. */
function firstText(options: PickerOptions, left?: Minutes): string {
  const first = readTime(options.min_time);
  const [opening] = openTimes(options, first);
  const isAnyDay = isOn(options.not_today);
  const proposed = (isAnyDay && first !== undefined ? opening : left) ?? opening ?? nextSlot(options);
  const text = storedText(options) || writeTime(proposed);
  return !isAnyDay && first !== undefined && (readTime(text) ?? first) < first ? writeTime(first) : text;
}

function storedText({ selected, selected_is_UTC_timestamp, selected_is_seconds }: PickerOptions): string {
  if (isUnset(selected)) return '';
  const isMoment = isOn(selected_is_UTC_timestamp);
  if (!isSeconds(selected) || !(isMoment || isOn(selected_is_seconds))) return String(selected);
  const seconds = Number(selected);
  return writeTime(isMoment && seconds > 86400 ? atOwner(seconds).minutes : Math.floor(seconds / 60));
}

/** What is proposed is often saved unread, so it isn't a moment that choosing today would clear. */
function isProposalPast(date: Picker<Day>, { value, options }: Picker<Minutes>): boolean {
  if (isOn(options.no_time_modification) || options.allow_all_dates || !isUnset(options.selected)) return false;
  const now = atOwner();
  return date.text === date.proposal && date.value === now.day && value !== undefined && value <= now.minutes;
}
