import { plainStore } from '../pure/plain-store';
import type { LocalCache } from '../types/content';
import type { Basket, Orders } from '../types/orders';
import type { Settings } from '../types/settings';
import { browserDevice } from './browser-device';
import { keepUpdate, loadEach, loadExternalScripts, requireExternalScripts, scriptExists } from './library-loader';

/** The state that all scripts share, each with the value of a first start. */
export const defaults = {
  global_settings: (): Settings => ({}),
  group_global_settings: (): Record<string, any> => ({}),
  device: (): { uuid: string; [name: string]: any } => browserDevice(),
  whitelabel: (): Record<string, any> => ({ data: { settings: {} } }),
  fqdn: () => '',
  qk_languages: () => '',
  languages: () => ({ activeLang: 'en' }),
  qk_disabledLangs: (): string | string[] => '',
  qk_startLang: () => 'en',
  qk_currency: () => '',
  qk_currency_asterikstext: () => '',
  qk_cacheVersion: () => '',
  timezone: () => '',
  platform: (): 'ANDROID' | 'IOS' | 'BROWSER' | null => null,
  my_player_id: (): string | null => null,
  basket: (): Basket => ({}),
  basket_object: (): Record<string, any> => ({}),
  orders: (): Orders => ({}),
  localCache: (): LocalCache => ({ design: {}, publicKeys: {} }),
  localForms: (): Record<string, any> => ({}),
  loc: (): Record<string, any> => ({}),
  pics: (): Record<string, string> => ({}),
  docs: (): Record<string, any> | any[] => [],
  videos: (): Record<string, any> => ({}),
  locales: (): Record<string, Record<string, string | null>> => ({}),
  room: () => '',
  username: () => '',
  hotel: () => '',
  app: appRecord,
  container: () => $('#content').first(),
};

/** The record of the running app. It is stored under "app", save for `action`, `init` and `intervals`. */
function appRecord() {
  return {
    timers: { polling: 20000, station_autoGetOrders: 60 },
    init: { finished: false, 'sidebar-set': false, after: [] as (() => void)[] },
    customer_enabled: false,
    station_enabled: false,
    station_alert: true,
    station_sound: true,
    /** Tells staff while the station is offline. */
    show_connection_details: undefined as boolean | undefined,
    /** The stamp of the last signal that made the station fetch its orders. */
    station_sync_polled: undefined as unknown,
    station_listen: [] as string[],
    station_perms: {} as Record<string, any>,
    station_opts: {} as Record<string, any>,
    station_offers: [] as string[],
    station_gotOrders: 0,
    id_station: 0 as number | string,
    station_type: undefined as string | undefined,
    lastIds: {} as Record<string, any>,
    action: { loadExternalScripts, scriptExists, requireExternalScripts, loadEach, keepUpdate },
    plugins: {} as import('../types/white-label').PluginLists,
  };
}

/** Only what is missing is created: the library runs this script again in the middle of a start. */
export function fillPage(page: Record<string, any>): void {
  for (const [name, make] of Object.entries(defaults)) page[name] ||= make();
}

/** The delivery cluster of older builds has moved. */
export function chooseCluster(): void {
  const stored = plainStore.get('localUser.bestLocation');
  if (!stored || stored === 'sp1') plainStore.set('localUser.bestLocation', 'eu1');
}
