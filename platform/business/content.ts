export type Row = Record<string, any>;

/** Tables of rows, by the names of the client's cache, and the names under which they travel. */
const ROWS = {
  articles: 'a',
  cats: 'c',
  offers: 'o',
  resources: 't',
  optionsgroups: 'optg',
  options: 'opt',
  app_forms: 'f',
  crm_custom_fields: 'crm_custom_fields',
};
const TABLES = {
  ...ROWS,
  pics: 'pics',
  videos: 'vids',
  docs: 'docs',
  locales: 'locales',
  __STATIC_SETTINGS__: '__STATIC_SETTINGS__',
};

export type ContentName = keyof typeof TABLES;
/** All content tables of an app: id to row. */
export type Content = Record<ContentName, Record<string, any>>;
/** The columns of a table with their defaults. */
export type Columns = Partial<Record<ContentName, Row>>;

const tableNames = Object.keys(TABLES) as ContentName[];
export const isContent = (name: string): name is ContentName => Object.hasOwn(TABLES, name);

export function openContent(records: Row, columns: Columns): Content {
  const tables = tableNames.map((name) => {
    const rows = records[name] ?? {};
    const entries = Array.isArray(rows) ? rows.map((row) => [Object.values(row)[0], row]) : Object.entries(rows);
    return [name, Object.fromEntries(entries.map(([id, row]) => [id, complete(name, row, columns)]))];
  });
  return Object.fromEntries(tables);
}

/** Every row has every column, and what is written as an object here travels as JSON text. */
export function complete(table: ContentName, values: any, columns: Columns): any {
  if (!Object.hasOwn(ROWS, table)) return values;
  const row: Row = { ...columns[table], ...values };
  for (const [name, value] of Object.entries(row))
    if (typeof value === 'object' && value !== null) row[name] = JSON.stringify(value);
  if (table === 'articles') Object.assign(row, { article_name: row.menu_name, type: row.article_type });
  if (table === 'cats') row.name = row.category_name;
  return row;
}

/** The tables as they travel. Each one is whole, because it replaces the client's. */
export function contentGroups(content: Content): Record<string, Row> {
  return Object.fromEntries(tableNames.map((name) => [TABLES[name], content[name]]));
}
