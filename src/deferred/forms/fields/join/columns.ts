import { isRecord } from '../../../../pure/deep-merge';
import { isUnset } from '../../../../pure/nothing';
import { own } from '../../../../pure/own';
import { sameId } from '../../../../pure/same-id';
import type { CachedRow, Rows } from '../../../rows/cached-rows';
import type { Column } from '../../definition';

/** The keys of the joined table's columns that a join shows. */
export function shownColumns({ join_output, join_structure }: Column): string[] {
  const keys = [join_output || '*'].flat();
  return keys.includes('*') ? Object.keys(join_structure?.cols ?? {}) : keys;
}

/** Under this key a record holds its copy of a column of the joined row. */
export const copyKey = ({ join_to }: Column, key: string): string => `${join_to}_${key}`;

/** How often a definition joins a table, also inside its columns. */
export function joinsOf(table: unknown, definition: unknown): number {
  if (!isRecord(definition)) return 0;
  const inside = Object.values(definition).map((part) => joinsOf(table, part));
  return inside.reduce((sum, count) => sum + count, definition.join_to === table ? 1 : 0);
}

/** The row that a join's value stands for. One without a value in the column that the join keeps is kept by its id. */
export function joinedRow({ join_return_column: key }: Column, value: unknown, rows?: Rows): CachedRow | undefined {
  if (isUnset(value)) return undefined;
  const matches = key ? Object.values(rows ?? {}).filter((row) => sameId(own(row, key), value)) : [];
  return matches.pop() ?? own(rows, String(value));
}
