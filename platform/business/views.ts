import type { State } from '../state';
import type { App } from './apps';
import { type ContentName, complete, contentGroups, type Row } from './content';
import { asKey } from './names';
import { newStamp } from './stamp';

/** These groups are stored as they are, all others row by row. */
const PLAIN = ['others', 'docs', '__STATIC_SETTINGS__'];

/** The app's views for the realtime database, by path. */
export function publicViews(app: App): Record<string, unknown> {
  return Object.fromEntries(
    app.views.map((view) => [`hotel_data/${app.uid}/public_views/${view.id_location}`, viewRecord(app, view)]),
  );
}

function viewRecord(app: App, view: Row): Row {
  const { qk_languages, qk_startLang } = app.settings;
  const groups: Record<string, Row> = {
    ...contentGroups(app.content),
    l: { [view.id_location]: view },
    design: { newVersion: 1, ...app.design },
    others: { qk_languages, qk_startLang, qk_currency: app.currency },
  };
  if (app.viewsInOlderForm?.includes(view.id_location)) return { ts: app.viewStamp, data: JSON.stringify(groups) };
  const uploaded = Object.entries(groups).map(([name, rows]) => [name, PLAIN.includes(name) ? rows : byRow(rows)]);
  return { ts: app.viewStamp, ContentUploaderV2: Object.fromEntries(uploaded) };
}

/** Rows are JSON texts, because their keys may hold what the database doesn't allow. */
function byRow(rows: Row): Row {
  const texts = Object.entries(rows).map(([id, row]) => [id, typeof row === 'object' ? JSON.stringify(row) : row]);
  return { ContentUploaderV2: true, ...Object.fromEntries(texts) };
}

/** By this value staff and checked-in guests learn that the content has changed. */
export const syncRecord = (app: App): Record<string, unknown> => ({
  [`hotel_sync/${asKey(app.settings.fqdn)}`]: { content: { data: app.contentVersion } },
});

/** Changes a row, or adds one, and tells everybody. Texts and pictures are plain values, which are replaced. */
export function changeRow(state: State, app: App, table: ContentName, id: string, values: unknown): void {
  const rows = app.content[table];
  const [idColumn] = Object.keys(app.columns[table] ?? {});
  const row = rows[id] ?? (idColumn ? { [idColumn]: Number(id) } : {});
  const isRow = typeof values === 'object' && values !== null;
  rows[id] = complete(table, isRow ? { ...row, ...values } : values, app.columns);
  app.viewStamp = newStamp(); // clients read the view again
  state.hosted.database.update(publicViews(app));
  raiseVersion(state, app);
}

export function raiseVersion({ hosted }: State, app: App): void {
  app.contentVersion++;
  hosted.database.update(syncRecord(app));
}
