import { isRecord } from '../../../../pure/deep-merge';
import { isUnset } from '../../../../pure/nothing';
import { hasOwn, own } from '../../../../pure/own';
import { sameId } from '../../../../pure/same-id';
import type { CachedRow, Rows } from '../../../rows/cached-rows';
import type { Column, Columns } from '../../definition';

/** The keys of the joined table's columns that a join shows. */
export function joinedColumns({ join_output, join_structure }: Column): string[] {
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

/** The row that a join's value stands for. One without a value in the column that the join keeps is kept by its id. */
export function joinedRow({ join_return_column: key }: Column, value: unknown, rows?: Rows): CachedRow | undefined {
  if (isUnset(value)) return undefined;
  const matches = key ? Object.values(rows ?? {}).filter((row) => sameId(own(row, key), value)) : [];
  return matches.pop() ?? own(rows, String(value));
}
