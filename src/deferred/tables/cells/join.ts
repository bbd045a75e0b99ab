import { getText } from '../../../library/core/get-text';
import { own } from '../../../pure/own';
import type { Column, Columns } from '../../forms/definition';
import { findRow } from '../../rows/cached-rows';
import { type Cell, type CellType, formatCell, withColumns } from './cell';
import { asTyped, isNone, markupOf, styleAttribute } from './markup';

/** The columns that the server has joined into the row, a line for each. */
export const join: CellType = (cell) => {
  if (isNone(cell.value)) return cell.column.join_on_zero || '';
  try {
    return `<div class="vrel-form-join-search-result-entry ">${lines(cell).join('')}</div>`;
  } catch {
    return '';
  }
};

function lines(cell: Cell): string[] {
  const { column, table, id } = cell;
  const row = findRow(column.join_saved_source || table.ORM, id);
  const prefix = `${column.join_alias || column.join_to}_`;
  const wanted = new Set<string>(column.join_output);
  return Object.keys(row as object).flatMap((key) => {
    const name = key.replace(prefix, '');
    return wanted.delete(name) ? line(name, row?.[key], cell) : [];
  });
}

function line(name: string, value: unknown, cell: Cell): string {
  const { join_structure, join_styles } = cell.column;
  const columns: Columns = join_structure?.cols ?? {};
  const joined = own(columns, name);
  const style = (part: string): string => styleAttribute(join_styles?.[name]?.[part] ?? join_styles?.['*']?.[part]);
  const title = joined ? getText(joined.label, true) : asTyped(name);
  const shown = joined ? markupOf(joinedValue(name, value, joined, columns, cell)) : '';
  return `<div class="block w-100 fleft"${style('row')}><div class="col-md-4 fw-600 fellipsis"${style('key')}>${title}</div><div class="col-md-8 fellipsis"${style('val')}>${shown}</div></div>`;
}

function joinedValue(key: string, value: unknown, column: Column, columns: Columns, { table, id }: Cell) {
  if (column.type === 'join') return join({ key, value, id, column, table });
  return withColumns(table, columns, () => formatCell(table, column.type, key, value, id));
}
