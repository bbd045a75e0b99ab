import { getText } from '../../../../library/core/get-text';
import { isRecord } from '../../../../pure/deep-merge';
import { escapeHtml } from '../../../../pure/escape-html';
import { isUnset } from '../../../../pure/nothing';
import { hasOwn, own } from '../../../../pure/own';
import { sameId } from '../../../../pure/same-id';
import type { CachedRow, Rows } from '../../../rows/cached-rows';
import type { Column, Columns } from '../../definition';

/** The keys of the joined table's columns that a join shows. */
export function shownColumns({ join_output, join_structure }: Column): string[] {
  const keys = [join_output || '*'].flat();
  return keys.includes('*') ? Object.keys(join_structure?.cols ?? {}) : keys;
}

/** Under this key a record holds its copy of a column of the joined row. */
export const copyKey = ({ join_to, join_alias }: Column, key: string): string => `${join_alias || join_to}_${key}`;

/** The copies that a row holds of a row that it joins: its own "name" is not that row's. */
export function copiesIn(row: CachedRow, column: Column, ownColumns: Columns): CachedRow {
  const prefix = copyKey(column, '');
  const isCopy = (field: string): boolean =>
    field.startsWith(prefix) || !(hasOwn(ownColumns, field) || hasOwn(row, prefix + field));
  return Object.fromEntries(Object.entries(row).filter(([field]) => isCopy(field)));
}

/** How many columns of a definition have their copies under the same keys, also inside its columns. */
export function joinsLike(column: Column, definition: unknown): number {
  if (!isRecord(definition)) return 0;
  const inside = Object.values(definition).map((part) => joinsLike(column, part));
  const isAlike = definition.join_to && copyKey(definition, '') === copyKey(column, '');
  return inside.reduce((sum, count) => sum + count, isAlike ? 1 : 0);
}

/** What a join shows of a column of its row. */
export interface JoinLine {
  key: string;
  /** Markup. */
  title: string;
  value: unknown;
  column: Column | undefined;
  style: { row?: string; key?: string; val?: string };
}

/** In the order of the row. The structure is the server's, for columns that the join doesn't describe. */
export function joinLines(join: Column, row: CachedRow, structure?: Columns): JoinLine[] {
  const [keys, prefix] = [shownColumns(join), copyKey(join, '')];
  const columns: Columns = join.join_structure?.cols ?? {};
  const lines = new Map<string, JoinLine>();
  for (const [field, value] of Object.entries(row)) {
    const bare = field.startsWith(prefix) ? field.slice(prefix.length) : field;
    const named = keys.includes(field) && !keys.includes(bare) ? field : bare;
    const key = named === 'guest_email' && !keys.includes(named) ? 'email' : named;
    if (!keys.includes(key) || lines.has(key)) continue;
    const words = own(columns, key)?.label || own(structure, key)?.label || nestedLabel(columns, key);
    const title = words ? getText(words, true) : escapeHtml(key);
    const style = own<any>(join.join_styles, key) ?? own(join.join_styles, '*') ?? {};
    lines.set(key, { key, title, value, column: own(columns, key), style });
  }
  return [...lines.values()];
}

/** The rows of custom modules also bring copies of the rows that they join themselves. */
function nestedLabel(columns: Columns, key: string): Column['label'] {
  if (!key.includes('_custom_module_')) return undefined;
  for (const nested of Object.values(columns))
    for (const [inner, { label }] of Object.entries<Column>(nested?.join_structure?.cols ?? {}))
      if (copyKey(nested, inner) === key) return label;
  return undefined;
}

/** The row that a join's value stands for. One without a value in the column that the join keeps is kept by its id. */
export function joinedRow({ join_return_column: key }: Column, value: unknown, rows?: Rows): CachedRow | undefined {
  if (isUnset(value)) return undefined;
  const matches = key ? Object.values(rows ?? {}).filter((row) => sameId(own(row, key), value)) : [];
  return matches.pop() ?? own(rows, String(value));
}
