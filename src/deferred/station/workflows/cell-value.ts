import { getText } from '../../../library/core/get-text';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import { isRecord } from '../../../pure/deep-merge';
import { escapeHtml } from '../../../pure/escape-html';
import { isOn } from '../../../pure/flag';
import { own } from '../../../pure/own';
import { sameId } from '../../../pure/same-id';
import type { Column } from '../../forms/definition';
import { withLineBreaks } from '../../forms/fields/line-breaks';
import { asWritten, isNone, markupOf } from '../../tables/cells/markup';
import { getData } from '../../tables/export/records';

/** Nobody types when a record was made, but everybody may see it. */
const typeOf = (key: string, { type = '' }: Column): string =>
  key === 'created_date' && type === 'hidden' ? 'datetime' : type;

export const hasCell = (key: string, column: Column): boolean =>
  !['hidden', 'delete', 'id'].includes(typeOf(key, column));

/** A record's value as markup. What its type can't read is shown as it stands. */
export function cellValue(key: string, column: Column, stored: any, isInTable: boolean): string {
  const type = typeOf(key, column);
  const value = isOn(column.multilanguage) ? getText(stored) : stored;
  const choice = own<any>(column.values, value);
  if (!hasCell(key, column)) return '';
  if (type === 'boolean') return isOn(value) ? icon(`${icons.check} module-yes`) : '';
  if (type === 'grid' && isRecord(choice)) return `${icon(choice.icon)} <span>${getText(choice.label)}</span>`;
  // A choice that has gone shows as it is stored.
  if (['select', 'list', 'grid'].includes(type))
    return markupOf(getData(value, column)) || (isNone(value) ? '' : escapeHtml(value));
  if (type === 'textarea' && typeof value === 'string')
    return isOn(column.tiny) ? asWritten(value) : escapeHtml(withLineBreaks(value));
  if (['date', 'datetime', 'timestamp'].includes(type)) {
    // Older records hold 0 for "No date", as forms read it.
    if (value === null || sameId(value, 0)) return 'Kein Datum';
    const moment = value && readMoment(value, type !== 'date', isOn(column.return_UTC_timestamp));
    if (moment) return `${isInTable ? '' : `${icon(globalThis.icon.time)} `}<span> ${moment}</span>`;
  }
  return escapeHtml(isRecord(value) ? getText(value) : value);
}

function readMoment(value: unknown, withTime: boolean, isOwnersMidnight: boolean): string {
  const isText = String(value).includes('.');
  try {
    const seconds = Number(isText ? time.date.convert.fromDate.toTimestamp(String(value)) : value);
    if (!Number.isFinite(seconds)) return '';
    if (withTime) return time.output.date_and_time(seconds, true, true);
    // East of Greenwich the owner's day begins on the day before.
    return time.output.date(seconds, true, false, false, isText || isOwnersMidnight);
  } catch {
    return '';
  }
}
