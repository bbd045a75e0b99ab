import { parseJson } from '../../pure/json';
import { plainStore, tabStore } from '../../pure/plain-store';
import { LOGGED_OUT } from './app-record';
import { notice } from './cookie-notice';
import { storage } from './storage';

/** What outlives a logout: language, device, realtime sign-in, and the guest's work that waits for the network. */
const KEPT_KEYS = new Set([
  'user_lang',
  'lang',
  'station.unique_id',
  'localCache.publicKeys',
  'offline-cap-tasks-forage',
]);
const KEPT_PARTS = /firebase|localUser|fbt|whitelabel|^upload-.*-forage$/;
const isKept = (key: string): boolean => KEPT_KEYS.has(key) || KEPT_PARTS.test(key);

/** The older name of `storage`: browser cookies are never written. */
export const cookie = {
  set(name: string, value: unknown, _days?: number): void {
    storage.set(name, value);
  },
  get(name: string): string {
    return storage.get(name);
  },
  remove(name: string): void {
    storage.delete(name);
  },
  delete(name: string): void {
    storage.delete(name);
  },

  /** Empties the store at a logout or app switch. `resetApp` keeps the app record, signed out. */
  clear(resetApp = false): void {
    for (const key of plainStore.keys()) {
      const value = plainStore.get(key);
      if (!isKept(key)) storage.delete(key);
      if (resetApp && key === 'app') storage.set('app', JSON.stringify({ ...parseJson(value), ...LOGGED_OUT }));
    }
    // A station that was opened in a frame has left its own session in the tab, with all orders.
    if (tabStore.get('x-kesto-token1')) for (const key of tabStore.keys()) if (!isKept(key)) tabStore.delete(key);
  },

  notice,
};
