import type { Content } from '../../../library/ui/elements/element';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { isUnset, type Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import type { Column, Columns } from '../../forms/definition';
import type { CachedRow, Rows } from '../../rows/cached-rows';
import { formatCell, withColumns } from '../cells/cell';
import { asTyped } from '../cells/markup';
import type { RowId } from '../definition';
import { Renderer } from '../renderer';
import { exportModifications } from './file-texts';
import { isJoined, JOINED } from './references';

/** Markup by reference. */
export type RowRecord = Record<string, Content>;

interface Reading {
  table: Renderer;
  structure: Columns;
  keepMarkup: unknown;
  keepRows: unknown;
  types: Record<string, string>;
}

/** Of a table whose owner brings the rows, nothing is cached: it has those that it shows. */
export function sourceOf(table: Renderer): { rows: Rows; structure: Columns; order: RowId[] } {
  const [rows, structure, , , order] = table.getCachedTable() ?? [];
  return {
    rows: rows || Object.fromEntries(table.drawn.all().map(({ id, values }) => [id, values])),
    structure: structure || table.head_structure,
    order: Array.isArray(order) ? [...new Set(order)] : [],
  };
}

/** Values of a table's rows, of all when no ids are given, as the table shows them but fit for another place. */
export function getDataByQable(
  table: Renderer,
  references: string[],
  ids?: RowId[] | Unset,
  keepMarkup?: unknown,
  keepRows?: unknown,
  types?: Record<string, string> | Unset,
): Record<string, RowRecord> {
  const { rows, structure } = sourceOf(table);
  const reading = { table, structure, keepMarkup, keepRows, types: types || {} };
  const known = references.filter((reference) => isJoined(reference) || own(structure, reference.split(':')[0]));
  const drawn = table.current_values;
  const records: Record<string, RowRecord> = {};
  table.disableOnValue = true;
  // The device also keeps rows that were deleted, which its tables don't show.
  const isListed = (id: string): boolean => !!table.ownTable || !isOn(rows[id]?.deleted);
  for (const id of ids && ids.length ? ids : Object.keys(rows).filter(isListed)) {
    const row = own(rows, id);
    if (!row) continue;
    table.current_values = row;
    records[id] = Object.fromEntries(
      known.map((reference) => [reference, valueOrNothing(reference, row, id, reading)]),
    );
  }
  Object.assign(table, { current_values: drawn, disableOnValue: false, disableCurrency: false });
  return records;
}

/** The same for one value of a designed view, which keeps its markup. */
export function getShownValue(
  table: Renderer,
  key: string,
  id: RowId,
  row: CachedRow,
  types: Reading['types'],
): Content {
  table.disableOnValue = true;
  table.current_values = row;
  return valueOrNothing(key, row, id, {
    table,
    structure: table.head_structure,
    keepMarkup: true,
    keepRows: true,
    types,
  });
}

/** One value as a cell of that column would show it, unless the caller has a function of its own for the type. */
export function getData(
  value: unknown,
  column: Column,
  overrides?: Record<string, (value: any, column: Column) => Content> | Unset,
): Content {
  const override = own(overrides || {}, column.type ?? '');
  try {
    if (override) return override(value, column);
  } catch {
    // The built-in type stands in.
  }
  globalThis.$KESTO_GET_DATA_QABLE_CONSTRUCTOR ??= new Renderer();
  const table = globalThis.$KESTO_GET_DATA_QABLE_CONSTRUCTOR;
  table.override_head_structure = { export: column };
  try {
    return formatCell(table, column.type, 'export', value);
  } catch {
    return asTyped(value);
  }
}

/** One bad cell must not cost the whole file. */
function valueOrNothing(reference: string, row: CachedRow, id: RowId, reading: Reading): Content {
  try {
    return readValue(reference, row, id, reading);
  } catch (error) {
    console.warn(`The value of ${reference} in row ${id} could not be written.`, error);
    return '';
  }
}

function readValue(reference: string, row: CachedRow, id: RowId, reading: Reading): Content {
  const { table, structure, types } = reading;
  const [key, inner] = reference.split(':');
  if (isJoined(reference)) return asTyped(row[key.replace(JOINED, '')]);

  const column = structure[key];
  const type = own(types, key) || column.type;
  if (type === 'json' && inner !== undefined) {
    const innerType = column.jsonData[inner].type;
    const value = own(parseJson(row[key]), inner);
    const shown = withColumns(table, column.jsonData, () => formatCell(table, innerType, inner, value, id));
    return fileText(innerType, shown, reading);
  }

  const ready = table.isExporting && isOn(column.qable_export) && row[`${key}_qable_export`];
  if (!isUnset(ready)) return String(asTyped(ready)).replace(/&lt;br&gt;/g, '<br>');
  return fileText(type, formatCell(table, type, key, row[key], id), reading);
}

function fileText(type: string | undefined, shown: Content, { keepMarkup, keepRows }: Reading): Content {
  const modify = own(exportModifications, type ?? '');
  return !modify || (type === 'rows' && isOn(keepRows)) ? shown : modify(shown, keepMarkup);
}
