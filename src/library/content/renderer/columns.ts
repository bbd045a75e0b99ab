import { own } from '../../../pure/own';
import { temp } from './state';

/**
 * Names of columns as binding expressions may use them. One that the table lacks has no name: the expression then gets
 * nothing, where it would else find whatever the page calls by that name.
 */
export const columns = {
  setColumnNames(table: string): void {
    if (table === temp.currentEntity) return;
    const row = firstRow(table);
    temp.columnNames = Object.fromEntries(Object.keys(row ?? {}).map((name) => [name, name]));
    temp.currentEntity = row ? table : null;
    temp.copiers.clear();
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
    return localCache[table]?.[id];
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
