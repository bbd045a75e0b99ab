import { own } from '../../../pure/own';
import type { Column } from '../../forms/definition';
import type { CellFormatters, CellTable, CellType, Held } from './cell';
import * as choices from './choices';
import { grid } from './grid';
import { join } from './join';
import * as lists from './lists';
import * as nested from './nested';
import * as numbers from './numbers';
import * as pictures from './pictures';
import * as references from './references';
import * as texts from './texts';
import * as times from './times';

export { type CellFormatter, type CellFormatters, type CellTable, formatCell, type Held } from './cell';

/** The built-in types, and what they hold if not text. A column has one `type` for its form field and its table cell. */
const CELL_TYPES: Record<string, [type: CellType, holds?: Held]> = {
  id: [texts.plain, 'ordinal'],
  boolean: [choices.boolean],
  text: [texts.text],
  link: [texts.link],
  number: [numbers.number, 'number'],
  numbers: [numbers.number, 'number'],
  cash: [numbers.cash, 'money'],
  tax: [numbers.tax, 'tax'],
  location: [texts.text],
  password: [texts.password],
  textarea: [texts.textarea],
  select: [choices.select],
  list: [choices.list],
  upload: [pictures.files],
  document_upload: [pictures.files],
  photo_upload: [pictures.files],
  video_upload: [pictures.files],
  archive_upload: [pictures.files],
  croppie: [pictures.croppie],
  gallery: [pictures.gallery],
  localCache: [references.referencedRow],
  color: [pictures.colour],
  grid: [grid],
  join: [join],
  datetime: [times.datetime, 'moment'],
  timestamp: [times.timestamp, 'moment'],
  datetimeonly: [times.timeOfDay, 'time'],
  datemonthonly: [times.month, 'time'],
  dateweekdayonly: [times.weekday, 'time'],
  datetimeseconds: [times.liveDatetime, 'moment'],
  seconds: [times.clock, 'time'],
  time: [times.clock, 'time'],
  duration: [times.duration, 'time'],
  duration_decimal: [times.decimalHours, 'time'],
  date_and_passed: [times.datetime, 'moment'],
  date: [times.date, 'moment'],
  json: [nested.json],
  icons: [pictures.iconOf],
  rows: [nested.rows],
  output_pic: [pictures.staticPicture],
  image: [pictures.image],
  profilePhoto: [pictures.profilePhoto],
  signature: [pictures.image],
  address: [texts.plain],
  'object-article-amount': [references.articleAmounts],
  'object-key-value': [lists.keysAndValues],
  array: [lists.tickedLines],
  badges: [lists.badges],
  values: [nested.values],
  user: [references.user],
  progress: [numbers.progress, 'ordinal'],
  flags: [pictures.flag],
  article_type: [choices.articleType],
  bestArticleData: [references.articleName],
  typeSelector: [choices.typeName],
  frontend_search: [choices.foundRows],
  bigNumber: [texts.plain, 'ordinal'],
  iconrating: [texts.plain, 'ordinal'],
};

/** What people calculate with. */
export const FIGURES: Held[] = ['number', 'money', 'tax'];

export function heldBy(column?: Column): Held {
  const held = own(CELL_TYPES, column?.type ?? '')?.[1] ?? 'text';
  return held === 'number' && column?.validate === 'money' ? 'money' : held;
}

/**
 * A renderer's `form_types`: the built-in types, and over them those that plug-ins have registered by now. They escape
 * what they are given, and may throw. `formatCell` also serves the types that have no formatter.
 */
export function cellFormatters(table: CellTable): CellFormatters {
  const formatters: CellFormatters = {};
  for (const [name, [type]] of Object.entries(CELL_TYPES))
    formatters[name] = (key, value, id, column) =>
      type({ key, value, id, column: column || table.getColumnOptions(key) || {}, table });
  for (const [name, formatter] of Object.entries(window.$KESTO_REGISTER_QABLE_TYPE ?? {}))
    formatters[name] = typeof formatter === 'function' ? formatter : undefined;
  return formatters;
}
