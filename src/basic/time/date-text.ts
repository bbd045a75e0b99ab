import { pad } from '../../pure/pad';

/** Reads "DD.MM.YYYY", with or without a time, as seconds whose UTC fields are the written ones. */
export function readDate(text: string): number {
  const [day, month, year, hour = 0, minute = 0, second = 0] = text.split(/[. :]/).map(Number);
  return Date.UTC(year, month - 1, day, hour, minute, second) / 1000;
}

/** "DD.MM.YYYY" of the UTC fields. */
export function writeDate(seconds: number): string {
  const date = new Date(seconds * 1000);
  return `${pad(date.getUTCDate())}.${pad(date.getUTCMonth() + 1)}.${date.getUTCFullYear()}`;
}

/** "HH:mm" of the UTC fields. */
export function writeClock(seconds: number): string {
  const date = new Date(seconds * 1000);
  return `${pad(date.getUTCHours())}:${pad(date.getUTCMinutes())}`;
}

export const writeDateAndTime = (seconds: number): string => `${writeDate(seconds)} ${writeClock(seconds)}`;
