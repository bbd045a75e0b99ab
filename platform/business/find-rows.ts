import { own } from '../../src/pure/own';
import type { App } from './apps';
import type { Row } from './content';
import type { Table } from './tables';

/** What a client asks of a table. */
export interface Query {
  search: string;
  /** Column to value, or to several joined by commas. */
  filters: Row;
  /** Days, with or without a time of day: "15.01.2026 12:30". */
  date: Row;
  sort: string;
  isDescending: boolean;
}

/** Nobody sees the bare values of these. */
const UNSEARCHED = ['datetime', 'boolean'];

/** The ids of all rows that match, in order. */
export function findRows(app: App, { rows, columns }: Table, { search, filters, date, sort, isDescending }: Query) {
  const { timezone } = app.settings;
  const wanted = search.toLowerCase();
  const searched = Object.entries<Row>(columns).filter(([, { type }]) => !UNSEARCHED.includes(type));
  const isFound = (row: Row) =>
    searched.some(([name, column]) => shownText(app, column, row[name]).toLowerCase().includes(wanted));

  const isBetween = (value: unknown, start: unknown, end: unknown) => {
    const time = timeText(value, timezone);
    return time >= timeText(start, timezone) && time <= `${timeText(end, timezone)}~`; // "~" lets the whole end day in
  };
  const dates: unknown[] = [filters.$dateFilters].flat();
  const passes = (id: string, row: Row) =>
    Object.entries(filters).every(([key, value]) => {
      const column = key.split('.').at(-1) ?? '';
      const cell = column === 'id' ? id : row[column];
      if (dates.includes(key)) return isBetween(cell, dayOf(value), dayOf(filters[`${key}_end`]));
      // What the table doesn't have can't be asked of it.
      return cell === undefined || value === '' || isOneOf(cell, value);
    });
  const dayOf = (moment: unknown) => timeText(moment, timezone).slice(0, 10);

  const found = Object.keys(rows).filter((id) => {
    const row = rows[id];
    if (Number(row.deleted) || (wanted && !isFound(row)) || !passes(id, row)) return false;
    return !date.start || isBetween(row.created_date, date.start, date.end);
  });
  const column = sort.split('.').at(-1) ?? '';
  if (!column) return found;
  const definition = own<Row>(columns, column) ?? {};
  const keyOf = (id: string) => {
    const value = column === 'id' ? id : rows[id][column];
    return definition.type === 'date' ? timeText(value, timezone) : shownText(app, definition, value);
  };
  const sorted = found.sort((one, other) => compare(keyOf(one), keyOf(other)));
  return isDescending ? sorted.reverse() : sorted;
}

const isOneOf = (cell: unknown, value: unknown): boolean =>
  String(value) === String(cell) || String(value).split(',').includes(String(cell));

/** All words under which people may know a value. */
function shownText({ content }: App, { localize, values }: Row, value: unknown = ''): string {
  if (localize) return Object.values(content.locales[String(value)] ?? {}).join(' ');
  return [value, own<unknown>(values, String(value))].filter(Boolean).join(' ');
}

/** Moments in Unix seconds, and days such as "05.03.2024", as texts that compare like the times that they mean. */
function timeText(value: unknown, timeZone: string): string {
  const text = String(value ?? '');
  if (/^\d\d\.\d\d\.\d{4}/.test(text)) return text.replace(/^(..)\.(..)\.(....)/, '$3-$2-$1');
  return Number(text) ? new Date(Number(text) * 1000).toLocaleString('sv-SE', { timeZone }) : text;
}

function compare(one: string, other: string): number {
  return Number(one) - Number(other) || one.localeCompare(other);
}
