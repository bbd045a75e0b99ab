import type { Unset } from '../../pure/nothing';
import { context, inContext } from '../expressions/context';
import { recordKey } from '../records/waiting-changes';
import { type CachedRow, changeRow, tablesOfModule } from '../rows/cached-rows';
import type { Id } from './definition';
import { moduleFormName } from './links';
import { instanceOf } from './state';

/** Makes a row the one that workflows of this view work on. Nothing of the one before stays. */
export function actOnRow(viewId: Id, row: CachedRow & { id: Id; $moduleId: Id }): void {
  context.RemoveFromGCData(viewId, 'DataSources');
  context.PushToGCData(viewId, 'DataSources', row);
}

/** The row that the running workflow began with. */
export function clickedRow(instanceId: string | Unset): CachedRow | undefined {
  const instance = instanceOf(instanceId);
  return instance && inContext(instance.viewId, 'DataSources');
}

/** Names a row as the writes of its module's forms do, whichever view it was clicked in. */
export const keyOfRow = (row: CachedRow | undefined, moduleId: Id): string =>
  recordKey(moduleFormName(row?.$moduleId ?? moduleId, ''), row?.id);

/** What of a result belongs into rows. */
export function rowFields(result: CachedRow | Unset): CachedRow {
  const { id: _id, $ids: _ids, $updateStatus: _status, ...fields } = result || {};
  return fields;
}

/** Changes rows in all tables and data sources of a module. */
export function patchRows(moduleId: Id, ids: unknown[], result: CachedRow | Unset): void {
  const fields = rowFields(result);
  for (const table of tablesOfModule(moduleId)) for (const id of ids) changeRow(table, id, fields);
}

export interface RowChange {
  /** The names of tables. */
  entity?: string | string[];
  moduleId?: Id;
  id: Id | Id[];
  data: CachedRow;
}

/** Tells the other devices that show a realtime view. */
export function shareChange(change: RowChange): void {
  const { $ids: _ids, $updateStatus: _status, ...data } = change.data;
  vrel.try(() => globalThis.$KESTO_FLOW_REALTIME?.({ ...change, data }));
}
