import { isOff, isOn } from '../../../../pure/flag';
import type { PickerOptions } from '../../../pickers/dates/options';
import type { Form } from '../../form';
import { optionsOf } from '../../options';

const DAY = 86400;

/** Which days the column offers. Counts of days win over fixed dates. */
export function dayOptions(form: Form): PickerOptions {
  const option = optionsOf(form);
  const { toUTC: toMoment } = time.timestamp.convert.fromTimezone;
  // By the owner's clocks: when they are changed, a day doesn't have 24 hours.
  const inDays = (count: unknown) =>
    !!count && toMoment(time.timestamp.timezone() + Number.parseInt(String(count), 10) * DAY);
  // Read from the column itself: as an option, a lone Monday, 0, would count as nothing.
  const disable = (String(form.current.disable_days ?? '').match(/\d+/g) ?? []).map(Number);
  const workdays = option('min_workdays');
  const earliest = workdays ? time.timestamp.addWorkDays(false, workdays, timezone) : inDays(option('min_days'));
  const fixed = !isOff(option('min_date')) && option('min_date');
  return {
    min_date: earliest || fixed || 'no_min_date',
    max_date: inDays(option('max_days')) || option('max_date') || '',
    allow_all_dates: isOn(option('allow_all_dates')),
    disable,
  };
}
