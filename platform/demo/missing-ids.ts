import { parseJson } from '../../src/pure/json';
import type { App } from '../business/apps';
import { isPlugin } from '../business/plugins';
import { REFERENCES } from '../business/references';

const SORTED: Record<string, string> = { a: 'articles', c: 'cats' };

/** Of two businesses with the same key or uid, one would show the other's data. */
export function sharedIds(apps: App[]): string[] {
  return (['key', 'uid'] as const).flatMap((name) => {
    const isShared = (app: App, place: number) => apps.findIndex((other) => other[name] === app[name]) < place;
    return apps.filter(isShared).map((app) => `${app.key}: another business has the ${name} ${app[name]}`);
  });
}

/** What the records of an app name but don't hold: a slip of the pen there would look like a fault of the app. */
export function missingIds(app: App): string[] {
  const tables: Record<string, Record<string, any>> = { ...app.content, views: app.views, stations: app.stations };
  const missing = app.plugins
    .filter((name) => !isPlugin(name))
    .map((name) => `${app.key}: no plug-in is called ${name}`);
  const check = (place: string, table: string, id: unknown) => {
    if (Number(id) && !tables[table][String(id)]) missing.push(`${app.key}: ${place} names ${table} ${id}`);
  };
  if (!app.views.some(({ id_location }) => id_location === app.activeView))
    missing.push(`${app.key}: activeView names view ${app.activeView}`);
  for (const [table, columns] of Object.entries(REFERENCES))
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
