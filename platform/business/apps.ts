import { deepMerge } from '../../src/pure/deep-merge';
import type { State } from '../state';
import { type Columns, type Content, openContent, type Row } from './content';
import { asKey, packageId } from './names';
import type { Person } from './sessions';
import { newStamp } from './stamp';
import { openTables, type Table } from './tables';
import { publicViews, syncRecord } from './views';

/** One of the demo's businesses, with all that its owner keeps. */
export interface App {
  /** First label of its cloud host, and last part of its package id. */
  key: string;
  uid: string;
  /** 1 = app, 2 = group app. */
  type: number;
  qk_app_name: string;
  qk_app_icon: string;
  qk_onesignal_app_id: string;
  description: string;
  keywords: string;
  currency: string;
  plugins: string[];
  /** What the realtime database starts with. From then on that holds the truth. */
  settings: Row;
  /** Only in group apps: the lists of member apps. */
  pages?: Row;
  /** Who gets the orders: station id to station. */
  stations: Row;
  buildings: Row;
  /** Staff's settings for their stations. */
  station_opts: Row;
  people: Person[];
  /** Counts every change of an order. */
  orderChanges: number;
  /** Accounts, devices and phone numbers from which nobody may order. */
  blocked: Set<string>;
  content: Content;
  columns: Columns;
  contentVersion: number;
  /** Sales, guests and what the business's own modules keep. */
  tables: Record<string, Table>;
  /** Server forms by name. */
  forms: Row;
  /** The business's own screens and workflows, by id. */
  modules: Row;
  systemVariables: Row;
  /** What the rows of a table begin with. */
  newRows: Row;
  /** Columns that only staff read, by table. Only staff change the rows there, but everybody adds some. */
  ofStaff: Row;
  /** Modules that not everybody may open: id to the answer that says so. */
  closedModules: Row;
  /** View id to what its designer set. */
  design: Row;
  views: Row[];
  viewsInOlderForm?: number[];
  activeView: number;
  viewStamp: number;
}

/** Settings of the first app hold for the others too, save for what these set themselves. */
export function openApps({ apps, columns }: Row): App[] {
  return apps.map(({ content, ...record }: Row) => ({
    stations: {},
    buildings: {},
    station_opts: {},
    people: [],
    forms: {},
    modules: {},
    systemVariables: {},
    newRows: {},
    ofStaff: {},
    closedModules: {},
    orderChanges: 0,
    blocked: new Set(),
    ...record,
    settings: deepMerge({}, apps[0].settings, record.settings),
    content: openContent(content, columns),
    columns,
    tables: openTables(record),
    contentVersion: 7,
    design: content.design,
    views: content.views,
    viewStamp: newStamp(), // what a browser has kept from an earlier start is no longer current
  }));
}

/** The host as the client wrote it decides which app is meant. */
export function findApp(apps: App[], host = ''): App | undefined {
  return appByKey(apps, host.split('.')[0]);
}

export const appByKey = (apps: App[], key: string): App | undefined => apps.find((app) => app.key === key);

/** What the platform writes about an app into the realtime database, by path. */
export function appRecords(app: App): Record<string, unknown> {
  const { uid, type, qk_onesignal_app_id, qk_app_icon, qk_app_name, settings, pages } = app;
  const connect = { uid, type, ready: false, qk_onesignal_app_id, qk_app_icon, qk_app_name, kesto_ios_file_proxy: 0 };
  return {
    [`whitelabel/${asKey(packageId(app))}`]: connect,
    [`hotel_data/${uid}/settings`]: settings,
    [`hotel_data/${uid}/public_views/active`]: { data: app.activeView },
    ...publicViews(app),
    ...(pages && { [`group_data/${uid}`]: { settings, pages } }),
    ...syncRecord(app),
  };
}

/** The settings as they are now: owners and tests may have changed them. */
export const settingsOf = ({ hosted }: State, { uid }: App): Row => hosted.database.read(`hotel_data/${uid}/settings`);
