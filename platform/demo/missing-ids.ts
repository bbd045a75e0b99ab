import { parseJson } from '../../src/pure/json';
import type { App } from '../business/apps';

/** Which columns name rows of which table. A value may be a comma list. */
const NAMED: Record<string, Record<string, string>> = {
  views: { id_menu_carts: 'offers' },
  offers: { parent_id: 'offers', cart_name: 'locales', cart_desc: 'locales', cart_pic: 'pics', id_station: 'stations' },
  cats: {
    id_menu_cart: 'offers',
    parent_id: 'cats',
    category_name: 'locales',
    category_subtext: 'locales',
    category_pic: 'pics',
    id_station: 'stations',
  },
  articles: {
    id_menu_cart: 'offers',
    id_category: 'cats',
    menu_name: 'locales',
    menu_short_desc: 'locales',
    menu_desc: 'locales',
    menu_btn_title: 'locales',
    menu_pics: 'pics',
    article_download: 'docs',
    resources: 'resources',
    id_station: 'stations',
  },
  resources: { id_menu_cart: 'offers' },
  app_forms: { form_name: 'locales' },
};
const SORTED: Record<string, string> = { a: 'articles', c: 'cats' };

/** What the records of an app name but don't hold: a slip of the pen there would look like a fault of the app. */
export function missingIds(app: App): string[] {
  const tables: Record<string, Record<string, any>> = { ...app.content, views: app.views, stations: app.stations };
  const missing: string[] = [];
  const check = (place: string, table: string, id: unknown) => {
    if (Number(id) && !tables[table][String(id)]) missing.push(`${app.key}: ${place} names ${table} ${id}`);
  };
  for (const [table, columns] of Object.entries(NAMED))
    for (const [id, row] of Object.entries(tables[table])) {
      const place = `${table} ${id}`;
      for (const [column, target] of Object.entries(columns))
        for (const named of String(row[column] ?? '').split(',')) check(place, target, named);
      for (const entry of (row.sort ?? '').split(',')) {
        const [kind, named] = entry.split(':');
        if (named) check(place, SORTED[kind], named);
      }
      check(place, 'cats', parseJson(row.category_opts).is_link_category);
    }
  return missing;
}
