import { getText } from '../../../../library/core/get-text';
import { safeMarkup } from '../../../../library/core/safe-markup';
import { isRecord } from '../../../../pure/deep-merge';
import { escapeHtml } from '../../../../pure/escape-html';
import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { isUnset, type Unset } from '../../../../pure/nothing';
import { own } from '../../../../pure/own';
import { readAmount } from '../../../../pure/read-amount';
import { registered } from '../../../../pure/registry';
import { isHook, runHook } from '../../../expressions/hook-code';
import { allRowsOf, findRow, loadedTable } from '../../../rows/cached-rows';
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
  /** Code, or the name under which a plug-in has registered a function. */
  format?: string | ((value: unknown, row: Values) => unknown);
  price?: unknown;
  title?: Words;
  style?: string;
}

/** What a column shows of a row. */
export interface RowText {
  text: unknown;
  /** A text of the business or the result of code: else it is shown as somebody has typed it. */
  isRich?: boolean;
  title?: Words;
  style?: string;
}

const KEY = '{key}';
const FORMATS = 'qable-format';

/**
 * The rows of a column's table that pass the filters: their texts, as anybody has written them, by the value to store.
 * Those that the record holds are `kept`, or nobody would learn their names.
 */
export function readRows(
  form: Form,
  option: Options,
  filters: Filters | Unset,
  kept: string[] = [],
): Record<string, Words> {
  const isPaged = hasPages(...storedTable(option));
  const rows = tableOf(option, isOfModule(form));
  // Servers write an empty record as "[]", which would let no row pass.
  const passes = rowTest(form, parseJson(filters), isOfModule(form) || isPaged);
  const [textOf, storedFor] = [rowWriter(option), valueReader(option)];
  const choices: Record<string, Words> = Object.create(null);
  if (isOn(option('allowEmpty'))) choices[''] = '';
  for (const [key, row] of Object.entries(rows)) {
    if (!row) continue;
    const value = storedFor(row, key);
    // It has nothing to store, and would stand for no choice.
    if (isUnset(value) && (value !== '' || isOn(option('allowEmpty')))) continue;
    if ((!isOn(row.deleted) && passes(row, key)) || kept.includes(String(value)))
      choices[value] = textOf(row, key) ?? '';
  }
  return choices;
}

/** What a column stores for a row. */
function valueReader(option: Options): (row: Values, key: string) => any {
  const id = option('localCache_id');
  if (isHook(id, 'anywhere')) return (row, key) => runHook(id, { row }, { fields: row, id: key });
  return id === KEY ? (_row, key) => key : (row) => row[id];
}

/** Finds the row that a stored value stands for, whether it is still on offer or not. */
export function rowFinder(option: Options): (value: unknown) => Values | undefined {
  const [name, isKey] = [option('localCache'), option('localCache_id') === KEY];
  if (isKey && option('localCache_scope') === 'localCache') return (value) => findRow(name, value);
  const rows = tableOf(option);
  if (isKey) return (value) => own(rows, String(value));
  const storedFor = valueReader(option);
  const known = Object.entries(rows).filter(([, row]) => row);
  const byValue = new Map(known.map(([key, row]) => [String(storedFor(row, key)), row]));
  return (value) => byValue.get(String(value));
}

/** All rows of a column's table, by their keys. The forms of modules offer the admin among the stations. */
export function tableOf(option: Options, isOfModule = false): Record<string, Values> {
  const [name, table] = storedTable(option);
  if (!hasPages(name, table)) return table;
  const admin = isOfModule && name === 'auth_stations' && { 0: { id: 0, name: 'Admin' } };
  return { ...(table === loadedTable(name) ? allRowsOf(name) : table[0]), ...admin };
}

function storedTable(option: Options): [name: string, table: Values] {
  const name = String(option('localCache'));
  return [name, own<any>(own<any>(globalThis, option('localCache_scope')), name) || {}];
}

const isOfModule = ({ args }: Form): boolean => String(args.orm_name).includes('GC-');

/**
 * `readRows` for tiles. Rows are also written by guests, so only what the column makes of several fields has looks. A
 * text in several languages is read first, since JSON can hide markup.
 */
export function readMarkup(
  form: Form,
  option: Options,
  filters: Filters | Unset,
  kept?: string[],
): Record<string, string> {
  const choices = readRows(form, option, filters, kept);
  const kind = isRecord(option('localCache_out')) ? 'part' : 'words';
  // Without braces nobody takes the result for JSON once more.
  const safe = (text: Words): string => safeMarkup(getText(text), kind).replace(/\{/g, '&#123;');
  return Object.fromEntries(Object.entries(choices).map(([value, text]) => [value, safe(text)]));
}

/** A table that came page by page has its rows in the first place, then its structure and two texts. */
function hasPages(name: string, table: Values): boolean {
  if (table[0] === undefined || table[1] === undefined) return false;
  const kinds = [0, 1, 2, 3].map((place) => typeof table[place]).join();
  return name.includes('_custom_module') || kinds === 'object,object,string,string';
}

function rowWriter(option: Options): (row: Values, key: string) => Words {
  const textsOf = rowReader(option);
  // The parts stand in boxes of their own on a tile, but in one line in a drop-down.
  const gap = option('type') === 'localCache' ? ' ' : '';
  const write = isRecord(option('localCache_out')) ? inBox : ({ text }: RowText): any => text;
  return (row, key) => {
    const texts = textsOf(row, key).map(write);
    return texts.length === 1 ? texts[0] : texts.join(gap);
  };
}

const inBox = ({ text, isRich, title, style }: RowText): string => {
  const words = isRich ? (text ?? '') : safeMarkup(text, 'words');
  return `<div${style ? ` style="${escapeHtml(style)}"` : ''}>${titleBefore(title)}${words}</div>`;
};

export const titleBefore = (title: Words | undefined): string => (title ? `<b>${getText(title)}</b> ` : '');

/** Reads what a column shows of each row: one text, or several. */
export function rowReader(option: Options): (row: Values, key: string) => RowText[] {
  const out = option('localCache_out');
  if (out === KEY) return (_row, key) => [{ text: key }];
  if (Array.isArray(out)) return (row) => out.map((field) => ({ text: row[field] }));
  if (isRecord(out)) {
    const isMultilingual = isOn(option('localCache_getText'));
    const parts = Object.entries<Output | null>(out);
    return (row) => parts.map(([field, output]) => partOf(row, field, output || {}, isMultilingual));
  }
  const isTextId = isOn(option('localCache_localize')) && !isOn(option('localCache_no_localize'));
  return (row) => {
    const text = row[out];
    return [{ text: text === 'default' ? label('default') : isTextId ? locale(text) : text, isRich: isTextId }];
  };
}

function partOf(row: Values, field: string, output: Output, isMultilingual: boolean): RowText {
  const { format: given, title, style } = output;
  let text = row[field];
  if (output.localCache && output.localCache_out)
    text = isUnset(text) ? '' : own(findRow(output.localCache, text), output.localCache_out);
  if (isOn(output.localize)) text = locale(text);
  try {
    if (given)
      text = runHook(
        registered('$KESTO_REGISTER_FUNCTION', FORMATS, given as string)?.fn ?? given,
        { value: text, row },
        { fields: row },
      );
  } catch (error) {
    console.warn(`The format of the field ${field} fails.`, error);
  }
  if (isOn(output.price) && !isUnset(text)) text = format.price(readAmount(text));
  if (isMultilingual) text = getText(text);
  return { text, isRich: !!given || isOn(output.localize), title, style };
}
