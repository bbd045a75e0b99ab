import type { CellFormatters, CellTable, CellType } from './cell';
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

export { type CellFormatter, type CellFormatters, type CellTable, formatCell } from './cell';

/** The built-in types of cells. A column has one `type` for its field in a form and its cell in a table. */
const CELL_TYPES: Record<string, CellType> = {
  id: texts.plain,
  boolean: choices.boolean,
  text: texts.text,
  link: texts.link,
  number: numbers.number,
  numbers: numbers.number,
  cash: numbers.cash,
  tax: numbers.tax,
  location: texts.text,
  password: texts.password,
  textarea: texts.textarea,
  select: choices.select,
  list: choices.list,
  upload: pictures.files,
  document_upload: pictures.files,
  photo_upload: pictures.files,
  video_upload: pictures.files,
  archive_upload: pictures.files,
  croppie: pictures.croppie,
  gallery: pictures.gallery,
  localCache: references.referencedRow,
  color: pictures.colour,
  grid,
  join,
  datetime: times.datetime,
  timestamp: times.timestamp,
  datetimeonly: times.timeOfDay,
  datemonthonly: times.month,
  dateweekdayonly: times.weekday,
  datetimeseconds: times.liveDatetime,
  seconds: times.clock,
  time: times.clock,
  duration: times.duration,
  duration_decimal: times.decimalHours,
  date_and_passed: times.datetime,
  date: times.date,
  json: nested.json,
  icons: pictures.iconOf,
  rows: nested.rows,
  output_pic: pictures.staticPicture,
  image: pictures.image,
  profilePhoto: pictures.profilePhoto,
  signature: pictures.image,
  address: texts.plain,
  'object-article-amount': references.articleAmounts,
  'object-key-value': lists.keysAndValues,
  array: lists.tickedLines,
  badges: lists.badges,
  values: nested.values,
  user: references.user,
  progress: numbers.progress,
  flags: pictures.flag,
  article_type: choices.articleType,
  bestArticleData: references.articleName,
};

/**
 * A renderer's `form_types`: the built-in types, and over them those that plug-ins have registered by now. They escape
 * what they are given, and may throw. `formatCell` also serves the types that have no formatter.
 */
export function cellFormatters(table: CellTable): CellFormatters {
  const formatters: CellFormatters = {};
  for (const [name, type] of Object.entries(CELL_TYPES))
    formatters[name] = (key, value, id, column) =>
      type({ key, value, id, column: column || table.getColumnOptions(key) || {}, table });
  for (const [name, formatter] of Object.entries(window.$KESTO_REGISTER_QABLE_TYPE ?? {}))
    formatters[name] = typeof formatter === 'function' ? formatter : undefined;
  return formatters;
}
