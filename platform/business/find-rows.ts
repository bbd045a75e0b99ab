import { asText } from '../../src/pure/as-text';
import { parseJson } from '../../src/pure/json';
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

type Test = (row: Row, id: string) => boolean;

/** The ids of all rows that match, in order. */
export function findRows(app: App, table: Table, query: Query): string[] {
  const { rows } = table;
  const tests = [isThere, searchTest(app, table, query), filterTest(app, query), dateTest(app, query)];
  const found = Object.keys(rows).filter((id) => tests.every((test) => test(rows[id], id)));
  const column = columnOf(query.sort);
  if (!column) return found;
  const definition = own<Row>(table.columns, column) ?? {};
  const keyOf = (id: string) => {
    const value = column === 'id' ? id : rows[id][column];
    // Seconds are in order as they are, and to write thousands of them as times takes a minute.
    const isWritten = ['datetime', 'timestamp'].includes(definition.type) && !Number(value);
    return isWritten || definition.type === 'date' ? timeText(app, value) : shownText(app, definition, value);
  };
  const sorted = found.sort((one, other) => compare(keyOf(one), keyOf(other)));
  return query.isDescending ? sorted.reverse() : sorted;
}

const isThere: Test = (row) => !Number(row.deleted);

/** Nobody sees the bare values of these. */
const UNSEARCHED = ['datetime', 'boolean'];

function searchTest(app: App, { columns }: Table, { search }: Query): Test {
  const wanted = search.toLowerCase();
  const searched = Object.entries<Row>(columns).filter(([, { type }]) => !UNSEARCHED.includes(type));
  return (row) =>
    !wanted || searched.some(([name, column]) => shownText(app, column, row[name]).toLowerCase().includes(wanted));
}

function filterTest(app: App, { filters }: Query): Test {
  const ranges: unknown[] = [filters.$dateFilters].flat();
  const dayOf = (moment: unknown) => timeText(app, moment).slice(0, 10);
  return (row, id) =>
    Object.entries(filters).every(([name, value]) => {
      const column = columnOf(name);
      const cell = column === 'id' ? id : row[column];
      if (ranges.includes(name)) return isBetween(timeText(app, cell), dayOf(value), dayOf(filters[`${name}_end`]));
      // What the table doesn't have can't be asked of it.
      return cell === undefined || value === '' || isOneOf(cell, value);
    });
}

function dateTest(app: App, { date: { start, end } }: Query): Test {
  return (row) => !start || isBetween(timeText(app, row.created_date), timeText(app, start), timeText(app, end));
}

/** Some clients write the name of the table before that of the column. */
const columnOf = (name: string): string => name.slice(name.lastIndexOf('.') + 1);

const isOneOf = (cell: unknown, value: unknown): boolean =>
  String(value) === asText(cell) || String(value).split(',').includes(asText(cell));

/** The end counts as a whole: "~" comes after everything that may follow a day or a minute. */
const isBetween = (time: string, start: string, end: string): boolean => time >= start && time <= `${end}~`;

/** All words under which people may know a value. */
function shownText({ content }: App, { localize, multilanguage, values }: Row, value: unknown = ''): string {
  const texts = localize ? content.locales[asText(value)] : multilanguage && parseJson(value);
  const words = Object.values(texts || {}).map((word) => asText(word ?? ''));
  if (words.length) return words.join(' ');
  return [value && asText(value), own<unknown>(values, asText(value))].filter(Boolean).join(' ');
}

/** Moments in Unix seconds, and days such as "05.03.2024", as texts that compare like the times that they mean. */
function timeText({ settings }: App, value: unknown): string {
  const text = asText(value ?? '');
  if (/^\d\d\.\d\d\.\d{4}/.test(text)) return text.replace(/^(..)\.(..)\.(....)/, '$3-$2-$1');
  return Number(text) ? new Date(Number(text) * 1000).toLocaleString('sv-SE', { timeZone: settings.timezone }) : text;
}

function compare(one: string, other: string): number {
  return Number(one) - Number(other) || one.localeCompare(other);
}
