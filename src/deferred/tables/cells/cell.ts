import type { Content } from '../../../library/ui/elements/element';
import { own } from '../../../pure/own';
import type { Column, Columns, Values } from '../../forms/definition';
import type { RowId } from '../definition';
import { asTyped } from './markup';

/** What a type of cell is told. The value is foreign text; what the column says is markup. */
export interface Cell {
  key: string;
  value: any;
  id?: RowId;
  column: Column;
  table: CellTable;
}

export type CellType = (cell: Cell) => Content;

/** What a value is: so it is sorted, aligned and exported. An "ordinal" is a number that only sorts, like an id. */
export type Held = 'text' | 'number' | 'money' | 'tax' | 'moment' | 'time' | 'ordinal';

/** A type as renderers hold it, and as plug-ins write and call it. */
export type CellFormatter = (key: string, value: any, id?: RowId, column?: Column | '', table?: any) => Content;
export type CellFormatters = Record<string, CellFormatter | undefined>;

/** What cells know of the renderer that they belong to. */
export interface CellTable {
  form_types: CellFormatters;
  head_structure: Columns;
  override_head_structure: Columns | null;
  getColumnOptions(key: string): Column | undefined;
  ORM?: string | false;
  /** The row that is being drawn. */
  current_values?: Values;
  /** Set while values are read for a file, for paper or for a designed view. */
  disableOnValue?: boolean;
  disableCurrency?: boolean;
  isExporting?: boolean;
  convertDatetimeToDate?: boolean;
}

/** A value as a cell of this type shows it. Without a formatter it is plain text. */
export function formatCell(table: CellTable, type: string | undefined, key: string, value: any, id?: RowId): Content {
  const formatter = own(table.form_types, type ?? '');
  return formatter ? formatter(key, value, id, '', table) : asTyped(value);
}

/** Formatters look their column up by its key: meanwhile they find those that lie inside a value. */
export function withColumns<T>(table: CellTable, columns: Columns, work: () => T): T {
  const before = table.override_head_structure;
  table.override_head_structure = columns;
  try {
    return work();
  } finally {
    table.override_head_structure = before;
  }
}
