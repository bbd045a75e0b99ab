/** A kind of station: its tiles, its side menu by module, and the entry that opens first. */
export interface StationView {
  dashboard: Record<string, any>[];
  sidebar_menu: Record<string, Record<string, any>>;
  home: string;
  /** Draws a header of its own: in place of the usual one, or after it. */
  header?: () => void;
  play_default_header?: boolean;
}

/** A page of the station, which shares these members with the frame. All others are its own. */
export interface StationModule {
  icon?: string;
  /** Whether the bar has a button for it: in all views, or in those that are named. */
  dashboard?: boolean | string[];
  /** The class of that button while the page is open. */
  dashboardClass?: string;
  opts?: Record<string, any>;
  /** Draws the page, and draws it anew after each change of content; with `customInit` only when it is opened. */
  init?: (block: JQuery, opts: any) => void;
  customInit?: unknown;
  /** Run each time the page is opened, before `init`. */
  listeners?: ((block: JQuery) => void)[] | Record<string, (block: JQuery) => void>;
  buttons?: Record<string, { text: string; icon: string; button_class?: string; click: () => void }>;
  /** Fetches orders. Called for each signal, and when none has come for a while. */
  getOrders?: (() => void) | boolean;
  /** Tells how much waits. Asked each minute, also while other pages are open. */
  dashboardGetter?: (tell: (amount: number | string, reopens?: unknown) => void) => void;
  /** How often content and orders are asked for while it is open, in ms. */
  pollingTimer?: number;
  getOrdersTimer?: number;
  [more: string]: any;
}

/** Keeps the records of modules that consist of forms alone. When a call returns, `example_data` shows the change. */
interface RecordProvider {
  /** Without an id it makes a record. Returns the id. */
  save(module: string, data: Record<string, any>, id?: string | number): string | number;
  delete(module: string, id?: string | number): void;
}

/** What plug-ins fill while they load. They run on guests' phones too, long before any station starts. */
export const stationTables = {
  views: {
    default: { dashboard: [], sidebar_menu: { dashboard: { text: 'dashboard' } }, home: 'dashboard' },
  } as Record<string, StationView>,

  /** Holds header and blocks, once a station has started. */
  container: '' as unknown as JQuery,
  header: undefined as JQuery | undefined,
  /** The blocks by id. One that has left the page stays here until its id is built again. */
  containers: {} as Record<string, JQuery>,

  modules: {} as Record<string, StationModule> & Record<'all' | 'dashboard' | 'settings' | 'requests', any>,
  /** These keep their records themselves. */
  system_modules: { bookings: true, requests: true, settings: true, finished: true } as Record<string, boolean>,
  /** By module, and then by the form's name. */
  forms: {} as Record<string, any>,
  /** The name of the form with which each module was opened last. */
  active_module_forms: {} as Record<string, string>,
  /** The records of modules that consist of forms alone, by module. */
  example_data: {} as Record<string, any>,
  simulate: undefined as RecordProvider | undefined,

  /** Pages of the administration site, which the side menu shows to whoever holds the permission. */
  permissions: {
    perm_editOffers: { link: '', icon: 'kesto-icon kesto-icon-edit2 alert-kesto' },
    perm_statistics: { link: 'nav=statistics-app-clicks', icon: 'kesto-icon kesto-icon-chart' },
    perm_sendPushs: { link: 'nav=getPushs', icon: 'kesto-icon kesto-icon-push' },
    perm_socialu: { link: 'nav=getSocialUsers', icon: 'ion-person-stalker' },
  } as Record<string, { link: string; icon: string }>,

  colors: {
    red: '#e79c97',
    green: '#62cf83',
    blue: '#44b0cb',
    grey: '#eaeaea',
    magenta: '#6772e6',
    orange: 'rgba(253, 187, 28, 0.43)',
  } as Record<string, string>,
};
