import { isUnset, type Unset } from '../../../pure/nothing';
import {
  atOwner,
  type Day,
  dayAfter,
  isSeconds,
  MIDNIGHT,
  type Minutes,
  nextQuarter,
  readDay,
  writeDay,
  writeTime,
} from './values';

type Parts = (number | string)[];

/** One record serves all inputs of a group: each changes it for the next, and callers may rely on that. */
export interface PickerOptions {
  /** Hears of each choice, and of each limit that follows from one. */
  onSet?: (() => void) | Unset;
  /** A day, a time, or both with a blank between; or seconds, as the two flags say. */
  selected?: string | number | Unset;
  selected_is_UTC_timestamp?: unknown;
  selected_is_seconds?: unknown;
  /** [year, month from 0, day] */
  min?: Parts | Unset;
  /** Unix seconds, "today" or "no_min_date". */
  min_date?: string | number | Unset;
  max_date?: string | number | Unset;
  /** [hours, minutes] */
  min_time?: Parts | Unset;
  max_time?: Parts | Unset;
  /** Whatever its value, times that have passed can be chosen. When it is on, `min_time` is proposed, unless today is too and it has passed. */
  not_today?: unknown;
  /** No earliest day, and days limit each other in place of their times. */
  allow_all_dates?: unknown;
  no_time_modification?: unknown;
  isDateEnd?: unknown;
  isTimeEnd?: unknown;
  /** The two times belong to two dates. */
  from_till?: unknown;
  interval?: string | number | Unset;
  /** Like `interval`, and the proposed time keeps to it too. */
  time_interval?: string | number | Unset;
  /** Weekdays from Monday 0 to Sunday 6; single days and times, written like limits or as texts. */
  disable?: unknown;
  time_title?: string | Unset;
  noLabel?: unknown;
  noTitle?: unknown;
  required?: unknown;
  dest?: string | Unset;
  show_always?: unknown;
  click_the_date?: string | number | Unset;
  select_first_time?: unknown;
}

/** What is proposed while nothing is chosen: under the key "min" as a limit, under "min_readable" as a text. */
export const proposals = {
  date(key: string, earliest?: Parts | Unset): Parts | string {
    const day = firstDay();
    if (key === 'min_readable') return writeDay(day);
    if (earliest && day === atOwner().day) return earliest;
    const [year, month, date] = day.split('-').map(Number);
    return [year, month - 1, date];
  },

  time(key: string, options?: PickerOptions | Unset): Parts | string {
    const slot = nextSlot(options || {});
    return key === 'min_readable' ? writeTime(slot) : [Math.floor(slot / 60), slot % 60];
  },
};

/** Today, as long as it has a quarter hour left. */
export function firstDay(): Day {
  const { day, minutes } = atOwner();
  return nextQuarter(minutes) < MIDNIGHT ? day : dayAfter(day);
}

export function nextSlot({ time_interval: step }: PickerOptions): Minutes {
  const { minutes } = atOwner();
  if (isUnset(step)) return nextQuarter(minutes) % MIDNIGHT;
  const [hour, minute] = time.clock.convert.nextAvailable(writeTime(minutes), false, step);
  return hour * 60 + minute;
}

export const disabledEntries = ({ disable }: PickerOptions): unknown[] => (Array.isArray(disable) ? disable : []);

/** From Monday 0 to Sunday 6. */
export const disabledWeekdays = (options: PickerOptions): number[] =>
  disabledEntries(options).filter(isSeconds).map(Number);

export const disabledDays = (options: PickerOptions): Day[] =>
  disabledEntries(options).flatMap((entry) => readDay(entry) ?? []);

/** What is proposed is often saved unread, so it isn't a day on which the business is closed; unless the whole week is. */
export function firstOpenDay(from: Day, options: PickerOptions): Day {
  const [weekdays, days] = [disabledWeekdays(options), disabledDays(options)];
  for (let day = from, step = 0; step < 7; day = dayAfter(day), step++)
    if (!weekdays.includes((new Date(day).getUTCDay() + 6) % 7) && !days.includes(day)) return day;
  return from;
}
