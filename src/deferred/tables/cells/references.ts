import { pluginLoader } from '../../../library/server/plugin-loader';
import { parseJson } from '../../../pure/json';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { registered } from '../../../pure/registry';
import type { Column } from '../../forms/definition';
import { findRow } from '../../rows/cached-rows';
import type { CellType } from './cell';
import { pills } from './lists';
import { asRichText, asTyped, isNone } from './markup';
import { rowTexts } from './row-texts';

export const referencedRow: CellType = (cell) => {
  const { value, column, table } = cell;
  if (column.localCache === 'auth_stations' && String(value) === '0') return 'Admin';
  if (lacksStores(column)) return label('default');
  // Only as the key of a row 0 means none.
  const texts = (column.localCache_id ? isUnset(value) : isNone(value)) ? [] : rowTexts(cell, value);
  const missing = typeof column.localCache_out === 'object' ? '' : 'N/A';
  const shown = texts?.map(({ markup }) => markup).join(' ') ?? missing;
  return shown.trim() || asTyped(own(table.current_values, column.localCache_fail));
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
export const lacksStores = (column: Column): boolean =>
  column.localCache === 'cms_stores' && !pluginLoader.hasPlugin('stores');
