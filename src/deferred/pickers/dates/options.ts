import { isUnset } from '../../../pure/nothing';
import { atOwner, type Day, dayAfter, type Minutes, nextQuarter, writeDay, writeTime } from './values';

type Skipped = null | false | '';
type Parts = (number | string)[];

/** One record serves all inputs of a group: each changes it for the next, and callers may rely on that. */
export interface PickerOptions {
  /** Hears of each choice, and of each limit that follows from one. */
  onSet?: (() => void) | Skipped;
  /** A day, a time, or both with a blank between; or seconds, as the two flags say. */
  selected?: string | number | Skipped;
  selected_is_UTC_timestamp?: unknown;
  selected_is_seconds?: unknown;
  /** [year, month from 0, day] */
  min?: Parts | Skipped;
  /** Unix seconds, "today" or "no_min_date". */
  min_date?: string | number | Skipped;
  max_date?: string | number | Skipped;
  /** [hours, minutes] */
  min_time?: Parts | Skipped;
  max_time?: Parts | Skipped;
  /** Whatever its value, times that have passed can be chosen. When it is on, `min_time` is proposed. */
  not_today?: unknown;
  /** No earliest day, and days limit each other in place of their times. */
  allow_all_dates?: unknown;
  no_time_modification?: unknown;
  isDateEnd?: unknown;
  isTimeEnd?: unknown;
  /** The two times belong to two dates. */
  from_till?: unknown;
  interval?: string | number | Skipped;
  /** Like `interval`, and the proposed time keeps to it too. */
  time_interval?: string | number | Skipped;
  /** Weekdays from Monday 0 to Sunday 6; single days and times, written like limits or as texts. */
  disable?: unknown;
  time_title?: string | Skipped;
  noLabel?: unknown;
  noTitle?: unknown;
  required?: unknown;
  dest?: string | Skipped;
  show_always?: unknown;
  click_the_date?: string | number | Skipped;
  select_first_time?: unknown;
}

const MIDNIGHT = 24 * 60;

/** What is proposed while nothing is chosen: under the key "min" as a limit, under "min_readable" as a text. */
export const proposals = {
  date(key: string, earliest?: Parts | Skipped): Parts | string {
    const day = firstDay();
    if (key === 'min_readable') return writeDay(day);
    if (earliest && day === atOwner().day) return earliest;
    const [year, month, date] = day.split('-').map(Number);
    return [year, month - 1, date];
  },

  time(key: string, options?: PickerOptions | Skipped): Parts | string {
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
