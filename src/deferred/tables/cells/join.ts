import type { Content } from '../../../library/ui/elements/element';
import type { Columns } from '../../forms/definition';
import { copiesIn } from '../../forms/fields/join/columns';
import { type JoinLine, joinLines } from '../../forms/fields/join/lines';
import { type CachedRow, findRow } from '../../rows/cached-rows';
import { type Cell, type CellType, formatCell, withColumns } from './cell';
import { asTyped, isNone, markupOf, styleAttribute } from './markup';

/** The columns that the server has joined into the row, a line for each. */
export const join: CellType = (cell) => {
  const { value, column, table, id } = cell;
  if (isNone(value)) return column.join_on_zero || '';
  try {
    const source = column.join_saved_source || table.ORM;
    return entry(cell, (source ? findRow(source, id) : table.current_values) as CachedRow, table.head_structure);
  } catch {
    return '';
  }
};

function entry(cell: Cell, row: CachedRow, ownColumns: Columns): string {
  const lines = joinLines(cell.column, copiesIn(row, cell.column, ownColumns)).map((joined) => {
    const [line, key, val] = [joined.style.row, joined.style.key, joined.style.val].map(styleAttribute);
    const shown = markupOf(joinedValue(cell, row, joined));
    return `<div class="block w-100 fleft"${line}><div class="col-md-4 fw-600 fellipsis"${key}>${joined.title}</div><div class="col-md-8 fellipsis"${val}>${shown}</div></div>`;
  });
  // A link counts, even when nothing is known of its row.
  const shown = lines.join('') || `<div class="col-md-8">#${asTyped(cell.value)}</div>`;
  return `<div class="vrel-form-join-search-result-entry ">${shown}</div>`;
}

function joinedValue(cell: Cell, row: CachedRow, { key, value, column }: JoinLine): Content {
  const { table, id } = cell;
  const columns: Columns = cell.column.join_structure?.cols ?? {};
  if (column?.type !== 'join')
    return withColumns(table, columns, () => formatCell(table, column?.type, key, value, id));
  return isNone(value) ? column.join_on_zero || '' : entry({ ...cell, key, value, column }, row, columns);
}
