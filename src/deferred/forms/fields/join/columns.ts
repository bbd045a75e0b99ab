import type { Column } from '../../definition';

/** The keys of the joined table's columns that a join shows. */
export function shownColumns({ join_output, join_structure }: Column): string[] {
  const keys = [join_output || '*'].flat();
  return keys.includes('*') ? Object.keys(join_structure?.cols ?? {}) : keys;
}

/** Under this key a record holds its copy of a column of the joined row. */
export const copyKey = ({ join_to }: Column, key: string): string => `${join_to}_${key}`;
