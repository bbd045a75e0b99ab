import type { Unset } from '../../../pure/nothing';
import { type Day, isSeconds, MIDNIGHT, type Minutes, readDay, readTime } from './values';

export type Parts = (number | string)[];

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
  /** Like `interval`; the earliest time of today keeps to it too. */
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

export const disabledEntries = ({ disable }: PickerOptions): unknown[] => (Array.isArray(disable) ? disable : []);

/** From Monday 0 to Sunday 6. */
export const disabledWeekdays = (options: PickerOptions): number[] =>
  disabledEntries(options).filter(isSeconds).map(Number);

export const disabledDays = (options: PickerOptions): Day[] =>
  disabledEntries(options).flatMap((entry) => readDay(entry) ?? []);

/** Bare numbers are the weekdays of the calendar that shares the record. */
const disabledTimes = (options: PickerOptions): Minutes[] =>
  disabledEntries(options).flatMap((entry) => (typeof entry === 'number' ? [] : (readTime(entry) ?? [])));

export function intervalOf({ time_interval, interval }: PickerOptions): number {
  const minutes = Number.parseInt(String(time_interval || interval), 10);
  return minutes > 0 ? minutes : 15;
}

/** All times of the list. The first one that a business offers is always among them. */
export function listedTimes(options: PickerOptions): Minutes[] {
  const step = intervalOf(options);
  const first = (readTime(options.min_time) ?? 0) % step;
  return Array.from({ length: Math.ceil((MIDNIGHT - first) / step) }, (_time, place) => first + place * step);
}

/** Those of them that the options let choose between two others. */
export function openTimes(options: PickerOptions, min: Minutes = 0, max = Number.POSITIVE_INFINITY): Minutes[] {
  const disabled = disabledTimes(options);
  return listedTimes(options).filter((time) => time >= min && time <= max && !disabled.includes(time));
}
