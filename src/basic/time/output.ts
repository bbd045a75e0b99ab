import { isOn } from '../../pure/flag';
import { languageTag } from '../../pure/language-code';
import { pad } from '../../pure/pad';
import { clock } from './clock';
import { writeClock, writeDate, writeDateAndTime } from './date-text';
import { relativeTime } from './relative-time';
import { timestamp } from './timestamp';
import { deviceZone, type Seconds, toZone } from './zone';

type Off = false | 0 | '' | null;
type Parts = (number | string)[];

/**
 * Moments as people read them. The UTC fields are shown: seconds that were shifted into the owner's zone show the time
 * of the owner. Months count from 0, as date pickers want them, unless `humanMonth` is on.
 */
export const output = {
  default: anyForm,
  date: dateOnly,
  date_and_time(seconds: Seconds, humanMonth?: unknown, toOwnerZone?: unknown): string {
    const shown = shift(seconds, toOwnerZone);
    return `${dateOnly(shown, humanMonth)} ${writeClock(shown)}`;
  },
  /** For plug-ins. */
  date_and_time_browser_timezone(seconds?: Seconds): string {
    return writeDateAndTime(toZone(seconds, deviceZone()));
  },
  date_today(): string {
    return writeDate(timestamp.timezone());
  },
  date_and_time_today(): string {
    return writeDateAndTime(timestamp.timezone());
  },

  /** The month's name in the active language, of the current month when no moment is given. */
  month(seconds?: Seconds): string {
    const local = seconds ? toZone(seconds, deviceZone()) : timestamp.browser();
    const names = new Intl.DateTimeFormat(languageTag(languages.activeLang), { month: 'long', timeZone: 'UTC' });
    return names.format(local * 1000);
  },
  year(): number {
    return new Date(timestamp.browser() * 1000).getUTCFullYear();
  },
  /** For plug-ins. */
  month_year(seconds: Seconds, humanMonth?: unknown): string {
    return dateOnly(seconds, humanMonth).split('.').slice(1).join('/');
  },

  hours_minutes: clockOnly,
  /** How much of the owner's day has passed. For plug-ins. */
  seconds_now(): number {
    return timestamp.convert.toSeconds();
  },
  /** For plug-ins. */
  decimal_now(): number | string | undefined {
    return clock.convert.toDecimal(clockOnly(timestamp.timezone()));
  },

  /** Messages of today show only their time. */
  chat_date(seconds: Seconds, toOwnerZone?: unknown): string {
    const shown = shift(seconds, toOwnerZone);
    return writeDate(shown) === output.date_today() ? writeClock(shown) : writeDateAndTime(shown);
  },

  ago: relativeTime,
};

function anyForm(
  seconds: Seconds,
  noSeconds?: unknown,
  timeOnly?: Off,
  usDate?: unknown,
  humanMonth?: unknown,
  timeAsText?: unknown,
  asArray?: Off,
): string;
function anyForm(seconds: Seconds, ...flags: unknown[]): string | Parts;
function anyForm(seconds: Seconds, ...flags: unknown[]): string | Parts {
  const [noSeconds, timeOnly, usDate, humanMonth, timeAsText, asArray] = flags.map(isOn);
  const date = new Date(Number(seconds ?? 0) * 1000);
  const year = date.getUTCFullYear();
  const month = twoDigits(date.getUTCMonth() + (humanMonth ? 1 : 0));
  const day = twoDigits(date.getUTCDate());
  const hour = date.getUTCHours();
  const minute = twoDigits(date.getUTCMinutes());

  if (asArray) return [year, month, day];
  if (usDate) return `${month}/${day}/${year}`;
  if (timeOnly) return timeAsText ? `${hour}:${minute}` : [hour, minute];
  return `${day}.${month}.${year} ${hour}:${minute}${noSeconds ? '' : `:${date.getUTCSeconds()}`}`;
}

function dateOnly(
  seconds: Seconds,
  humanMonth?: unknown,
  usFormat?: unknown,
  asArray?: Off,
  toOwnerZone?: unknown,
): string;
function dateOnly(seconds: Seconds, ...flags: unknown[]): string | Parts;
function dateOnly(seconds: Seconds, ...[humanMonth, usFormat, asArray, toOwnerZone]: unknown[]): string | Parts {
  const form = anyForm(shift(seconds, toOwnerZone), true, false, usFormat, humanMonth, false, asArray as Off);
  return typeof form === 'string' ? form.split(' ')[0] : form;
}

function clockOnly(seconds: Seconds, asArray?: Off, withSeconds?: unknown): string;
function clockOnly(seconds: Seconds, asArray: unknown, withSeconds?: unknown): string | string[];
function clockOnly(seconds: Seconds, asArray?: unknown, withSeconds?: unknown): string | string[] {
  const date = new Date(Number(seconds ?? 0) * 1000);
  const parts = [String(date.getUTCHours()), pad(date.getUTCMinutes())];
  if (isOn(withSeconds)) parts.push(String(date.getUTCSeconds()));
  return isOn(asArray) ? parts : parts.join(':');
}

/** Numbers from 10 on stay numbers: date pickers count with them. */
const twoDigits = (value: number): number | string => (value < 10 ? pad(value) : value);

const shift = (seconds: Seconds, toOwnerZone: unknown): number =>
  isOn(toOwnerZone) ? toZone(seconds, timezone) : Number(seconds ?? 0);
