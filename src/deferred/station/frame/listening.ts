import { appRecord } from '../../../library/core/app-record';
import { firebase } from '../../../library/identity/firebase';
import { listOf } from '../../../pure/rows/row';
import { askCounters } from './counters';
import { frameHelpers } from './helpers';

/** The servers renew a time stamp whenever this station's orders change. */
export function listenForSignal(): void {
  const database = new firebase.database();
  vrel.platforms.station.modules.requests.temp_data.station_sync = database;
  let isFirst = true;
  const { station_enabled } = app;
  database.expose().get(`station_sync/${getFqdn(true)}/${app.id_station}`, 'on', 'value', (_key, signal) => {
    if (isFirst) {
      isFirst = false;
      // No news that calls for a redraw. But it may be of an order that came after the start had fetched its own.
      askCounters();
      return;
    }
    const isLoggedOut = app.station_enabled !== station_enabled;
    if (!signal || signal.ts === app.station_sync_polled || isLoggedOut) return;
    app.station_sync_polled = signal.ts;
    appRecord.save(true);
    vrel.station.rerender();
    askCounters();
  });
}

/** Finds this station's offers, and drops the resources that belong to others. */
export function chooseWhatToListenTo(): void {
  const { helpers } = vrel.platforms.station.modules.requests;
  app.station_listen = Object.entries(localCache.offers ?? {})
    .filter(([id, offer]) => isThere(offer) && helpers.isMyOffer(id))
    .map(([id]) => id);

  const listened = frameHelpers.getListeners().map((listener) => listener.split(':'));
  const idsOf = (wanted: string): Set<string> =>
    new Set(listened.filter(([, kind]) => kind === wanted).map(([id]) => id));
  const [offers, categories] = [idsOf('offer'), idsOf('cat')];
  const ofCategories = new Set(
    Object.values(localCache.articles ?? {})
      .filter(({ id_category }) => categories.has(String(id_category)))
      .flatMap(({ resources }) => listOf(resources)),
  );
  for (const [id, resource] of Object.entries<any>(localCache.resources ?? {})) {
    const isOurs = offers.has(String(resource.id_menu_cart)) || ofCategories.has(id);
    if (!isOurs || !isThere(resource)) delete localCache.resources[id];
  }
}

const isThere = (row?: { deleted: unknown }): boolean => Number(row?.deleted) === 0;
