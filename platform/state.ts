import { now } from '../src/pure/now';
import { type App, appRecords, openApps } from './business/apps';
import type { Row } from './business/content';
import { addCustomer } from './business/customers';
import type { Mail } from './business/mails';
import type { Notice } from './business/notices';
import { addOrder, type OrderGroup } from './business/orders';
import type { Session } from './business/sessions';
import { newStamp } from './business/stamp';
import { storeDocuments } from './demo/documents';
import { missingIds, sharedIds } from './demo/missing-ids';
import { demoRecords, type Ports } from './demo/records';
import type { HostedService } from './hosted/service';
import type { Fault } from './server/faults';
import type { Done } from './server/repeats';
import type { LogEntry } from './server/request-log';

/** All that the platform remembers. */
export interface State extends Records {
  ports: Ports;
  hosted: HostedService;
  log: LogEntry[];
  faults: Fault[];
  /** While set, every connection to the app's servers is closed. */
  isDown: boolean;
  isDevelopment: boolean;
  /** When the demo takes place, if not now. */
  at?: string;
  /** Tells this run of the platform from the ones before. */
  started: number;
}

/** What a reset makes anew. */
interface Records {
  apps: App[];
  sessions: Session[];
  /** What the businesses know of their customers besides the profile: uid to record. */
  customers: Record<string, Row>;
  /** Uids whose server token has ended. */
  deletedCustomers: Set<string>;
  /** Temporary customers whose orders have moved, with the new owner and the key that was shown for it. */
  migrations: Map<string, string>;
  /** Wrong passwords and codes by device. */
  wrongGuesses: Map<string, number>;
  mails: Mail[];
  /** Mailed codes that nobody has used yet. */
  codes: Set<string>;
  orders: OrderGroup[];
  /** Numbers of the next order. */
  next: { id_order_group: number; id_order: number; order_number: number };
  /** What went to customers and would reach them as a push message. */
  notices: Notice[];
  /** Error reports of clients. */
  reports: object[];
  /** Requests of the last minutes, by what tells a repeated one. */
  done: Map<string, Done>;
}

export function openState(ports: Ports, hosted: HostedService, isDevelopment: boolean, at?: string): State {
  const demo = demoRecords(ports, at);
  const tools = { ports, hosted, log: [], faults: [], isDown: false, isDevelopment, at, started: newStamp() };
  const state: State = { ...tools, ...openRecords(demo) };
  publish(state, demo);
  for (const slip of [...sharedIds(state.apps), ...state.apps.flatMap(missingIds)])
    console.warn(`The demo records are not right: ${slip}`);
  return state;
}

/** Everything begins again with the records of the demo. */
export function reset(state: State): void {
  const demo = demoRecords(state.ports, state.at);
  Object.assign(state, openRecords(demo));
  publish(state, demo);
}

function openRecords(demo: Row): Records {
  return {
    apps: openApps(demo),
    sessions: [],
    customers: demo.customers,
    deletedCustomers: new Set(),
    migrations: new Map(),
    wrongGuesses: new Map(),
    mails: [],
    codes: new Set(),
    orders: [],
    next: demo.orders.next,
    notices: [],
    reports: [],
    done: new Map(),
  };
}

/** Old and new data change places in one step, so that open pages don't see an empty database. */
function publish(state: State, demo: Row): void {
  const { hosted, apps, customers } = state;
  hosted.accounts.clear();
  hosted.storage.clear();
  hosted.database.update(Object.assign({ '/': null }, ...apps.map(appRecords)));
  for (const { content } of apps) storeDocuments(hosted.storage, content.docs);
  const [kitchen] = apps;
  for (const [uid, customer] of Object.entries(customers)) addCustomer(state, kitchen, uid, customer);
  // Guests wait for minutes, also where the demo takes place at another time.
  const since = state.at ? now() - Date.parse(state.at) / 1000 : 0;
  for (const { rows, order_time, ...group } of demo.orders.groups)
    addOrder(state, kitchen, group, { ...group, order_time: order_time + since }, rows);
}
