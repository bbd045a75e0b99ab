import { type Content, div } from '../../../../library/ui/elements/element';
import { escapeHtml } from '../../../../pure/escape-html';
import { isUnset } from '../../../../pure/nothing';
import { own } from '../../../../pure/own';
import type { CachedRow } from '../../../rows/cached-rows';
import type { Column, Columns } from '../../definition';
import { copiesIn, joinedColumns } from './columns';
import { type JoinLine, joinLines } from './lines';

/** What the entries of one join are drawn with. */
export interface Look {
  column: Column;
  /** The server's, for columns that the join doesn't describe. */
  structure: Columns | undefined;
  cells: CellTable;
}

/** So few plain texts speak for themselves, like a name and an address: their labels are left to screen readers. */
const BRIEF = 2;

/** A row of the joined table, with a line for each column that the join shows, and a button. */
export function drawEntry(look: Look, classes: string, id: unknown, row: CachedRow, button: JQuery): JQuery {
  const lines = linesOf(look, id, row);
  const { join_structure, join_styles } = look.column;
  const keys = joinedColumns(look.column);
  const isText = (key: string): boolean => (own<Column>(join_structure?.cols, key)?.type ?? 'text') === 'text';
  const isBrief = keys.length <= BRIEF && keys.every(isText) && !join_styles;
  const initials = isBrief && initialsOf(lines.find('.is-title > .vrel-form-join-value').text());
  // A link is kept even when nothing is known of its row.
  if (!lines.children().length) lines.append(div('vrel-form-join-id', `#${escapeHtml(id)}`));
  const mark = initials && div('vrel-form-join-initials', initials, { 'aria-hidden': true });
  return div(`vrel-form-join-entry ${classes}`, [mark, lines, button]).toggleClass('is-brief', isBrief);
}

function linesOf({ cells, column, structure }: Look, id: unknown, row: CachedRow): JQuery {
  const [first] = joinedColumns(column);
  const lines = joinLines(column, row, structure).map((line) => {
    const { key, title, value, style } = line;
    const parts = [
      div('vrel-form-join-key', title, { style: style.key }),
      div('vrel-form-join-value', cellOf(cells, column, line, id, row), { style: style.val }),
    ];
    const element = div('vrel-form-join-line', parts, { style: style.row });
    return element.toggleClass('is-title', key === first).toggleClass('is-empty', isUnset(value));
  });
  return div('vrel-form-join-lines', lines);
}

/** Only the formats of cells make markup of a value. */
function cellOf(
  cells: CellTable,
  join: Column,
  { key, column, value }: JoinLine,
  id: unknown,
  row: CachedRow,
): Content {
  const columns: Columns = join.join_structure?.cols ?? {};
  if (column?.type === 'join')
    return linesOf({ cells, column, structure: undefined }, id, copiesIn(row, column, columns));
  try {
    Object.assign(cells, { head_structure: columns, current_values: row });
    const formatter = own(cells.form_types, column?.type ?? '');
    if (formatter) return formatter(key, value, id as string, '', cells);
  } catch (error) {
    console.warn(`The format of the column ${key} fails.`, error);
  }
  return isUnset(value) ? '' : escapeHtml(value);
}

function initialsOf(name: string): string {
  const letters = name.split(/\s+/).flatMap((word) => word.match(/^\p{L}/u) ?? []);
  return letters.slice(0, 2).join('').toUpperCase();
}
