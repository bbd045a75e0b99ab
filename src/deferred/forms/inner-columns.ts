import { isRecord } from '../../pure/deep-merge';
import { own } from '../../pure/own';
import { optionsIn } from './column-options';
import type { Column } from './definition';
import { joinedColumns } from './fields/join/columns';
import { columnsIn, treeOf } from './fields/rows/choices';

/** A column, and all that are shown inside its values. */
export function withInner(column: Column): Column[] {
  if (!isRecord(column)) return [];
  const { type, jsonData, values, join_structure } = column;
  const tree = type === 'rows' && columnsIn(treeOf(optionsIn(column)));
  const joined = joinedColumns(column).map((key) => own<Column>(join_structure?.cols, key));
  const inner: object = tree || jsonData || (type === 'values' && values) || joined;
  return [column, ...Object.values(inner).flatMap(withInner)];
}
