import { getText } from '../../../../library/core/get-text';
import { escapeHtml } from '../../../../pure/escape-html';
import { own } from '../../../../pure/own';
import type { CachedRow } from '../../../rows/cached-rows';
import type { Column, Columns } from '../../definition';
import { copyKey, joinedColumns } from './columns';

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
  const [keys, prefix] = [joinedColumns(join), copyKey(join, '')];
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
