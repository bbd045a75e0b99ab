import { isOn } from '../../src/pure/flag';
import { parseJson } from '../../src/pure/json';
import { isUnset } from '../../src/pure/nothing';
import { own } from '../../src/pure/own';
import { Failure } from '../hosted/failure';
import type { State } from '../state';
import type { App } from './apps';
import { isContent, type Row } from './content';
import { newStamp } from './stamp';
import { findForm, findTable, isModuleTable, PICTURE_FORM, type Table, tableName } from './tables';
import { changeRow } from './views';

export interface Change {
  /** Of the form or the table that the values belong to. */
  name: string;
  /** Empty for a new record. */
  id: string;
  values: Row;
  /** Of the texts among the values. */
  language: string;
}

/** Stores a record. The reply says all that clients have to change in their own copies. */
export function saveRecord(state: State, app: App, change: Change): Row {
  const { name, values, language } = change;
  const table = findTable(app, name);
  const fields: Row = (isContent(name) ? table?.columns : findForm(app, name)?.struct) ?? {};
  if (!table || !Object.keys(fields).length) throw new Failure(404, 'Unknown form');
  if (change.id && !own(table.rows, change.id)) throw new Failure(404, 'This record doesn’t exist anymore');
  const isDelete = Number(values.deleted) === 1;
  if (name === PICTURE_FORM && (isDelete || !change.id)) throw new Failure(400, 'This form only changes pictures');

  const known = Object.entries(values).filter(([field]) => own(fields, field));
  const faults = isDelete ? {} : findFaults(fields, Object.fromEntries(known), change);
  if (Object.keys(faults).length) return { validation: false, validation_details: faults };
  const texts: Row = {};
  const id = change.id || nextId(table.rows);
  const cells = known.map(([field, value]) => {
    const column = fields[field].target ?? field;
    if (!isOn(fields[field].localize)) return [column, value];
    const textId = Number(table.rows[id]?.[column]) || Number(nextId({ ...app.content.locales, ...texts }));
    texts[textId] = value;
    return [column, textId];
  });
  for (const [textId, text] of Object.entries(texts))
    app.content.locales[textId] = { ...app.content.locales[textId], [language]: text };

  const row = Object.fromEntries(cells);
  if (isContent(name)) changeRow(state, app, name, id, isDelete ? { deleted: 1 } : withPicture(app, row));
  else if (name === PICTURE_FORM) changeRow(state, app, 'pics', id, row.pic_url ?? app.content.pics[id]);
  else if (isDelete) removeRow(table, id);
  else if (change.id) changeCells(table, id, row);
  else addRow(app, tableName(name), row);
  const newTexts = Object.keys(texts).length ? { new_locales: texts, new_locales_lang: language } : {};
  return { ...reply(app, name, id, isDelete), ...newTexts };
}

const nextId = (rows: Row): string => String(Math.max(0, ...Object.keys(rows).map(Number)) + 1);

/** What is wrong with the values, as the client explains it. */
function findFaults(fields: Row, values: Row, { id, language }: Change): Row {
  const faults: Row = {};
  for (const [name, { required, dependency, localize, type, label }] of Object.entries<Row>(fields)) {
    const title = parseJson(label)[language] ?? parseJson(label).en ?? label;
    const value = values[name];
    // Fields that depend on others may have been hidden.
    const isMissing = isOn(required) && !dependency && (!id || name in values) && isUnset(value);
    if (isMissing && isOn(localize)) faults[name] = `required_languages:${language}`;
    else if (isMissing) faults[`text:${title} is missing`] = 1;
    else if (type === 'number' && value && Number.isNaN(Number(value))) faults[`text:${title} must be a number`] = 1;
  }
  return faults;
}

/** The form of an article takes the address of a picture; the article itself names an entry of the picture table. */
function withPicture({ content: { pics } }: App, row: Row): Row {
  if (!row.menu_pic) return row;
  const id = nextId(pics);
  pics[id] = row.menu_pic;
  return { ...row, menu_pics: Number(id) };
}

/** Returns the id of the new row. */
export function addRow(app: App, tableName: string, cells: Row): string {
  const table = app.tables[tableName];
  const id = nextId(table.rows);
  const created_date = String(Math.floor(Date.now() / 1000));
  changeCells(table, id, { created_date, ...own(app.newRows, tableName), ...cells });
  return id;
}

export function changeCells(table: Table, id: string, cells: Row): void {
  table.rows[id] = { ...table.rows[id], id, ...cells };
  table.version = String(newStamp());
}

export function removeRow(table: Table, id: string): void {
  delete table.rows[id];
  table.version = String(newStamp());
}

function reply(app: App, name: string, id: string, isDelete: boolean): Row {
  const { rows, version } = findTable(app, name) as Table;
  const accepted = { validation: true, CHECK: true, id };
  // Clients keep one copy of a module's rows for each view, which they find by the module's name.
  if (isModuleTable(tableName(name))) {
    const { id: _, created_date, ...cells } = rows[id] ?? {};
    const forLocalCache = isDelete ? {} : { [tableName(name)]: { [id]: cells } };
    return { ...accepted, forLocalCache, new_row: [{}], chk: {}, deleted: {}, next_flows: [] };
  }
  const deleted = isDelete ? { [name]: { [id]: 1 } } : {};
  return { ...accepted, new_row: [isDelete ? {} : { [id]: rows[id] }], chk: { [name]: version }, deleted };
}
