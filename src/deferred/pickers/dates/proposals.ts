import { isUnset, type Unset } from '../../../pure/nothing';
import { disabledDays, disabledWeekdays, openTimes, type Parts, type PickerOptions } from './options';
import {
  atOwner,
  type Day,
  dayAfter,
  MIDNIGHT,
  type Minutes,
  nextQuarter,
  readTime,
  writeDay,
  writeTime,
} from './values';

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

/** Today, as long as it has a quarter hour left, or a time that these options let choose. */
export function firstDay(options?: PickerOptions | false): Day {
  const { day, minutes } = atOwner();
  const hasTimeLeft = options ? timeLeft(options) !== undefined : nextQuarter(minutes) < MIDNIGHT;
  return hasTimeLeft ? day : dayAfter(day);
}

export function nextSlot({ time_interval: step }: PickerOptions): Minutes {
  const { minutes } = atOwner();
  if (isUnset(step)) return nextQuarter(minutes) % MIDNIGHT;
  const [hour, minute] = time.clock.convert.nextAvailable(writeTime(minutes), false, step);
  return hour * 60 + minute;
}

/** The next time that can be chosen today. A new day would refuse the last one that the options name. */
export function timeLeft(options: PickerOptions): Minutes | undefined {
  const [next, first, last] = [nextSlot(options), readTime(options.min_time) ?? 0, readTime(options.max_time)];
  if (next <= atOwner().minutes) return undefined; // it is tomorrow's
  return openTimes(options, Math.max(next, first)).find((time) => time < (last ?? MIDNIGHT));
}

/** What is proposed is often saved unread, so it isn't a day on which the business is closed; unless the whole week is. */
export function firstOpenDay(from: Day, options: PickerOptions, last?: Day): Day {
  const [weekdays, days] = [disabledWeekdays(options), disabledDays(options)];
  const isOpen = (day: Day): boolean =>
    !weekdays.includes((new Date(day).getUTCDay() + 6) % 7) && !days.includes(day) && !(last && day > last);
  const steps = [0, 1, 2, 3, 4, 5, 6];
  const week = steps.map((step) => dayAfter(from, step));
  const weekBefore = last ? steps.map((step) => dayAfter(last, -step)) : [];
  return [...week, ...weekBefore].find(isOpen) ?? from;
}
