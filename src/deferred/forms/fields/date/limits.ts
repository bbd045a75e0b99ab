import type { PickerOptions } from '../../../pickers/dates/options';
import { atOwner, writeDay } from '../../../pickers/dates/values';
import type { Form } from '../../form';

const DAY = 86400;

/** Which days the column offers. Counts of days win over fixed dates. */
export function dayOptions(form: Form): PickerOptions {
  const option = (key: string) => form.helpers.getOption('', key);
  const inDays = (count: unknown) => !!count && time.timestamp.UTC() + Number.parseInt(String(count), 10) * DAY;
  // Read from the column itself: as an option, a lone Monday, 0, would count as nothing.
  const disable = (String(form.current.disable_days ?? '').match(/\d+/g) ?? []).map(Number);
  const workdays = option('min_workdays');
  const earliest = workdays ? afterWorkdays(workdays, disable) : inDays(option('min_days'));
  return {
    min_date: earliest || option('min_date') || 'no_min_date',
    max_date: inDays(option('max_days')) || option('max_date') || '',
    allow_all_dates: option('allow_all_dates'),
    disable,
  };
}

function afterWorkdays(count: number | string, disabled: number[]): number {
  const weekdayOf = (moment: number) => Number(time.date.convert.fromDate.toWeekday(writeDay(atOwner(moment).day)));
  let moment = Number(time.timestamp.addWorkDays(false, count));
  // A column may disable the whole week.
  for (let step = 0; step < 7 && disabled.includes(weekdayOf(moment)); step++) moment += DAY;
  return moment;
}
