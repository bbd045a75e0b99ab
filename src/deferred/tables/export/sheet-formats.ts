import { isPlainNumber } from '../../../pure/plain-number';

// Left alone, spreadsheet programs guess: they calculate "=1+1", drop the zeros of a phone number and read 5 March as
// 3 May. These attributes tell them: `x:num` and `mso-number-format` Excel, `sdval` and `sdnum` LibreOffice.

/** `looks` are further rules for the cell's style. */
export const asText = (looks = ''): string => `${forExcel('@', undefined, looks)} ${forLibre('0;@')}`;

/** A unit may follow. */
const NUMBER = /^(-?\d+(?:\.(\d+))?)(?: +([^\d"'&;<\\]*))?$/;
const DATE = /^(\d\d?)\.(\d\d?)\.(\d{4})(?: (\d\d?):(\d\d)(?::(\d\d?))?)?$/;

/** Spreadsheets count days from the end of 1899. */
const DAY_OF_1970 = 25569;

export function readAsNumber(text: string): string | undefined {
  const [, digits, decimals, unit] = NUMBER.exec(text.trim()) ?? [];
  if (!digits || !isPlainNumber(digits)) return undefined;
  const pattern = decimals ? `0.${'0'.repeat(decimals.length)}` : '0';
  const value = Number(digits);
  if (!unit) return `${forExcel(pattern, value)} ${forLibre(`0;${pattern}`, value)}`;
  // LibreOffice would show the number without the unit that people have asked for.
  return `${forExcel(`${pattern}" ${unit}"`, value)} ${forLibre('0;@')}`;
}

export function readAsDate(text: string): string | undefined {
  const found = DATE.exec(text.trim());
  if (!found) return undefined;
  const [day, month, year, hour, minute, second] = found.slice(1).map((part) => Number(part ?? 0));
  const moment = new Date(Date.UTC(year, month - 1, day, hour, minute, second));
  if (moment.getUTCDate() !== day || moment.getUTCMonth() !== month - 1) return undefined;
  const clock = found[6] ? ' hh:mm:ss' : found[4] ? ' hh:mm' : '';
  const days = moment.getTime() / 86400000 + DAY_OF_1970;
  return `${forExcel(`dd.mm.yyyy${clock}`, days)} ${forLibre(`1031;TT.MM.JJJJ${clock.toUpperCase()}`, days)}`;
}

function forExcel(format: string, value?: number, looks = ''): string {
  const style = format.replace(/[@.:]/g, '\\$&').replace(/"/g, '\\0022');
  return `${value === undefined ? '' : `x:num="${value}" `}style='${looks}mso-number-format:"${style}"'`;
}

/** The format begins with the language that it is written in. */
function forLibre(format: string, value?: number): string {
  return `${value === undefined ? '' : `sdval="${value}" `}sdnum="1033;${format}"`;
}
