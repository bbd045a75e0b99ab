import { own } from '../../../pure/own';
import { temp } from './state';

export type ColumnNames = Record<string, string>;

/** Lists draw many rows of one table, and finding the first of a long one takes time. */
let last: { table: string; names: ColumnNames } | undefined;

/** The columns of a table. One that its first row lacks doesn't count. */
export function namesOf(table: string): ColumnNames {
  if (last?.table === table) return last.names;
  const row = firstRow(table);
  const names = Object.fromEntries(Object.keys(row ?? {}).map((name) => [name, name]));
  last = row && { table, names };
  queueMicrotask(() => {
    last = undefined; // by the next list, newer rows may have come
  });
  return names;
}

/** How templates of plug-ins learn of the row that is being drawn. */
export const columns = {
  setColumnNames(table: string): void {
    temp.columnNames = namesOf(table);
    temp.currentEntity = table;
  },

  setData(table: string, id: unknown): any {
    temp.currentData = columns.getData(table, id);
    return temp.currentData;
  },

  getColumnName(name: string): string | undefined {
    // Older servers call the resources of an article so.
    if (name === 'resources' && firstRow('articles')?.therapeuts) return 'therapeuts';
    return own(temp.columnNames, name);
  },

  getData(table: string, id: any): any {
    return own(own(localCache, table), id);
  },

  /** A value of the row that is being drawn. */
  get(name: string): any {
    return own(temp.currentData, columns.getColumnName(name) ?? '');
  },
};

function firstRow(table: string): Record<string, any> | undefined {
  for (const id in localCache[table]) return localCache[table][id];
  return undefined;
}
