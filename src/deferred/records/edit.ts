import { isRecord } from '../../pure/deep-merge';
import { isOn } from '../../pure/flag';
import { hasOwn, own } from '../../pure/own';
import type { Column } from '../forms/definition';
import { copyKey, joinedColumns, joinedRow } from '../forms/fields/join/columns';
import { isSameValue } from '../forms/touched';
import { allRowsOf, type CachedRow, changeRow, fillRow, findRow, loadedTable } from '../rows/cached-rows';
import { tellPlugins } from './hooks';
import { storedForm } from './stored-forms';
import type { Write } from './write';

/**
 * Writes the values of an edit into the cache, after the row that a reply has `brought`. `savedId` names the row in the
 * further table that takes them.
 */
export function takeEdit(write: Write, savedId: unknown, brought?: CachedRow): void {
  const { name, type, id, isEdit, values, options } = write;
  if (!isEdit) return;
  const takesValues = !isOn(options.prevent_update_with_sended_data);

  for (const [field, value] of Object.entries(values)) {
    const column = own<Column>(loadedTable(name)?.[1], field);
    const joined = takesValues && column?.type === 'join' && joinedRow(column, value, allRowsOf(column.join_to));
    if (joined) copyJoined(write, column, joined);

    if (isOn(column?.localize) || isOn(own(storedForm(name)?.struct, field)?.localize)) {
      if (takesValues) takeText(write, field);
      continue;
    }
    // What servers have written for files was made of the value before, unless their reply has brought the row.
    const ready = `${field}_qable_export`;
    const isNew = hasOwn(brought, ready) || isSameValue(findRow(type, id)?.[field], value);
    const outdated = isOn(column?.qable_export) && !isNew && { [ready]: '' };
    if (takesValues) changeRow(type, id, { [field]: value, ...outdated });
    tellPlugins(`core-content-set-onEdit-${type}`, id, field, value);
    if (options.updateLocalCache) changeRow(options.updateLocalCache, savedId, { [field]: value });
  }
}

/** Tables show a joined row by the copies of its columns in their own. The joined row has such copies of its joins. */
function copyJoined(write: Write, column: Column, joined: CachedRow, isNested = false): void {
  const { name, id, values } = write;
  const row = findRow(name, id) ?? {};
  for (const field of joinedColumns(column)) {
    // The record's own "name" is no copy of the joined one: the next save would store it.
    const isOwn = [values, storedForm(name)?.struct, loadedTable(name)?.[1]].some((known) => hasOwn(known, field));
    const key = own(row, field) && !isOwn ? field : copyKey(column, field);
    changeRow(name, id, { [key]: joined[isNested ? copyKey(column, field) : field] });
  }
  for (const nested of Object.values<Column>(column.join_structure?.cols ?? {}))
    if (nested?.type === 'join') copyJoined(write, nested, joined, true);
}

/** The row keeps the id of its text. */
function takeText({ type, id, values }: Write, field: string): void {
  const texts = own<unknown>(locales, findRow(type, id)?.[field]);
  if (isRecord(texts)) fillRow(texts, { [kesto_get_editLang()]: values[field] });
}
