import { parseJson } from '../../../pure/json';
import { own } from '../../../pure/own';
import type { Id } from '../../../types/content';
import { appRecord } from '../../core/app-record';
import { values } from '../../core/values';
import { categories } from './categories';

const MISSING = 'N/A';

/** A value, the name of the level that gave it, and which level that was. */
type Inherited = [value: any, name: string, level: 'cat' | 'offer', id: any];

/** Reads the content tables of the page. */
export const cache = {
  app: appRecord,

  /** The row's column, or the same column inside one that holds JSON; "N/A" when the row is missing. */
  get(table: string, column: string, id: any, jsonColumn?: string | null): any {
    const row = own<any>(own(localCache, table), id);
    if (!row) return MISSING;
    if (row[column] || !values.isset(jsonColumn, true)) return row[column];
    const json = row[jsonColumn as string];
    return values.isset(json, true) ? own(parseJson(json), column) : MISSING;
  },

  /**
   * What holds for an article or a category when its own level leaves it open: the value of the nearest category above,
   * else that of the offer. `end` tells whether a search from a category goes on to the offer. For plug-ins.
   */
  getInheritValue(start: string, end: string, column: string, id: any, jsonColumn?: string): Inherited | undefined {
    if (start === 'offers') return ofOffer(column, id, jsonColumn);
    if (start === 'cats') return ofCategory(column, id, jsonColumn, end === 'offers');
    if (start !== 'articles') return undefined;
    const category = cache.get('articles', 'id_category', id);
    const isDirect = Number(category) === 0;
    return isDirect
      ? ofOffer(column, cache.get('articles', 'id_menu_cart', id), jsonColumn)
      : ofCategory(column, category, jsonColumn, true);
  },
};

function ofOffer(column: string, id: Id, jsonColumn?: string): Inherited {
  const ownColumn = column === 'offer_surcharge' ? 'surcharge_per_order' : column;
  return [cache.get('offers', ownColumn, id, jsonColumn), locale(cache.get('offers', 'cart_name', id)), 'offer', id];
}

function ofCategory(column: string, start: Id, jsonColumn?: string, goesOn = false): Inherited | undefined {
  for (const id of categories.category.getAllParentCategoriesOfCategory(start, true)) {
    const value = cache.get('cats', column, id, jsonColumn);
    const name = (): string => locale(cache.get('cats', 'category_name', id));
    if (values.isset(value, true) && value !== MISSING) return [value, name(), 'cat', id];
    // Surcharges that depend on rules are worked out elsewhere; what lies above no longer counts.
    if (column === 'offer_surcharge' && hasSurchargeRules(id, jsonColumn)) return [0, name(), 'cat', id];
  }
  return goesOn ? ofOffer(column, cache.get('cats', 'id_menu_cart', start), jsonColumn) : undefined;
}

function hasSurchargeRules(category: Id, jsonColumn?: string): boolean {
  const rules = parseJson(cache.get('cats', 'surcharge_rules', category, jsonColumn));
  return Array.isArray(rules) && Object.keys(rules[0] ?? {}).length > 0;
}
