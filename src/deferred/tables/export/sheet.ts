import type { Content } from '../../../library/ui/elements/element';
import { escapeHtml } from '../../../pure/escape-html';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import type { Column, Columns } from '../../forms/definition';
import type { CachedRow } from '../../rows/cached-rows';
import { FIGURES, heldBy } from '../cells';
import { asTyped } from '../cells/markup';
import { inOneCell } from './one-cell';
import type { RowRecord } from './records';
import { headingOf, referredColumn } from './references';
import { asText, readAsDate, readAsNumber } from './sheet-formats';

const isSummed = (column?: Column): boolean => ['number', 'money'].includes(heldBy(column));
const HEADING = asText('background-color:#2DAECF;color:white;');
const UMLAUTS: Record<string, string> = { ü: '&uuml;', ö: '&ouml;', ä: '&auml;' };

export interface Sheet {
  structure: Columns;
  references: string[];
  entries: { row: CachedRow; record: RowRecord }[];
  /** Columns that hold lists: a record gets a line for each element. */
  clone?: string[];
}

/** The text of an ".xls" file: a page with one table, which spreadsheet programs open. */
export function writeSheet(sheet: Sheet): string {
  const { structure, references, entries } = sheet;
  const heads = references.map(
    (reference) => `<th ${HEADING}>${inOneCell(headingOf(reference, structure, 'file'))}</th>`,
  );
  const lines = entries.flatMap(({ row, record }, index) => {
    const start = index % 2 ? '<tr style="background:#e8e8e8">' : '<tr>';
    return copiesOf(record, row, sheet).map(
      (copy) => `${start}${references.map((reference) => cell(reference, copy[reference], structure)).join('')}</tr>`,
    );
  });
  const head = '<meta charset="utf-8"><style>br {mso-data-placement:same-cell;}</style>';
  const table = `<table style="display:block"><thead><tr>${heads.join('')}</tr></thead><tbody>${lines.join('\n')}</tbody></table>`;
  return `<html xmlns:x="urn:schemas-microsoft-com:office:excel"><head>${head}</head><body>${table}</body></html>`;
}

/** Figures stand in the first line only, or their sum would count them again. */
function copiesOf(record: RowRecord, row: CachedRow, { structure, references, clone }: Sheet): RowRecord[] {
  const listOf = (key: string): Content[] => {
    if (Array.isArray(record[key])) return record[key];
    return Array.isArray(row[key]) ? row[key].map(asTyped) : [];
  };
  if (!clone || !references.includes(clone[0]) || isUnset(listOf(clone[0])[0])) return [record];
  const figures = references.filter((key) => !clone.includes(key) && isSummed(own(structure, key)));
  return listOf(clone[0]).map((_element, index) => ({
    ...record,
    ...Object.fromEntries(clone.map((key) => [key, listOf(key)[index]])),
    ...Object.fromEntries(index ? figures.map((key) => [key, 0]) : []),
  }));
}

function cell(reference: string, value: Content, structure: Columns): string {
  const column = own(structure, reference) ?? {};
  const shown = inOneCell(value);
  const kind = kindOf(column, shown);
  const marks = formatOf(kind, shown, referredColumn(reference, structure) ?? {});
  const isSwapped = kind === 'd' && !column.qable_export_xls_format;
  const text = (isSwapped ? shown.replace(/^([^.]*)\.([^.]*)/, '$2.$1') : shown)
    .replace(/[üöä]/g, (letter) => UMLAUTS[letter])
    .replace(/<br>/g, '&nbsp;-&nbsp;');
  return `<td data-column="${escapeHtml(reference)}" data-t="${escapeHtml(kind)}" ${marks}>${text}</td>`;
}

/** "n" for a number, "d" for a date, "s" for text. */
function kindOf(column: Column, shown: string): string {
  if (column.qable_export_xls_format) return column.qable_export_xls_format;
  if (column.type === 'date') return shown ? 'd' : 's';
  return isSummed(column) || column.type === 'id' || column.mysql_type?.toLowerCase() === 'int(11)' ? 'n' : 's';
}

/** Taxes, times and what lies inside a json column are of the kind "s", but people calculate with them too. */
function formatOf(kind: string, shown: string, column: Column): string {
  const held = column.qable_export_xls_format ? 'text' : heldBy(column);
  const isDate = kind === 'd' || held === 'moment';
  const isNumber = kind === 'n' || FIGURES.includes(held);
  return (isDate && readAsDate(shown)) || (isNumber && readAsNumber(shown)) || asText();
}
