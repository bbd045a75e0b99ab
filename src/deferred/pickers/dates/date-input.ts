import { isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import { calendar } from './calendar';
import { afterDay } from './links';
import type { PickerOptions } from './options';
import { type Kind, Picker, raiseKeyUp } from './picker';
import { firstDay, firstOpenDay } from './proposals';
import { addTime } from './time-input';
import { atOwner, type Day, dayInUtc, isSeconds, readDay, writeDay, writeMoment } from './values';

const DAYS: Kind<Day> = { name: 'datepicker', read: readDay, write: writeDay, draw: calendar };

/** Puts a date into its holder, and after it what belongs to it: its time, and the ends of a range. */
export function addDate(
  container: JQuery,
  identification: string,
  options: PickerOptions,
  { withTime = false, isStart = false } = {},
): void {
  const picker = new Picker(DAYS, label('label_select_a_date'), identification, options);
  const { input } = picker;
  const { min_time, max_time, max_date, click_the_date } = options;
  const isEnd = isOn(options.isDateEnd);
  if (min_time) input.attr('min_time', min_time.join(':'));
  if (max_time) input.attr('max_time', max_time.join(':'));
  if (options.allow_all_dates) input.attr('allow_all_dates', 'true');
  if (isEnd) input.attr('isDateEnd', 'true');

  const stored = storedText(options, withTime);
  const [day, clock] = withTime ? stored.split(' ') : [stored];
  const last = isMoment(max_date) ? atOwner(max_date).day : undefined;
  const next = namedMinimum(options) ?? firstDay(withTime && options);
  if (!day && !isEnd) picker.proposal = writeDay(firstOpenDay(next, options, last));
  input.val(isEnd ? '' : (picker.proposal ?? day));
  picker.limits = { min: earliest(options, isEnd), max: last };
  picker.onChoice = (chosen) => afterDay(picker, chosen, isStart);
  picker.putInto(container.find('.datepicker-holder').eq(isStart ? 0 : -1));
  if (isEnd && options.allow_all_dates) keepBehindStart(picker);

  const clicked = isMoment(click_the_date) && dayInUtc(Number(click_the_date));
  if (clicked) setTimeout(() => picker.select(clicked), 100);
  if (withTime) {
    Object.assign(options, { selected: clock, selected_is_UTC_timestamp: false });
    addTime(container, identification, options, isStart);
  }
  raiseKeyUp(container.find('input'));
  if (isStart) addDate(container, identification, Object.assign(options, { isDateEnd: true }));
}

/** Records hold 0 where they have no date. */
const isMoment = (value: unknown): value is number | string => isSeconds(value) && Number(value) !== 0;

function storedText({ selected, selected_is_UTC_timestamp }: PickerOptions, withTime: boolean): string {
  if (isUnset(selected) || Number(selected) === 0) return '';
  if (!isOn(selected_is_UTC_timestamp) || !isSeconds(selected)) return String(selected);
  return withTime ? writeMoment(selected) : writeDay(atOwner(selected).day);
}

function namedMinimum({ min_date }: PickerOptions): Day | undefined {
  if (min_date === 'today') return atOwner().day;
  return isMoment(min_date) ? atOwner(min_date).day : undefined;
}

function earliest(options: PickerOptions, isEnd: boolean): Day | undefined {
  if (options.min_date === 'no_min_date') return undefined;
  if (options.allow_all_dates) return namedMinimum(options) ?? (isEnd ? firstDay() : undefined);
  return namedMinimum(options) ?? readDay(options.min) ?? firstDay();
}

/** A start that was stored limits the end like one that is chosen. */
function keepBehindStart(end: Picker<Day>): void {
  const start = end.group<Day>('datepicker')[0]?.value;
  if (start && end.limits.min && start > end.limits.min) end.restrict({ min: start });
}
