import { getText } from '../../../library/core/get-text';
import { type Content, div, newElement } from '../../../library/ui/elements/element';
import { isRecord } from '../../../pure/deep-merge';
import { escapeHtml } from '../../../pure/escape-html';
import { isOff, isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { hasOwn, own } from '../../../pure/own';
import { optionsIn } from '../../forms/column-options';
import type { Columns, Values } from '../../forms/definition';
import { columnsIn, treeOf } from '../../forms/fields/rows/choices';
import { readEntries } from '../../forms/fields/values';
import { type Cell, type CellType, formatCell, withColumns } from './cell';
import { forColumn } from './for-column';
import { asTyped } from './markup';

// Values that have columns of their own. They are elements, since a file among them must keep its click.

const BLOCK = 'block w-100 fleft';
const SIDE_BY_SIDE = `${BLOCK} qable-inner`;

export const json: CellType = ({ key, value, id, column, table }) => {
  const columns: Columns = (own(table.head_structure, key) ?? column).jsonData ?? {};
  const values = parseJson(value);
  const shown = Object.entries(columns).filter(([, inner]) => !isOff(inner.qable));
  const blocks = withColumns(table, columns, () =>
    shown.map(([name, { type, qable_label, label: words }]) => {
      const title = getText(qable_label || words, true) || label(`table_${name}`);
      const heading = newElement('strong', title, `color-secondary ${BLOCK}`, { style: 'margin:10px 0px' });
      return div(BLOCK, [heading, formatCell(table, type, name, own(values, name), id)]);
    }),
  );
  return div(BLOCK, blocks);
};

export const rows: CellType = (cell) => {
  const { hide_rows_titles, rule_sort_desc } = cell.column;
  const columns = treeColumns(cell);
  const records = Object.values<unknown>(parseJson(cell.value)).filter(isRecord);
  const names = namesIn(records);
  if (!names.length) return div(BLOCK);
  const width = names.length > 3 ? 12 : 12 / names.length;
  const lines = linesOf(cell, { columns, names, width, classes: 'rows-entry border b-radius-0 p-5' }, records);
  for (const [index, line] of lines.entries()) line.attr('data-index', index);
  if (isOn(rule_sort_desc)) lines.reverse();
  return div(width < 12 ? SIDE_BY_SIDE : BLOCK, [
    !isOn(hide_rows_titles) && titleRow({ columns, names, width }),
    lines,
  ]);
};

const treeColumns = forColumn((column) => columnsIn(treeOf(optionsIn(column))));

export const values: CellType = (cell) => {
  const columns: Columns = cell.column.values ?? {};
  const records = readEntries(cell.value, optionsIn(cell.column));
  const names = namesIn(records);
  const width = Math.floor(12 / (Object.keys(columns).length || 1));
  const lines = linesOf(cell, { columns, names, width, classes: 'p-5' }, records);
  return div(width < 12 ? SIDE_BY_SIDE : BLOCK, [titleRow({ columns, names, width }), lines]);
};

interface Grid {
  columns: Columns;
  names: string[];
  /** Of a column, in twelfths. With all twelve they stand below each other. */
  width: number;
}

/** In the order in which the records bring them. */
const namesIn = (records: Values[]): string[] => [...new Set(records.flatMap(Object.keys))];

const sizeClasses = ({ width }: Grid): string => `col-md-${width} col-xs-${width}`;

function titleRow(grid: Grid): JQuery {
  const titles = grid.names.map((name) => {
    const { label: words, name: fallback } = own(grid.columns, name) ?? {};
    const title = getText(words || fallback, true) || escapeHtml(name);
    return div(`fw-600 p-5 ${sizeClasses(grid)}`, title, { 'data-rows-col': name });
  });
  return div(`${BLOCK} button-hellgrey border b-radius-0`, titles);
}

/** A value stands below its title, also where a record lacks the one before. */
function linesOf({ table, id }: Cell, grid: Grid & { classes: string }, records: Values[]): JQuery[] {
  const { columns, names, width, classes } = grid;
  const shown = (name: string, stored: unknown): Content => {
    const type = own(columns, name)?.type;
    // Inside a value, times are stored as people wrote them.
    return type === 'datetime' ? asTyped(stored) : formatCell(table, type, name, stored, id);
  };
  const entry = (record: Values, name: string): Content => {
    if (hasOwn(record, name)) return div(`${classes} ${sizeClasses(grid)}`, shown(name, record[name]));
    return width < 12 && div(`p-5 ${sizeClasses(grid)}`, '&nbsp;');
  };
  const line = (record: Values) =>
    div(
      `${BLOCK} rows-row b-radius-0`,
      names.map((name) => entry(record, name)),
    );
  return withColumns(table, columns, () => records.map(line));
}
