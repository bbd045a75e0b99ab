import { isUnset } from '../../pure/nothing';
import { now } from '../../pure/now';
import { deviceZone, fromZone, type Seconds, toZone } from './zone';

const DAY = 86400;

/** Moments as numbers: Unix seconds, or the same shifted so that their UTC fields show the time of a zone. */
export const timestamp = {
  UTC: now,
  /** What the clocks of the app's owner show. */
  timezone: (): number => toZone(now(), timezone),
  browser: (): number => toZone(now(), deviceZone()),
  custom: (zone: string): number => toZone(now(), zone),

  /** The owner's last midnight, as a moment and as the owner's clocks showed it. For plug-ins. */
  UTC_00: (): number => fromZone(timestamp.timezone_00(), timezone),
  timezone_00: (): number => Math.floor(timestamp.timezone() / DAY) * DAY,

  convert: {
    fromUTC: {
      toTimezone: (seconds?: Seconds): number => toZone(seconds, timezone),
      /** "YYYY-MM-DDTHH:mm:ss" on the device's clock. */
      toJSDate: (seconds?: Seconds): string => isoText(toZone(seconds, deviceZone())),
    },
    fromTimezone: {
      toUTC: (seconds: Seconds): string => String(fromZone(Number(seconds ?? 0), timezone)),
      toJSDate(seconds: Seconds, isOwnersTime = false): string {
        const { fromTimezone, fromUTC } = timestamp.convert;
        return fromUTC.toJSDate(isOwnersTime ? fromTimezone.toUTC(seconds) : seconds);
      },
    },
    /** Seconds since midnight, of the owner's now when none are given. */
    toSeconds(seconds?: Seconds): number {
      const sinceMidnight = (Number(seconds) || timestamp.timezone()) % DAY;
      return sinceMidnight < 0 ? sinceMidnight + DAY : sinceMidnight;
    },
  },

  /** So many days later, Saturdays and Sundays not counted, at the same time of day: in a zone, else on the device. */
  addWorkDays(seconds: Seconds | false, days: number | string, zone: string = deviceZone()): string {
    let local = toZone(isUnset(seconds) ? now() : seconds, zone);
    for (let left = Number(days); left > 0; ) {
      local += DAY;
      const weekday = new Date(local * 1000).getUTCDay();
      if (weekday !== 0 && weekday !== 6) left--;
    }
    return String(Math.floor(fromZone(local, zone)));
  },
};

const isoText = (local: number): string => new Date(local * 1000).toISOString().slice(0, 19);
