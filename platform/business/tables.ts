import { isOn } from '../../src/pure/flag';
import { own } from '../../src/pure/own';
import type { App } from './apps';
import { isContent, type Row } from './content';
import { REFERENCES } from './references';

/** Records of a business that are no content: sales, guests, and what its own modules keep. */
export interface Table {
  rows: Row;
  /** Definitions by column, as forms and tables of the client take them. */
  columns: Row;
  /** Another one after each change of the rows. */
  version: string;
}

export function openTables({ tables = {}, forms = {}, modules = {}, moduleRows = {} }: Row): Record<string, Table> {
  const opened: Record<string, Table> = {};
  for (const [name, { struct }] of Object.entries<Row>(forms))
    opened[name] = { rows: {}, columns: struct, version: '' };
  for (const [name, [rows, columns, version]] of Object.entries<any>(tables)) opened[name] = { rows, columns, version };
  for (const [id, { cols }] of Object.entries<Row>(modules)) {
    const name = moduleTable(id);
    // A table view shows all columns of its module, unless one says otherwise.
    const shown = Object.entries<Row>(cols).map(([key, column]) => [key, { qable: 1, qable_size: 2, ...column }]);
    opened[name] = { rows: moduleRows[name] ?? {}, columns: Object.fromEntries(shown), version: '' };
  }
  return opened;
}

export const moduleTable = (id: unknown): string => `_custom_module_${id}`;
export const isModuleTable = (name: string): boolean => name.startsWith(moduleTable(''));

/** Each view and form of a module has a name of its own, "GC-M3V12" or "GC-M3F5", for the one table of the module. */
export const tableName = (name: string): string => name.replace(/^GC-M(\d+).*/, (_, id) => moduleTable(id));

/** The form that reworks one entry of the picture table, which holds bare addresses. */
export const PICTURE_FORM = 'pics_edit';

/** With `isStaff` off, as everybody may read it. */
export function findTable(app: App, name: string, isStaff = true): Table | undefined {
  if (name === PICTURE_FORM) {
    const rows = Object.entries(app.content.pics).map(([id, pic_url]) => [id, { id, pic_url }]);
    const columns = own(app.forms, name)?.struct ?? {};
    return { rows: Object.fromEntries(rows), columns, version: String(app.contentVersion) };
  }
  if (!isContent(name)) {
    const table = own(app.tables, tableName(name));
    return table && !isStaff ? withoutColumns(table, own<string[]>(app.ofStaff, tableName(name))) : table;
  }
  const columns = Object.keys(app.columns[name] ?? {}).map((column) => {
    const localize = REFERENCES[name]?.[column] === 'locales' ? 1 : 0;
    return [column, { type: 'text', label: column, localize }];
  });
  return {
    rows: app.content[name],
    columns: { ...Object.fromEntries(columns), ...own(app.forms, name)?.struct },
    version: String(app.contentVersion),
  };
}

function withoutColumns({ rows, columns, version }: Table, hidden: string[] = []): Table {
  const open = (cells: Row): Row => Object.fromEntries(Object.entries(cells).filter(([key]) => !hidden.includes(key)));
  const openRows = Object.entries<Row>(rows).map(([id, row]) => [id, open(row)]);
  return { rows: Object.fromEntries(openRows), columns: open(columns), version };
}

/** The form for records of that name. A table without one has its editable columns. */
export function findForm(app: App, name: string): Row | undefined {
  const form = own(app.forms, name);
  if (form || isContent(name)) return form;
  const columns = Object.entries<Row>(findTable(app, name)?.columns ?? {}).filter(([, { edit }]) => isOn(edit));
  return columns.length ? { struct: Object.fromEntries(columns) } : undefined;
}

/** A table, or some of its rows, as clients keep it. They know the form by the text at its fourth place. */
export function cachedTable(app: App, name: string, isStaff: boolean, ids?: string[]): unknown[] {
  const { rows, columns, version } = findTable(app, name, isStaff) ?? { rows: {}, columns: {}, version: '' };
  const sent = ids ?? Object.keys(rows);
  const table = [Object.fromEntries(sent.map((id) => [id, rows[id]])), columns, version, '', sent.map(asNumber)];
  // The buttons of these rows hand such columns to the module's work.
  return isModuleTable(tableName(name)) ? [...table, ['id', ...Object.keys(columns)]] : table;
}

const asNumber = (id: string): number | string => (Number.isNaN(Number(id)) ? id : Number(id));
