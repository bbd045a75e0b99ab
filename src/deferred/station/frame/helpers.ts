import type { StationModule, StationView } from '../../../library/station/tables';
import { parseJson } from '../../../pure/json';
import { own } from '../../../pure/own';
import { listOf } from '../../../pure/rows/row';
import { sidebar } from '../sidebar';
import { lines } from '../sidebar/parts';
import { blocks } from './blocks';
import { permissions, stationOptions } from './permissions';

/** What modules ask of the frame around them. */
export const frameHelpers = {
  ...permissions,
  new: blocks,

  getIcon(key: string): string {
    const item = own(currentView()?.sidebar_menu, key);
    return moduleOf(key)?.icon || formsOf(key)?.icon || item?.icon || 'ion-android-open';
  },

  getDashboardClass: (key: string): string =>
    moduleOf(key)?.dashboardClass || formsOf(key)?.dashboardClass || 'button-kestova',

  /** What this station listens to, each as "<id>:offer:<buildings>" or "<id>:cat:<buildings>". */
  getListeners(): string[] {
    const buildings = String(parseJson(app.station_perms).buildings ?? '').replace(/,/g, ';');
    const categories = Object.entries(localCache.cats ?? {})
      .filter(([, { id_station }]) => listOf(id_station).includes(String(app.id_station)))
      .map(([id]) => `${id}:cat:${buildings}`);
    return [...app.station_listen.map((id) => `${id}:offer:${buildings}`), ...categories];
  },

  getCurrentView: (): string => stationOptions().view,
  getActiveModule: (): string | undefined => activePage(),
  clickModule: (key: string): void => sidebar.click(key),

  /** For plug-ins. */
  reloadActiveModule(): void {
    const key = activePage();
    if (key) sidebar.click(key, '', false, '', globalThis.$SidebarParameters);
  },
};

/** The key of the side menu's chosen entry, or the title that it shows. */
export function activePage(readable?: unknown): string | undefined {
  const chosen = lines().filter('.active').first();
  if (!chosen.length) return undefined;
  return readable === true ? chosen.children('span').text() : chosen.attr('data-kesto-id');
}

export const currentView = (): StationView | undefined => own(vrel.platforms.station.views, stationOptions().view);
export const moduleOf = (key: string): StationModule | undefined => own(vrel.platforms.station.modules, key);
export const formsOf = (key: string): any => own(vrel.platforms.station.forms, key);

/** The side menu asks every module for its "table", and a module may have only its default form. */
export function formName(key: string, asked: string): string {
  const forms = formsOf(key);
  return forms?.default && !own(forms, asked) ? 'default' : asked;
}
