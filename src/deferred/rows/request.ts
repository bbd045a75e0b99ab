import { isRecord } from '../../pure/deep-merge';
import type { Unset } from '../../pure/nothing';
import { own } from '../../pure/own';
import type { Fields } from '../../types/request';
import { askServers, type Road } from './ask-servers';
import { type CachedTable, hasWholeTable, storeTable } from './cached-rows';

export interface RowsQuestion extends Road {
  table: string;
  /** What is looked for: `search` and `filters`, and for a paged table its sort, page and dates. */
  query: object;
  /** Sent after the table and the query, which they may replace. */
  fields?: Fields | Unset;
  endpoint?: string | Unset;
  /** The reply may lack the table. `count` holds the number of all matching rows as `result`, and statistics. */
  answered(table: CachedTable | undefined, count: Record<string, any> | undefined): void;
}

/** How many records were saved by now: rows that were asked for before may be older than those that are shown. */
export const saves = { count: 0 };

/** Asks for rows of a table. Nothing is cached: whose rows they are is the caller's to say. */
export function askForRows(question: RowsQuestion): void {
  const { table, query, fields, endpoint } = question;
  const form = { A: table, F: JSON.stringify(query), ...fields };
  // The reply names the table as it was asked for, and the fields may have replaced that.
  const answered = (reply: any): void =>
    question.answered(tableIn(reply, table) ?? tableIn(reply, form.A), reply?.count);
  askServers(endpoint || 'Data/RFT/Get', form, answered, question);
}

/** The tables from which these columns or filters take their choices, as far as the cache lacks them or rows of them. */
export function missingReferences(...definitions: (Record<string, any> | Unset)[]): string[] {
  const names = definitions
    .flatMap((columns) => Object.values(columns || {}))
    .filter((column) => column?.type === 'localCache' || (column?.type === 'grid' && column.values === 'localCache'))
    .map((column) => column.localCache);
  return [...new Set<string>(names)].filter((name) => name && !hasWholeTable(name));
}

/** Brings whole tables into the cache, for looking up. */
export function askForTables(names: string[], stored: () => void, road: Road): void {
  const answered = (reply: unknown): void => {
    for (const name of names) storeTable(name, tableIn(reply, name), true);
    stored();
  };
  askServers('Content/Get', { data: names }, answered, road);
}

/**
 * The same behind the page's loader, for those who only show rows. `done` is also called after a failure, which the user
 * is told: ids in place of names are better than nothing.
 */
export function fetchReferences(names: string[], done: () => void, main?: Road['main']): void {
  if (!names.length) {
    done();
    return;
  }
  const end = (): void => {
    loader.stop();
    done();
  };
  loader.start();
  askForTables(names, end, { main, failed: end });
}

/** Servers send "no rows" as an empty list, and a list with gaps as a record. */
function tableIn(reply: any, name: string): CachedTable | undefined {
  const sent = own<any>(reply, name);
  const table = isRecord(sent) && 0 in sent && isRecord(sent[1]) ? Object.assign([], sent) : sent;
  if (!Array.isArray(table)) return undefined;
  if (!table[0] || Array.isArray(table[0])) table[0] = { ...table[0] };
  if (hasGaps(table[4])) table[4] = Object.values(table[4]);
  return table as CachedTable;
}

/** Keys that leave no gap, or are the ids themselves, came in an order that is lost: such a table sorts by itself. */
const hasGaps = (ids: unknown): ids is object =>
  isRecord(ids) &&
  Object.entries(ids).some(([place, id], _index, { length }) => Number(place) >= length && place !== String(id));
