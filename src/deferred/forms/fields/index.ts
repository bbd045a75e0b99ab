import * as ace from './ace';
import * as address from './address';
import * as backendSearch from './backend-search';
import * as bigNumber from './big-number';
import * as birthday from './birthday';
import * as boolean from './boolean';
import * as categoryBrowser from './category-browser';
import * as cms from './cms';
import * as color from './color';
import * as croppie from './croppie';
import * as date from './date';
import * as datetime from './datetime';
import * as deleteButton from './delete';
import * as editPic from './edit-pic';
import type { FieldType } from './field-type';
import * as frontendSearch from './frontend-search';
import * as gallery from './gallery';
import * as grid from './grid';
import * as hidden from './hidden';
import * as htmlgen from './htmlgen';
import * as iconrating from './iconrating';
import * as icons from './icons';
import * as join from './join';
import * as json from './json';
import * as list from './list';
import * as localCache from './local-cache';
import * as location from './location';
import * as multilanguage from './multilanguage';
import * as number from './number';
import { OUTPUT_TYPES } from './output';
import * as password from './password';
import * as rows from './rows';
import * as select from './select';
import * as signature from './signature';
import * as text from './text';
import * as textarea from './textarea';
import * as time from './time';
import * as timestamp from './timestamp';
import * as typeSelector from './type-selector';
import * as upload from './upload';
import * as values from './values';

/** The built-in types of fields, by the names that definitions use. */
export const FIELD_TYPES: Record<string, FieldType> = {
  multilanguage,
  hidden,
  text,
  number,
  birthday,
  bigNumber,
  numbers: number,
  cash: { ...number, defaults: undefined }, // its width is left to the style sheets
  ...OUTPUT_TYPES,
  password,
  textarea,
  address,
  location,
  icons,
  ace,
  htmlgen,
  cms,
  categoryBrowser,
  typeSelector,
  select,
  localCache,
  croppie,
  edit_pic: editPic,
  gallery,
  grid,
  join,
  backend_search: backendSearch,
  frontend_search: frontendSearch,
  delete: deleteButton,
  date,
  time,
  datetime,
  timestamp,
  upload,
  document_upload: upload,
  photo_upload: upload,
  video_upload: upload,
  archive_upload: upload,
  signature,
  list,
  color,
  boolean,
  json,
  rows,
  values,
  iconrating,
};
