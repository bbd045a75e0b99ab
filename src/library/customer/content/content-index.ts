import type { Unset } from '../../../pure/nothing';
import { isShown } from '../../../pure/rows/row';
import type { Id, Row } from '../../../types/content';

type IdsByPlace = Record<string, Record<string, string[]>>;

/** Ids by offer, and then by the category that they lie in; 0 is the offer's own level. */
export interface ContentIndex {
  articles: IdsByPlace;
  categories: IdsByPlace;
}

/** Requests of the station that only look like articles. */
const FAKES = ['auth', 'absence'];

/** Lists the content by place. Plug-ins read it too. */
export function createIndex(callback?: (() => void) | Unset): void {
  vrel.log(globalThis.$CONTENT_INDEX ? 'ALREADY INDEX' : 'CREATING INDEX');
  if (!globalThis.$CONTENT_INDEX) renewIndex();
  if (callback) callback();
}

/** Lists it anew, after the content may have changed. */
export function renewIndex(): ContentIndex {
  globalThis.$CONTENT_INDEX = {
    articles: byPlace(localCache.articles, 'id_category'),
    categories: byPlace(localCache.cats, 'parent_id'),
  };
  return globalThis.$CONTENT_INDEX;
}

/** Ids come from outside: as keys of plain objects, `__proto__` and the like would reach what all objects share. */
const newTable = <Value>(): Record<string, Value> => Object.create(null);

function byPlace<Column extends string>(
  rows: Record<Id, Row & Record<Column | 'id_menu_cart', Id>> | undefined,
  column: Column,
): IdsByPlace {
  const index: IdsByPlace = newTable();
  for (const [id, row] of Object.entries(rows ?? {})) {
    if (FAKES.includes(id) || !isShown(row)) continue;
    const parent: Id = row[column] || 0;
    index[row.id_menu_cart] ??= newTable();
    index[row.id_menu_cart][parent] ??= [];
    index[row.id_menu_cart][parent].push(id);
  }
  return index;
}
