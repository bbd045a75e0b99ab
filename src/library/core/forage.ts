import * as idb from 'idb-keyval';
import { storage } from './storage';

/** Stands in local storage for each large value, so that its existence is known at once. */
const marker = (key: string): string => `${key}-forage`;

/** Work that waits for the network must survive a logout. */
const isPendingWork = (key: string): boolean => key === 'offline-cap-tasks' || key.startsWith('upload-');

/** Large values, kept in the browser's database. Callbacks run whether or not the store did its work. */
export const forage = {
  get(key: string, callback: (value?: any) => void): void {
    idb.get(key).then(
      (value) => callback(value ?? null),
      () => callback(),
    );
  },

  set(key: string, value: unknown, callback?: () => void): void {
    idb
      .set(key, value)
      .then(
        () => storage.set(marker(key), 1),
        (error) => console.error('ERR in vrel.forage.set', error),
      )
      .then(callback);
  },

  exists(key: string): boolean {
    return storage.get(marker(key)) === '1';
  },

  delete(key: string, callback?: () => void): void {
    idb
      .del(key)
      .then(
        () => storage.delete(marker(key)),
        (error) => console.error('ERR in vrel.forage.delete', error),
      )
      .then(callback);
  },

  /** Deletes what lost its marker at a logout, so that the next user never sees it. */
  sweep(): void {
    idb.keys().then(
      (keys) => idb.delMany(keys.filter((key) => !forage.exists(String(key)) && !isPendingWork(String(key)))),
      () => {}, // no database in this browser: nothing to delete
    );
  },
};
