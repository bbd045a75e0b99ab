import { getText } from '../../../../library/core/get-text';
import { type Content, div } from '../../../../library/ui/elements/element';
import { escapeHtml } from '../../../../pure/escape-html';
import { isUnset } from '../../../../pure/nothing';
import { hasOwn, own } from '../../../../pure/own';
import type { CachedRow } from '../../../rows/cached-rows';
import type { CellTable } from '../../../tables/cells';
import type { Column, Columns } from '../../definition';
import { copyKey, shownColumns } from './columns';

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
  const keys = shownColumns(look.column);
  const isText = (key: string): boolean => (own<Column>(join_structure?.cols, key)?.type ?? 'text') === 'text';
  const isBrief = keys.length <= BRIEF && keys.every(isText) && !join_styles;
  const initials = isBrief && initialsOf(lines.find('.is-title > .vrel-form-join-value').text());
  // A link is kept even when nothing is known of its row.
  if (!lines.children().length) lines.append(div('vrel-form-join-id', `#${escapeHtml(id)}`));
  const mark = initials && div('vrel-form-join-initials', initials, { 'aria-hidden': true });
  return div(`vrel-form-join-entry ${classes}`, [mark, lines, button]).toggleClass('is-brief', isBrief);
}

function linesOf(look: Look, id: unknown, row: CachedRow): JQuery {
  const { column } = look;
  const [keys, prefix] = [shownColumns(column), copyKey(column, '')];
  const lines = new Map<string, JQuery>();
  for (const field of Object.keys(row)) {
    const bare = field.startsWith(prefix) ? field.slice(prefix.length) : field;
    const named = keys.includes(field) && !keys.includes(bare) ? field : bare;
    const key = named === 'guest_email' && !keys.includes(named) ? 'email' : named;
    if (!keys.includes(key) || lines.has(key)) continue;

    const style = own<any>(column.join_styles, key) ?? own(column.join_styles, '*') ?? {};
    const cells = [
      div('vrel-form-join-key', labelOf(look, key), { style: style.key }),
      div('vrel-form-join-value', cellOf(look, key, id, row, row[field]), { style: style.val }),
    ];
    const line = div('vrel-form-join-line', cells, { style: style.row });
    lines.set(key, line.toggleClass('is-title', key === keys[0]).toggleClass('is-empty', isUnset(row[field])));
  }
  return div('vrel-form-join-lines', [...lines.values()]);
}

function labelOf({ column, structure }: Look, key: string): string {
  const columns: Columns = column.join_structure?.cols ?? {};
  const words = own(columns, key)?.label || own(structure, key)?.label || nestedLabel(columns, key);
  return words ? getText(words, true) : escapeHtml(key);
}

/** The rows of custom modules also bring copies of the rows that they join themselves. */
function nestedLabel(columns: Columns, key: string): Column['label'] {
  if (!key.includes('_custom_module_')) return undefined;
  for (const nested of Object.values(columns))
    for (const [inner, { label }] of Object.entries<Column>(nested?.join_structure?.cols ?? {}))
      if (copyKey(nested, inner) === key) return label;
  return undefined;
}

/** Only the formats of cells make markup of a value. */
function cellOf(look: Look, key: string, id: unknown, row: CachedRow, value: unknown): Content {
  const { cells } = look;
  const columns: Columns = look.column.join_structure?.cols ?? {};
  const column = own(columns, key);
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

/** The copies that a row holds of a row that it joins: its own "name" is not that row's. */
function copiesIn(row: CachedRow, column: Column, ownColumns: Columns): CachedRow {
  const fields = Object.entries(row);
  const copies = fields.filter(([field]) => field.startsWith(copyKey(column, '')));
  return Object.fromEntries(copies.length ? copies : fields.filter(([field]) => !hasOwn(ownColumns, field)));
}

function initialsOf(name: string): string {
  const letters = name.split(/\s+/).flatMap((word) => word.match(/^\p{L}/u) ?? []);
  return letters.slice(0, 2).join('').toUpperCase();
}
