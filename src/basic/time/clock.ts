import { isOn } from '../../pure/flag';

/** A time of day: "H:mm" or "H:mm:ss", or where a caller says so [hours, minutes]. */
type Clock = string | number[];

export const clock = {
  convert: {
    /** Decimal hours, to two places unless the text has seconds. Whole hours come as text: "8.00". */
    toDecimal(text: string): number | string | undefined {
      const [hours, minutes, seconds] = text.split(':');
      if (minutes === undefined) return undefined;
      if (seconds) return Number(hours) + Number(minutes) / 60 + Number(seconds) / 3600;
      if (Number(minutes) === 0) return `${hours}.00`;
      return Math.round((Number(hours) + Number(minutes) / 60) * 100) / 100;
    },

    toSeconds(text: string): number {
      const [hours, minutes, seconds = 0] = text.split(':').map(Number);
      return hours * 3600 + minutes * 60 + seconds;
    },

    nextQuarter(time: Clock, asArray?: unknown): (number | string)[] {
      const [hours, minutes] = parts(time, asArray);
      return hours === 23 && minutes >= 45 ? ['nextday', 0] : next(hours, minutes, 15);
    },

    /** The next full step of so many minutes; each hour starts anew. */
    nextAvailable(time: Clock, asArray: unknown, interval: number | string): number[] {
      const step = Number(interval);
      if (!(Number.isInteger(step) && step > 0)) throw new Error('Interval cannot be 0');
      const [hours, minutes] = parts(time, asArray);
      return next(hours, minutes, step);
    },
  },
};

const parts = (time: Clock, asArray: unknown): number[] =>
  (isOn(asArray) ? (time as number[]) : (time as string).split(':')).map(Number);

function next(hours: number, minutes: number, step: number): number[] {
  const later = (Math.floor(minutes / step) + 1) * step;
  return later < 60 ? [hours, later] : [hours + 1, 0];
}

export const decimal = {
  convert: {
    /** "10:30" of 10.5 hours. For plug-ins. */
    toTime(value: number | string): string {
      const [hours, hundredths] = Number(value).toFixed(2).split('.');
      return `${hours}:${Math.round(Number(hundredths) * 0.6) || '00'}`;
    },
  },
};
