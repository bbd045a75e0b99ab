import { type App, appRecords, openApps } from './business/apps';
import { storeDocuments } from './demo/documents';
import { missingIds } from './demo/missing-ids';
import { demoRecords, type Ports } from './demo/records';
import type { HostedService } from './hosted/service';
import type { Fault } from './server/faults';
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
}

/** What a reset makes anew. */
interface Records {
  apps: App[];
  /** Error reports of clients. */
  reports: object[];
}

export function openState(ports: Ports, hosted: HostedService, isDevelopment: boolean): State {
  const state: State = { ports, hosted, log: [], faults: [], isDown: false, isDevelopment, ...openRecords(ports) };
  publish(state);
  for (const missing of state.apps.flatMap(missingIds)) console.warn(`The demo records are incomplete: ${missing}`);
  return state;
}

export function reset(state: State): void {
  Object.assign(state, openRecords(state.ports));
  state.hosted.reset();
  publish(state);
}

function openRecords(ports: Ports): Records {
  const records = demoRecords(ports);
  return { apps: openApps(records), reports: [] };
}

/** Fills the hosted service with what the businesses keep there. */
function publish({ hosted, apps }: State): void {
  hosted.database.update(Object.assign({}, ...apps.map(appRecords)));
  for (const { content } of apps) storeDocuments(hosted.storage, content.docs);
}
