import { isUnset } from '../../../pure/nothing';
import { pad } from '../../../pure/pad';

/** "2026-01-17": in this form days compare like texts, and belong to no zone. */
export type Day = string;
/** Since midnight. */
export type Minutes = number;

export const MIDNIGHT: Minutes = 24 * 60;

/** A day as inputs hold it ("17.01.2026", a time may follow), or as callers write limits: [year, month from 0, day]. */
export function readDay(value: unknown): Day | undefined {
  if (Array.isArray(value)) return dayInUtc(Date.UTC(value[0], value[1], value[2]) / 1000);
  const [, day, month, year] = /^(\d\d?)\.(\d\d?)\.(\d{4})\b/.exec(String(value)) ?? [];
  return year ? dayInUtc(Date.UTC(Number(year), Number(month) - 1, Number(day)) / 1000) : undefined;
}

export const writeDay = (day: Day): string => day.split('-').reverse().join('.');

export function dayInUtc(seconds: number): Day | undefined {
  return new Date(seconds * 1000).toJSON()?.slice(0, 10);
}

/** A time as inputs hold it ("09:30"), as callers write limits ([9, 30]), or as minutes. */
export function readTime(value: unknown): Minutes | undefined {
  if (typeof value === 'number') return value;
  const [hours, minutes] = (Array.isArray(value) ? value : String(value).split(':')).map(Number);
  return Number.isNaN(hours + minutes) ? undefined : hours * 60 + minutes;
}

export const writeTime = (minutes: Minutes): string => `${pad(Math.floor(minutes / 60))}:${pad(minutes % 60)}`;

/** Always later. After the day's last one comes 24:00, which as a limit leaves nothing to choose. */
export const nextQuarter = (minutes: Minutes): Minutes => (Math.floor(minutes / 15) + 1) * 15;

/** Records keep numbers also as texts. */
export const isSeconds = (value: unknown): value is number | string =>
  !isUnset(value) && /^-?\d+(\.\d+)?$/.test(String(value));

/** Asking a zone is slow, and each input of a form asks what time it is. */
let last = { question: '', local: 0 };

/** What the calendar and the clock of the app's owner show at a moment, wherever the device is. */
export function atOwner(seconds: number | string = time.timestamp.UTC()): { day: Day; minutes: Minutes } {
  const question = `${seconds} ${timezone}`;
  if (question !== last.question) last = { question, local: time.timestamp.convert.fromUTC.toTimezone(seconds) };
  const { local } = last;
  return { day: dayInUtc(local) ?? '', minutes: ((Math.floor(local / 60) % MIDNIGHT) + MIDNIGHT) % MIDNIGHT };
}

/** "17.01.2026 09:30", as the owner reads it. */
export function writeMoment(seconds: number | string): string {
  const { day, minutes } = atOwner(seconds);
  return `${writeDay(day)} ${writeTime(minutes)}`;
}

/** By the calendar: a day on which the clocks change doesn't have 24 hours. */
export const dayAfter = (day: Day, count = 1): Day => dayInUtc(Date.parse(day) / 1000 + count * 86400) as Day;
