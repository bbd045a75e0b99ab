import type { Row } from '../../types/content';
import { isUnset } from '../nothing';

// What means the same in the rows of offers, categories and articles.

/** Whether guests get to see it. */
export function isShown({ disabled = 0, deleted = 0 }: Partial<Row>): boolean {
  return Number(disabled) === 0 && Number(deleted) === 0;
}

/** Whether a picture column names a picture. */
export function hasPicture(id: unknown): boolean {
  return !isUnset(id) && Number(id) !== 0;
}

/** The members of a column that holds a comma list. */
export function listOf(column: unknown): string[] {
  return String(column ?? '')
    .split(',')
    .map((member) => member.trim())
    .filter(Boolean);
}

/** The owner's order of what lies directly in an offer or a category: kind (`c` or `a`) and id of each. */
export function sortOf(row?: { sort?: string }): string[][] {
  return listOf(row?.sort).map((entry) => entry.split(':'));
}

/** A view may still bring such a row, but nothing can be done with it. */
export function isDeleted({ deleted }: Partial<Row>): boolean {
  return Number(deleted) === 1;
}
