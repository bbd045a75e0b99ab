import { languageTag } from '../../pure/language-code';
import { now } from '../../pure/now';

const UNITS: [unit: Intl.RelativeTimeFormatUnit, seconds: number][] = [
  ['year', 365 * 86400],
  ['month', 30 * 86400],
  ['day', 86400],
  ['hour', 3600],
  ['minute', 60],
];

/** How long ago a moment was, or how far it is: "3 hours ago", in the active language. */
export function relativeTime(seconds: number | string): string {
  const distance = Number(seconds) - now();
  const [unit, length] = UNITS.find(([, length]) => Math.abs(distance) >= length) ?? ['second', 0];
  // Below a minute it is simply "now".
  return length ? wording('always').format(Math.trunc(distance / length), unit) : wording('auto').format(0, unit);
}

const formats: Record<string, Intl.RelativeTimeFormat> = {};

/** A format is slow to make, and a table asks once for each row. */
function wording(numeric: Intl.RelativeTimeFormatNumeric): Intl.RelativeTimeFormat {
  const key = `${languages.activeLang} ${numeric}`;
  formats[key] ??= new Intl.RelativeTimeFormat(languageTag(languages.activeLang), { numeric });
  return formats[key];
}
