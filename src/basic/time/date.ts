import { isOn } from '../../pure/flag';
import type { Unset } from '../../pure/nothing';
import { pad } from '../../pure/pad';
import { readDate, writeDate, writeDateAndTime } from './date-text';
import { deviceZone, fromZone, toZone } from './zone';

export const WEEKDAYS = ['monday', 'tuesday', 'wednesday', 'thursday', 'friday', 'saturday', 'sunday'];

interface MonthOptions {
  withTime?: unknown;
  everyDay?: unknown;
  timezone?: unknown;
  timestamp?: unknown;
}

/** Dates as people write them ("DD.MM.YYYY", with or without a time), and what follows from them. */
export const date = {
  convert: {
    fromJSDate: {
      toTimestamp: (value: Date): string => String(Math.floor(value.getTime() / 1000)),
    },

    fromDate: {
      fromTimezoneDate: {
        toUTCDate: (text: string): string => writeDateAndTime(fromZone(readDate(text), deviceZone())),
      },
      fromUTC: {
        toTimezoneDate: (text: string): string => writeDateAndTime(toZone(readDate(text), deviceZone())),
      },

      /** For plug-ins. */
      asEngArray: (text: string): string[] => text.split('.').reverse(),

      /** Counts the month from 0. January becomes month 12 of the year before. For plug-ins. */
      toJsDate(text: string): string {
        const [day, month, year] = text.split('.');
        return month === '01' ? `${day}.12.${Number(year) - 1}` : `${day}.${pad(Number(month) - 1)}.${year}`;
      },

      toStartAndEndOfMonth: monthAround,

      toWeekday(text: string, asName?: unknown): number | string {
        const weekday = (new Date(readDate(text) * 1000).getUTCDay() + 6) % 7;
        return isOn(asName) ? WEEKDAYS[weekday] : weekday;
      },

      /** People type the time of the business, wherever their device thinks it is. Without a zone it is UTC, as shown. */
      toTimestamp: (text: string): string => String(fromZone(readDate(text), timezone)),
      /** For plug-ins. */
      toTimestampKeep: (text: string): string => date.convert.fromDate.toTimestamp(text),
    },
  },
};

/** The month of a date, on the device's clock: as texts, as Unix seconds, or day by day. */
function monthAround(text: string, given?: MonthOptions | Unset) {
  const options = given || {};
  const [, month, year] = text.split('.').map(Number);
  const first = Date.UTC(year, month - 1) / 1000;
  const last = Date.UTC(year, month) / 1000 - 1;
  const moment = (local: number): number => fromZone(local, deviceZone());

  if (isOn(options.withTime)) return { start: `${writeDate(first)} 00:00`, end: `${writeDate(last)} 23:59` };
  if (isOn(options.everyDay)) {
    const days = Array.from({ length: Math.ceil((last - first) / 86400) }, (_day, index) =>
      moment(first + index * 86400),
    );
    return isOn(options.timezone) ? days.map((day) => toZone(day, timezone)) : days;
  }
  if (isOn(options.timestamp)) return { start: String(moment(first)), endOfMonth: String(moment(last)) };
  return { start: writeDate(first), endOfMonth: writeDate(last) };
}
