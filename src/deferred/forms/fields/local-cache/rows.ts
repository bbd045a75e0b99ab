import { getText } from '../../../../library/core/get-text';
import { safeMarkup } from '../../../../library/core/safe-markup';
import { isRecord } from '../../../../pure/deep-merge';
import { escapeHtml } from '../../../../pure/escape-html';
import { isOn } from '../../../../pure/flag';
import { isUnset, type Unset } from '../../../../pure/nothing';
import { own } from '../../../../pure/own';
import { isHook, runHook } from '../../../expressions/hook-code';
import { allRowsOf, loadedTable } from '../../../rows/cached-rows';
import type { Values, Words } from '../../definition';
import type { Form } from '../../form';
import type { Options } from '../../options';
import { type Filters, rowTest } from './filters';

/** How a field of a row is shown, as one of several parts. */
interface Output {
  /** The field holds the id of a row in that table, whose field `localCache_out` is shown. */
  localCache?: string;
  localCache_out?: string;
  localize?: unknown;
  format?: string | ((value: unknown, row: Values) => unknown);
  price?: unknown;
  title?: Words;
  style?: string;
}

const KEY = '{key}';

/** The rows of a column's table that pass the filters: their texts, as anybody has written them, by the value to store. */
export function readRows(form: Form, option: Options, filters: Filters | Unset): Record<string, Words> {
  const isPaged = hasPages(...storedTable(option));
  const rows = tableOf(form, option);
  const passes = rowTest(form, filters || {}, isOfModule(form) || isPaged);
  const [textOf, id] = [rowWriter(option), option('localCache_id')];
  const choices: Record<string, Words> = Object.create(null);
  if (isOn(option('allowEmpty'))) choices[''] = '';
  for (const [key, row] of Object.entries(rows)) {
    if (!row || isOn(row.deleted) || !passes(row, key)) continue;
    const value = isHook(id, 'anywhere') ? runHook(id, { row }, { fields: row, id: key }) : id === KEY ? key : row[id];
    choices[value] = textOf(row, key) ?? '';
  }
  return choices;
}

/** All rows of a column's table, by their keys. */
export function tableOf(form: Form, option: Options): Record<string, Values> {
  const [name, table] = storedTable(option);
  if (!hasPages(name, table)) return table;
  const admin = isOfModule(form) && name === 'auth_stations' && { 0: { id: 0, name: 'Admin' } };
  return { ...(table === loadedTable(name) ? allRowsOf(name) : table[0]), ...admin };
}

function storedTable(option: Options): [name: string, table: Values] {
  const name = String(option('localCache'));
  return [name, own<any>(own<any>(globalThis, option('localCache_scope')), name) || {}];
}

const isOfModule = ({ args }: Form): boolean => String(args.orm_name).includes('GC-');

/** Rows are also written by guests. A text in several languages is read first, since JSON can hide markup. */
export function asMarkup(choices: Record<string, Words>): Record<string, string> {
  // Without braces nobody takes the result for JSON once more.
  const safe = (text: Words): string => safeMarkup(getText(text)).replace(/\{/g, '&#123;');
  return Object.fromEntries(Object.entries(choices).map(([value, text]) => [value, safe(text)]));
}

/** A table that came page by page has its rows in the first place, then its structure and two texts. */
function hasPages(name: string, table: Values): boolean {
  if (table[0] === undefined || table[1] === undefined) return false;
  const kinds = [0, 1, 2, 3].map((place) => typeof table[place]).join();
  return name.includes('_custom_module') || kinds === 'object,object,string,string';
}

function rowWriter(option: Options): (row: Values, key: string) => Words {
  const out = option('localCache_out');
  // The parts stand in boxes of their own on a tile, but in one line in a drop-down.
  const gap = option('type') === 'localCache' ? ' ' : '';
  if (out === KEY) return (_row, key) => key;
  if (Array.isArray(out)) return (row) => out.map((field) => row[field]).join(gap);
  if (isRecord(out)) {
    const isMultilingual = isOn(option('localCache_getText'));
    const parts = Object.entries<Output | null>(out);
    return (row) => parts.map(([field, output]) => partOf(row, field, output || {}, isMultilingual)).join(gap);
  }
  const isTextId = isOn(option('localCache_localize')) && !isOn(option('localCache_no_localize'));
  return (row) => (row[out] === 'default' ? label('default') : isTextId ? locale(row[out]) : row[out]);
}

function partOf(row: Values, field: string, output: Output, isMultilingual: boolean): string {
  let value = row[field];
  if (output.localCache && output.localCache_out)
    value = isUnset(value) ? '' : own(kesto_get_localCache(output.localCache, value) || {}, output.localCache_out);
  if (isOn(output.localize)) value = locale(value);
  try {
    if (output.format) value = runHook(output.format, { value, row }, { fields: row });
  } catch (error) {
    console.warn(`The format of the field ${field} fails.`, error);
  }
  if (isOn(output.price) && !isUnset(value)) value = format.price(value);
  if (isMultilingual) value = getText(value);
  const title = output.title ? `<b>${getText(output.title)}</b> ` : '';
  return `<div${output.style ? ` style="${escapeHtml(output.style)}"` : ''}>${title}${value ?? ''}</div>`;
}
