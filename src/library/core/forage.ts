import * as idb from 'idb-keyval';
import type { Unset } from '../../pure/nothing';
import { isSecondSession, plainStore } from '../../pure/plain-store';
import { inTime } from './in-time';
import { storage } from './storage';

/** Stands in local storage for each large value, so that its existence is known at once: 1, or 0 while it is first written. */
const marker = (key: string): string => `${key}-forage`;

/** Work that waits for the network must survive a logout. */
const isPendingWork = (key: string): boolean => /^(offline-cap-tasks$|upload-|order\.note\.)/.test(key);

/** Not made while the script loads: its stack trace would have the engine read the whole library once more. */
const noAnswer = (): Error => new Error('The database doesn’t answer.');
const open = idb.createStore(isSecondSession() ? 'second-session' : 'keyval-store', 'keyval');

/** Waiting work whose reader got no answer, and took it for missing: what they write next would wipe it out. */
const unread = new Set<string>();

/** What is being deleted, and was not written anew since. */
const leaving = new Set<string>();

/** Large values, kept in the browser's database. Callbacks run whether or not the store did its work. */
export const forage = {
  /** Hands over null when there is no such value, and nothing when the database didn't tell. */
  get(key: string, callback: (value?: any) => void): void {
    idb.get(key, database).then(
      (value) => {
        unread.delete(key);
        callback(value ?? null);
      },
      () => {
        if (isPendingWork(key)) unread.add(key);
        callback();
      },
    );
  },

  /** The callback learns whether the value was kept. */
  set(key: string, value: unknown, callback?: ((isKept: boolean) => void) | Unset): void {
    leaving.delete(key);
    if (!forage.exists(key)) storage.set(marker(key), 0);
    (unread.has(key) ? Promise.reject(noAnswer()) : idb.set(key, value, database)).then(
      () => {
        if (storage.get(marker(key))) storage.set(marker(key), 1); // else a logout has come first
        if (callback) callback(true);
      },
      (error) => {
        console.error('ERR in vrel.forage.set', error);
        if (!forage.exists(key)) storage.delete(marker(key));
        if (callback) callback(false);
      },
    );
  },

  exists(key: string): boolean {
    return storage.get(marker(key)) === '1';
  },

  delete(key: string, callback?: (() => void) | Unset): void {
    leaving.add(key);
    idb
      .del(key, database)
      .then(
        () => {
          unread.delete(key);
          if (leaving.delete(key)) storage.delete(marker(key));
        },
        (error) => console.error('ERR in vrel.forage.delete', error),
      )
      .then(callback || null);
  },

  /** Deletes what lost its marker at a logout, so that the next user never sees it. */
  sweep(): void {
    idb
      .keys(open)
      .then((keys) => {
        const stored = plainStore.keys();
        // The app's host isn't known yet, and may stand before a marker.
        const isMarked = (key: string): boolean =>
          stored.some((name) => name === marker(key) || name.endsWith(`:${marker(key)}`));
        const leftOver = keys.map(String).filter((key) => !isMarked(key) && !isPendingWork(key));
        return idb.delMany(leftOver, open);
      })
      .catch(() => {}); // no database in this browser: nothing to delete
  },
};

/**
 * Lets work begin only when its turn comes in time. Else it never happens: the caller has gone on by then, and a
 * database that is only slow stays as it is. Work that has begun takes as long as it needs.
 */
function database<Result>(
  mode: IDBTransactionMode,
  work: (store: IDBObjectStore) => Result | PromiseLike<Result>,
): Promise<Result> {
  return new Promise((resolve, reject) => {
    let isLate = false;
    const turn = (async () =>
      open(mode, async (store) => {
        await idb.promisifyRequest(store.count(''));
        if (!isLate) resolve(work(store));
      }))();
    turn.catch(reject);
    inTime(turn).then((isInTime) => {
      isLate = !isInTime;
      if (isLate) reject(noAnswer());
    });
  });
}
