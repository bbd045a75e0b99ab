import { getText } from '../../../library/core/get-text';
import { type Content, div, newElement } from '../../../library/ui/elements/element';
import { isRecord } from '../../../pure/deep-merge';
import { escapeHtml } from '../../../pure/escape-html';
import { isOff, isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { own } from '../../../pure/own';
import type { Columns, Values } from '../../forms/definition';
import { columnsIn, treeOf } from '../../forms/fields/rows/choices';
import { readEntries } from '../../forms/fields/values';
import { optionsIn } from '../../forms/options';
import { type Cell, type CellType, formatCell, withColumns } from './cell';
import { forColumn } from './for-column';
import { asTyped } from './markup';

// Values that have columns of their own. They are elements, since a file among them must keep its click.

const BLOCK = 'block w-100 fleft';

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
  const { column } = cell;
  const columns = treeColumns(cell);
  const records = Object.values<unknown>(parseJson(cell.value)).filter(isRecord);
  const names = namesIn(records);
  if (!names.length) return div(BLOCK);

  const size = sizeClasses(names.length > 3 ? 12 : 12 / names.length);
  const lines = records.map((record, index) =>
    div(`${BLOCK} rows-row b-radius-0`, entries(cell, columns, record, `rows-entry border b-radius-0 p-5 ${size}`), {
      'data-index': index,
    }),
  );
  if (isOn(column.rule_sort_desc)) lines.reverse();
  return div(BLOCK, [!isOn(column.hide_rows_titles) && titleRow(names, columns, size), lines]);
};

const treeColumns = forColumn((column) => columnsIn(treeOf(optionsIn(column))));

export const values: CellType = (cell) => {
  const columns: Columns = cell.column.values ?? {};
  const records = readEntries(cell.value, optionsIn(cell.column));
  const size = sizeClasses(Math.floor(12 / (Object.keys(columns).length || 1)));
  const lines = records.map((record) =>
    div(`${BLOCK} rows-row b-radius-0`, entries(cell, columns, record, `${size} p-5`)),
  );
  return div(BLOCK, [titleRow(namesIn(records), columns, size), lines]);
};

/** In the order in which the records bring them. */
const namesIn = (records: Values[]): string[] => [...new Set(records.flatMap(Object.keys))];

const sizeClasses = (twelfths: number): string => `col-md-${twelfths} col-xs-${twelfths}`;

/** Inside a value, times are stored as people wrote them. */
function entries({ table, id }: Cell, columns: Columns, record: Values, classes: string): JQuery[] {
  const shown = ([name, stored]: [string, unknown]): Content => {
    const type = own(columns, name)?.type;
    return type === 'datetime' ? asTyped(stored) : formatCell(table, type, name, stored, id);
  };
  return withColumns(table, columns, () => Object.entries(record).map((entry) => div(classes, shown(entry))));
}

function titleRow(names: string[], columns: Columns, size: string): JQuery {
  const titles = names.map((name) => {
    const { label: words, name: fallback } = own(columns, name) ?? {};
    const title = getText(words || fallback, true) || escapeHtml(name);
    return div(`fw-600 p-5 ${size}`, title, { 'data-rows-col': name });
  });
  return div(`${BLOCK} button-hellgrey border b-radius-0`, titles);
}
