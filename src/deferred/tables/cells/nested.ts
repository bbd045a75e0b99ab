import { getText } from '../../../library/core/get-text';
import { type Content, div, newElement } from '../../../library/ui/elements/element';
import { isOff, isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { own } from '../../../pure/own';
import type { Column, Columns, Values } from '../../forms/definition';
import { type Cell, type CellType, formatCell, withColumns } from './cell';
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
  const { value, column, table, key } = cell;
  const groups = Object.values<{ data?: Columns }>(column.values ?? {});
  const columns: Columns = Object.assign({}, ...groups.map((group) => group.data));
  const structure: Columns | undefined = column.values?.rows?.data;
  const records = recordsIn(value);
  const names = namesIn(records, columns, cell);
  if (!names.length) return div(BLOCK);

  const size = sizeClasses(names.length > 3 ? 12 : 12 / names.length);
  const write = (name: string, stored: unknown): Content =>
    structure
      ? withColumns(table, structure, () => entry(cell, columns[name], name, stored))
      : entry(cell, columns[name], key, stored);
  const lines = records.map((record, index) => {
    const entries = Object.entries(record).map(([name, stored]) =>
      div(`rows-entry border b-radius-0 p-5 ${size}`, write(name, stored)),
    );
    return div(`${BLOCK} rows-row b-radius-0`, entries, { 'data-index': index });
  });
  if (isOn(column.rule_sort_desc)) lines.reverse();
  const titles = titleRow(names, size, (name) => getText(columns[name].label || columns[name].name));
  return div(BLOCK, [!isOn(column.hide_rows_titles) && titles, lines]);
};

export const values: CellType = (cell) => {
  const columns: Columns = cell.column.values ?? {};
  const records = recordsIn(cell.value);
  const names = namesIn(records, columns, cell);
  const size = sizeClasses(Math.floor(12 / Object.keys(columns).length));
  const lines = withColumns(cell.table, columns, () =>
    records.map((record) => {
      const entries = Object.entries(record).map(([name, stored]) =>
        div(`${size} p-5`, entry(cell, columns[name], name, stored)),
      );
      return div(`${BLOCK} rows-row b-radius-0`, entries);
    }),
  );
  return div(BLOCK, [titleRow(names, size, (name) => getText(columns[name].label, true)), lines]);
};

const recordsIn = (value: unknown): Values[] => Object.values(parseJson(value));

/** The columns in the order in which the records bring them. */
function namesIn(records: Values[], columns: Columns, { key, table }: Cell): string[] {
  const names = [...new Set(records.flatMap(Object.keys))];
  const unknown = names.find((name) => !own(table.form_types, own(columns, name)?.type ?? ''));
  if (unknown !== undefined) throw new Error(`No type of cell for ${unknown} in ${key}`);
  return names;
}

const sizeClasses = (twelfths: number): string => `col-md-${twelfths} col-xs-${twelfths}`;

/** Inside a value, times are stored as people wrote them. */
const entry = ({ table, id }: Cell, { type }: Column, key: string, stored: unknown): Content =>
  type === 'datetime' ? asTyped(stored) : formatCell(table, type, key, stored, id);

function titleRow(names: string[], size: string, titleOf: (name: string) => string): JQuery {
  const titles = names.map((name) => div(`fw-600 p-5 ${size}`, titleOf(name), { 'data-rows-col': name }));
  return div(`${BLOCK} button-hellgrey border b-radius-0`, titles);
}
