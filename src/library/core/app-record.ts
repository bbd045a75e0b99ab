import { parseJson } from '../../pure/json';
import { storage } from './storage';

/** Live only in memory. */
const UNSTORED = new Set(['action', 'intervals', 'init']);

/** What the record says while neither staff nor a guest of a room is logged in. */
export const LOGGED_OUT = { station_enabled: false, customer_enabled: false };

/** Keeps the `app` record on the device. */
export const appRecord = {
  /** What is stored wins over memory, save for plug-ins and user type; with `asItIs` the record is written unchanged. */
  save(asItIs = false): void {
    if (asItIs !== true) {
      const { plugins, customer_enabled, station_enabled } = app;
      appRecord.get();
      Object.assign(app, { plugins, customer_enabled, station_enabled });
    }
    storage.set('app', JSON.stringify(app));
  },

  /** From now on the page is neither staff's nor a room's. If somebody is logged in, the next start asks the servers who. */
  forgetUser(): void {
    Object.assign(app, LOGGED_OUT);
    appRecord.save(true);
  },

  /** A stored null says nothing: older builds wrote it for what JSON can't hold. */
  get(): void {
    for (const [name, value] of Object.entries(parseJson(storage.get('app'))))
      if (!UNSTORED.has(name) && value !== null) (app as Record<string, any>)[name] = value;
    // Older builds stored the station's options as the servers had written them.
    if (typeof app.station_opts === 'string') app.station_opts = parseJson(app.station_opts);
  },
};
