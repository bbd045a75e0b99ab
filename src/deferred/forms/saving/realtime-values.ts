import { deepMerge } from '../../../pure/deep-merge';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import type { Column, Columns, Values } from '../definition';

/**
 * Plug-ins write the values of forms into the realtime database. Beside each value stands an index of what it points
 * to, table by table, so that readers can fetch that along.
 */

type Index = Record<string, Record<string, unknown>>;
type IndexOf = (value: any, column: Column) => Index;

const ofText: IndexOf = (id, { localize }): Index =>
  isOn(localize) && Number(id) ? { locales: { [id]: own(locales, id) } } : {};

const ofCachedRows: IndexOf = (ids, column) =>
  column.form_collect_for_firebase === false ? {} : listed(column.localCache, String(ids).split(','));

const listed = (table: string, ids: string[]): Index => ({ [table]: Object.fromEntries(ids.map((id) => [id, {}])) });

const INDEXES: Record<string, IndexOf> = {
  text: ofText,
  textarea: ofText,
  grid: (ids, column) => (column.values === 'localCache' ? ofCachedRows(ids, column) : {}),
  localCache: ofCachedRows,
  gallery: (id, { gallery }) => listed(gallery || 'gallery', [id]),
  json: (json, { jsonData }) => ofRecord(parseJson(json), jsonData),
  values: (json, { values }) => merged(entriesOf(json).map((entry) => ofRecord(entry, values))),
  rows: (json, { values }) => merged(entriesOf(json).map((row) => ofRow(row, values))),
};

const entriesOf = (json: unknown): Values[] => Object.values(parseJson(json));
const merged = (indexes: Index[]): Index => deepMerge({}, ...indexes);

function indexOf(type: string, value: unknown, column: Column): Index {
  return (!isUnset(value) && own(INDEXES, type)?.(value, column)) || {};
}

function ofRecord(record: Values, columns: Columns = {}): Index {
  return merged(Object.entries(columns).map(([key, column]) => indexOf(column.type ?? '', own(record, key), column)));
}

/** The choices of a row form a tree, whose leaves hold the columns. */
function ofRow(row: Values, choices: Columns = {}): Index {
  return merged(Object.values(choices).map(({ data, values }) => (data ? ofRecord(row, data) : ofRow(row, values))));
}

export function realtimeCollectors(): Record<string, (value: unknown, column: Column) => Values> {
  const collector = (type: string) => (value: unknown, column: Column) => ({ value, ...indexOf(type, value, column) });
  return Object.fromEntries(Object.keys(INDEXES).map((type) => [type, collector(type)]));
}
