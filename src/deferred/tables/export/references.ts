import { getText } from '../../../library/core/get-text';
import { capitalize } from '../../../pure/capitalize';
import { escapeHtml } from '../../../pure/escape-html';
import { own } from '../../../pure/own';
import type { Column, Columns } from '../../forms/definition';

// A reference names what fills a column of a file: "amount", "address:city" inside a json column, or
// "$join$guests_name", which the server has joined into the row.

export const JOINED = '$join$';

export const isJoined = (reference: string): boolean => reference.includes(JOINED);

export function referredColumn(reference: string, structure: Columns): Column | undefined {
  const [key, inner] = reference.split(':');
  const column = own(structure, key);
  return inner === undefined ? column : own(column?.jsonData, inner);
}

/** The markup above a column. Paper takes the titles of the screen, a file may have its own. */
export function headingOf(reference: string, structure: Columns, medium: 'file' | 'paper'): string {
  if (isJoined(reference)) return escapeHtml(joinedHeading(reference.replace(JOINED, '')));
  const [key, inner] = reference.split(':');
  const column = referredColumn(reference, structure) ?? {};
  const isForFile = medium === 'file' || inner !== undefined;
  const words = (isForFile && column.qable_export_label) || column.qable_label || column.label;
  return words ? getText(words, true) : label(`table_${inner ?? key}`);
}

/** The names of most joined tables are two words, which tell a reader nothing. */
function joinedHeading(name: string): string {
  const words = name.split('_');
  return capitalize((words.length === 4 ? words.slice(2) : words).join(' '));
}
