import { getText } from '../../../library/core/get-text';
import { pluginLoader } from '../../../library/server/plugin-loader';
import type { Content } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { isRecord } from '../../../pure/deep-merge';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { registered } from '../../../pure/registry';
import type { Column } from '../../forms/definition';
import { type CachedRow, findRow } from '../../rows/cached-rows';
import type { CellType } from './cell';
import { pills } from './lists';
import { asRichText, asTyped, isNone, partsOf, styleAttribute } from './markup';

/** Plug-ins offer the functions that a column names as its `format` under this name. */
const FORMATS = 'qable-format';

export const referencedRow: CellType = ({ value, column, table }) => {
  if (column.localCache === 'auth_stations' && String(value) === '0') return 'Admin';
  if (lacksStores(column)) return label('default');
  const shown = isNone(value) ? '' : outputOf(findRow(column.localCache, value), column);
  return isUnset(shown) ? asTyped(own(table.current_values, column.localCache_fail)) : shown;
};

export const grid: CellType = ({ value, column }) => {
  if (isNone(value) || value === 'null') return '';
  if (column.values === 'icons') return icon(`${value} m-10 text-center f-50 error-grey`);
  if (column.values !== 'localCache') return choiceBadges(partsOf(value), column.values);
  if (lacksStores(column)) return label('default');
  return partsOf(value)
    .map((id) => rowBox(id, column))
    .join('');
};

export const user: CellType = ({ value }) => {
  if (isUnset(value)) return '';
  if (isNone(value)) return 'Admin';
  const station = findRow('stations', value);
  return station ? asTyped(station.name) : `<i>${label('deleted')}</i>`;
};

export const articleAmounts: CellType = ({ value }) =>
  pills(parseJson(value), (id) => {
    const article = findRow('articles', id);
    return article ? asRichText(locale(article.article_name)) : 'N/A';
  });

export const articleName: CellType = ({ value }) => {
  const article = window.$KESTO_REGISTER_ARTICLE_BEST_DATA && findRow('articles', value);
  if (!article) return '';
  const describe = registered('$KESTO_REGISTER_ARTICLE_BEST_DATA', article.type);
  return describe ? describe(article, value) : asRichText(locale(article.article_name));
};

/** Without that plug-in a business has one store. */
const lacksStores = (column: Column): boolean =>
  column.localCache === 'cms_stores' && !pluginLoader.hasPlugin('stores');

function outputOf(row: CachedRow | undefined, column: Column): Content {
  const output = column.localCache_out;
  if (Array.isArray(output)) return row ? valuesOf(row, output).join(' ') : '';
  if (isRecord(output)) return asTyped(own(row, Object.keys(output)[0]));
  if (!row) return 'N/A';
  const text = isOn(column.localCache_getText) ? getText(row[output]) : row[output];
  return isOn(column.localCache_localize) ? asRichText(locale(text)) : asTyped(text);
}

const valuesOf = (row: CachedRow, names: string[]) => names.map((name) => asTyped(row[name]));

function choiceBadges(parts: string[], choices: Record<string, Column> | undefined): string {
  let badges = '';
  for (const part of parts) {
    const choice = own(choices, part);
    if (!choice) break;
    badges += `<span class="badge fw-600 tright ${choice.class ?? ''}">${getText(choice.label)}</span> `;
  }
  return badges;
}

function rowBox(id: string, column: Column): string {
  const row = findRow(column.localCache, id);
  const size = isOn(column.localCache_qable_wauto) ? 'inline-block w-auto' : 'block w-100';
  const number = isOn(column.localCache_show_id)
    ? `<span class="badge button-dark fw-600 pos-absolute tright">#${asTyped(id)}</span>`
    : '';
  return `<div class="${size} fleft p-5 m-bottom-10 border pos-relative qable-row-box">${number}${row ? boxText(row, column) : ''}</div>`;
}

function boxText(row: CachedRow, column: Column): string | number {
  const output = column.localCache_out;
  if (Array.isArray(output)) return valuesOf(row, output).join('');
  if (isRecord(output))
    return Object.entries(output)
      .map(([name, options]) => boxLine(row[name], options || {}))
      .join('');
  if (row[output] === 'default') return label('default');
  const isLocalized = isOn(column.localCache_localize);
  const stored = isLocalized ? locale(row[output]) : row[output];
  const text = isOn(column.localCache_getText) ? getText(stored) : stored;
  return isLocalized ? asRichText(text) : asTyped(text);
}

function boxLine(stored: unknown, options: Column): string {
  const { localCache: name, localCache_out: output, localize, price, style } = options;
  let value = name && output ? own(findRow(name, stored), output) : stored;
  if (isOn(localize)) value = locale(value);
  const write = formatOf(options.format);
  if (write) value = write(value);
  if (isOn(price) && !isUnset(value)) value = format.price(value);
  // A format may put markup around a value, but can't be trusted to escape it.
  return `<div${styleAttribute(style)}>${write || isOn(localize) ? asRichText(value) : asTyped(value)}</div>`;
}

function formatOf(given: any): ((value: unknown) => unknown) | undefined {
  return typeof given === 'function' ? given : registered('$KESTO_REGISTER_FUNCTION', FORMATS, given)?.fn;
}
