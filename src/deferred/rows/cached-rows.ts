import { del, set } from '../../library/content/view/observe';
import { isRecord, isSafeName } from '../../pure/deep-merge';
import { own } from '../../pure/own';

/**
 * The one way to the rows of `localCache`. It holds the app's content as plain maps, and loaded tables as lists with the
 * rows in the first place. Views hold a row's object, so a row is filled and never replaced.
 */

export type CachedRow = Record<string, any>;
export type Rows = Record<string, CachedRow>;

/** A table as the servers send it. Without rows they send an empty list or false in the first place. */
export type CachedTable = [
  rows: Rows,
  structure: Record<string, any>,
  checksum?: string,
  unused?: unknown,
  order?: (string | number)[],
  workflowColumns?: string[],
];

/** By name, oldest first: the tables that keep rows of their own, above the one that the cache held before them. */
const stacks = new Map<string, CachedTable[]>();
const everHeld = new WeakSet<CachedTable>();
/** By the name of their records: tables on the page that the cache shows by another name. */
const namesakes = new Map<string, Set<CachedTable>>();
/** Stored from searches and single rows: good for looking up, but no list of choices. */
const partial = new WeakSet<CachedTable>();

export const emptyTable = (): CachedTable => [{}, {}, '', ''];

export const hasTable = (name: string): boolean => !!own(localCache, name);

/** Whether there is content of that name, or a table that was loaded with all its rows. */
export function hasWholeTable(name: string): boolean {
  const lasting = lastingTable(name);
  return lasting ? !partial.has(lasting) : hasTable(name) && !loadedTable(name);
}

/** The loaded table of that name; content is none. */
export function loadedTable(name: string): CachedTable | undefined {
  const table = own(localCache, name);
  return isLoaded(table) ? table : undefined;
}

/** The rows that the cache shows under that name, of content or of a loaded table. */
export function rowsOf(name: string): Rows | undefined {
  const table = own(localCache, name);
  return isLoaded(table) ? rowsIn(table) : table || undefined;
}

/** With those that only a table behind the newest one has. */
export const allRowsOf = (name: string): Rows => Object.assign({}, ...everyRows(name).reverse());

/** Also finds a row that only a table behind the newest one has. */
export function findRow(name: string, id: unknown): CachedRow | undefined {
  for (const rows of everyRows(name)) {
    const row = own(rows, String(id));
    if (isRecord(row)) return row;
  }
  return undefined;
}

export function fillRow(row: CachedRow, fields: CachedRow): CachedRow {
  for (const [field, value] of Object.entries(fields)) if (isSafeName(field)) set(row, field, value);
  return row;
}

/** Changes a row in every table that has it, and tells whether one had. */
export function changeRow(name: string, id: unknown, fields: CachedRow): boolean {
  return fillCopies(everyRows(name), id, fields).length > 0;
}

/** Changes a row, or adds it. A table that is missing stays so. */
export function putRow(name: string, id: unknown, fields: CachedRow): void {
  changeRow(name, id, fields);
  const row = findRow(name, id) ?? fillRow({}, fields);
  for (const rows of [rowsOf(name), lastingRows(name)]) addTo(rows, id, row);
}

export function removeRow(name: string, id: unknown): void {
  for (const rows of everyRows(name)) if (own(rows, String(id))) del(rows, String(id));
}

/** Keeps the rows of a reply for looking up; `isWhole` when there are no others. Content is left alone. */
export function storeTable(name: string, table: unknown, isWhole = false): void {
  if (!isLoaded(table) || !isSafeName(name) || (hasTable(name) && !loadedTable(name))) return;
  const lasting = lastingTable(name) ?? addLastingTable(name, table);
  for (const [id, fields] of Object.entries(rowsIn(table)))
    addTo(rowsIn(lasting), id, fillCopies(rowsNamed(name), id, fields)[0] ?? fields);
  if (!isWhole) return;
  partial.delete(lasting);
  Object.assign(lasting, table, [lasting[0]]); // single rows came without a structure
}

/**
 * For a table on the page, which keeps its own rows: changes reach them, and the cache shows them while the table is the
 * newest of its name, unless that is a name of content. Returns what lets go of them; the last table's rows stay cached.
 */
