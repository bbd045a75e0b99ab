import { own } from '../../../pure/own';
import type { Args } from './args';
import { type ColumnNames, columns, namesOf } from './columns';

/** All that a template gets to know of the element that it draws. */
export interface Drawing {
  id: any;
  row: any;
  args: Args;
  names: ColumnNames;
  /**
   * A column as binding expressions name it. Where the page calls something by the same name, a column that the table
   * lacks has none: the expression then gets nothing, and not what the page means.
   */
  column(name: string): string | undefined;
}

export function newDrawing(id: unknown, row: unknown, args: Args, names: ColumnNames = {}): Drawing {
  return { id, row, args, names, column: (name) => own(names, name) ?? (name in globalThis ? undefined : name) };
}

/** The drawing of a row of the content cache. Templates of plug-ins learn of it from `temp`. */
export function announceDrawing(table: string, id: unknown, args: Args): Drawing {
  columns.setColumnNames(table);
  return newDrawing(id, columns.setData(table, id), args, namesOf(table));
}
