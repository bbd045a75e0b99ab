import { del, set } from '../../library/content/view/observe';
import { values } from '../../library/core/values';
import { deepMerge, isRecord, isSafeName } from '../../pure/deep-merge';
import { isOn } from '../../pure/flag';
import { own } from '../../pure/own';
import { withId } from '../../pure/selectors';
import { changeRow, fillRow, hasTable, loadedTable, putRow, type Rows, removeRow } from '../rows/cached-rows';
import { getElementType } from '../rows/element-type';
import { saves } from '../rows/request';
import { takeEdit } from './edit';
import { tellPlugins } from './hooks';
import type { Write } from './write';

/** Brings texts and rows in line with what the server has stored. */
export function takeReply(write: Write, reply: any): void {
  saves.count++;
  takeTexts(write, reply);
  const rows = isOn(write.options.skipNewRowLocalCache) ? undefined : reply.new_row?.[0];
  takeNewRows(write, rows);
  for (const [name, checksum] of entriesOf(reply.chk)) {
    const table = loadedTable(name);
    if (table?.[2]) table[2] = checksum;
  }
  takeEdit(write, reply.id, own(rows, write.id));
  removeDeleted(write, reply.deleted);
  takeFurtherValues(write, reply.forLocalCache);
}

/** Servers send "none" as false, null or an empty list. */
const entriesOf = (record: unknown): [string, any][] => Object.entries(record || {}).filter(([key]) => isSafeName(key));

function takeTexts({ isEdit }: Write, { new_locales, new_locales_lang, deleted_locales }: any): void {
  const language = (isEdit && new_locales_lang) || kesto_get_editLang();
  for (const [id, given] of entriesOf(new_locales)) {
    const texts = isRecord(given) ? given : { [language]: given };
    const entry = own<any>(locales, id);
    if (isEdit && isRecord(entry)) fillRow(entry, texts);
    else set(locales, id, { ...(isEdit ? {} : emptyTexts()), ...texts });
  }
  for (const [, id] of entriesOf(deleted_locales)) del(locales, id);
}

const emptyTexts = (): Record<string, string> =>
  Object.fromEntries(values.language.getMyLanguages(false, true).map((code: string) => [code, '']));

function takeNewRows({ type }: Write, rows: unknown): void {
  const copies = own<Rows>(own(globalThis.$localCache, String(globalThis.$active_cms_store)), type);
  for (const [id, row] of entriesOf(rows).filter(([, row]) => isRecord(row))) {
    putRow(type, id, row);
    if (copies) copies[id] = deepMerge({}, row);
  }
}

function removeDeleted({ type, id, isDelete }: Write, deleted: unknown): void {
  for (const [name, rows] of entriesOf(deleted))
    for (const [rowId] of entriesOf(rows)) {
      removeRow(name, rowId);
      if (name === 'articles') $(`.kesto-element-articles${withId(rowId)}`).remove();
    }
  if (!isDelete) return;
  removeRow(type, id);
  for (const store of Object.values(globalThis.$localCache ?? {})) delete own<Rows>(store, type)?.[id];
}

function takeFurtherValues({ type, options }: Write, tables: unknown): void {
  for (const [name, rows] of entriesOf(tables)) {
    const table = getElementType(name);
    if (!hasTable(table)) continue;
    for (const [id, fields] of entriesOf(rows))
      for (const [field, value] of entriesOf(fields)) {
        putRow(table, id, { [field]: value });
        if (options.updateLocalCache) changeRow(options.updateLocalCache, id, { [field]: value });
        tellPlugins(`core-content-set-forLocalCache-${type}`, name, id, field, value);
      }
  }
}