export function holdTable(name: string, table: CachedTable): () => void {
  if (!isSafeName(name)) return () => {};
  const before = loadedTable(name);
  const stack = stacks.get(name) ?? (before && !everHeld.has(before) && before !== table ? [before] : []);
  stacks.set(name, stack);
  stack.push(table);
  everHeld.add(table);
  if (before || !hasTable(name)) set(localCache, name, table);

  let isHeld = true;
  return () => {
    if (!isHeld) return;
    isHeld = false;
    stack.splice(stack.lastIndexOf(table), 1);
    if (stack.length && loadedTable(name) === table) set(localCache, name, stack[stack.length - 1]);
    if (!stack.some((other) => everHeld.has(other))) stacks.delete(name);
  };
}

/**
 * Lets changes of these records reach a table that has another name. Rows that the servers send for others don't: what
 * both call by one word, like a sum, may be two values. Returns what lets go of the table.
 */
export function followRecords(name: string, table: CachedTable): () => void {
  const tables = namesakes.get(name) ?? new Set();
  namesakes.set(name, tables.add(table));
  return () => void tables.delete(table);
}

/**
 * Writes the rows of a reply into a table's own, and returns them as they are kept: a row that is known already is that
 * very object, with the new values. Content and lookup tables take them in too.
 */
export function takeRows(name: string, table: CachedTable, given: Rows): Rows {
  const [ownRows, lasting] = [rowsIn(table), lastingRows(name)];
  const kept: Rows = {};
  for (const [id, fields] of Object.entries(given || {})) {
    if (!isRecord(fields) || !isSafeName(id)) continue;
    const [known] = fillCopies(rowsNamed(name), id, fields);
    kept[id] = own(ownRows, id) ? fillRow(ownRows[id], fields) : (known ?? fields);
    for (const rows of [ownRows, lasting]) addTo(rows, id, kept[id]);
  }
  return kept;
}

/** The names of a custom module's tables. A further digit makes it another module. */
export function tablesOfModule(moduleId: unknown): string[] {
  const isOurs = (rest: string): boolean => !/^\d/.test(rest);
  return Object.keys(localCache).filter((name) => name.split(`GC-M${moduleId}`).slice(1).some(isOurs));
}

const isLoaded = (table: unknown): table is CachedTable => Array.isArray(table) && table.length > 0;

function rowsIn(table: CachedTable): Rows {
  // Rows whose ids count up from 0 come as a list too.
  if (!isRecord(table[0])) table[0] = { ...(table[0] as object) };
  return table[0];
}

const everyRows = (name: string): Rows[] => [...rowsNamed(name), ...[...(namesakes.get(name) ?? [])].map(rowsIn)];

function rowsNamed(name: string): Rows[] {
  const [shown, held] = [rowsOf(name), [...(stacks.get(name) ?? [])].reverse().map(rowsIn)];
  return shown ? [shown, ...held] : held;
}

function fillCopies(tables: Rows[], id: unknown, fields: CachedRow): CachedRow[] {
  const copies = [...new Set(tables.map((rows) => own(rows, String(id))))].filter(isRecord);
  return copies.map((row) => fillRow(row, fields));
}

/** The rows that outlast the tables on the page: content, or a table that was stored for looking up. */
function lastingRows(name: string): Rows | undefined {
  const lasting = lastingTable(name);
  if (lasting) return rowsIn(lasting);
  return loadedTable(name) ? undefined : rowsOf(name);
}

function lastingTable(name: string): CachedTable | undefined {
  const shown = loadedTable(name);
  const lowest = shown && (stacks.get(name)?.[0] ?? shown);
  return lowest && !everHeld.has(lowest) ? lowest : undefined;
}

/** A table on the page exports, sorts and hands on its rows, so it gets none that it hasn't asked for. */
function addLastingTable(name: string, sent: CachedTable): CachedTable {
  const stack = loadedTable(name) && stacks.get(name);
  const lasting: CachedTable = Object.assign([...sent] as CachedTable, [stack ? {} : { ...rowsOf(name) }]);
  partial.add(lasting);
  if (stack) stack.unshift(lasting);
  else set(localCache, name, lasting);
  return lasting;
}

function addTo(rows: Rows | undefined, id: unknown, row: CachedRow | undefined): void {
  if (rows && isRecord(row) && isSafeName(String(id)) && !own(rows, String(id))) set(rows, String(id), row);
}
