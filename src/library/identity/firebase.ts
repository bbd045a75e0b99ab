import type service from 'firebase/compat/app';
import { deferredScripts } from '../core/deferred-scripts';
import { isDatabaseLate } from '../core/in-time';
import { auth } from './auth';
import { data } from './data';
import { Database } from './database';
import { fileNames } from './file-names';
import { localUserData } from './local-user-data';

/** The hosted service: realtime data, customers' accounts, stored files. */
export const firebase = {
  online: true,
  /** The one client for all of it, there from the first use on. */
  fb: null as service.app.App | null,

  init(): service.app.App {
    firebase.fb ??= deferredScripts.now('client').connect(isDatabaseLate());
    return firebase.fb;
  },

  /** Waits, however long it takes, until there is a customer. */
  ready(callback: () => void): void {
    if (auth.user) {
      callback();
      return;
    }
    const timer = setInterval(() => {
      if (!auth.user) return;
      clearInterval(timer);
      callback();
    }, 1000);
  },

  /** The root of all stored files. */
  storage(): service.storage.Reference {
    return firebase.init().storage().ref();
  },

  database: Database,

  helpers: { ...fileNames },
  callbacks: { files: null },
  local: localUserData,
  relations: {},

  /** A path that nobody else knows, over which two devices can talk. */
  getUniqueRefLink(): string {
    return `testdata/${random.string(10)}/${random.string(30)}/${random.string(10)}`;
  },
  /** A path that all devices of the running app share. */
  getUniqueDomainLink(): string {
    return `testdata/${getFqdn(true)}`;
  },

  /** Every edit of a record calls it. In the app it has nothing to do. */
  realtimeSync: { push(_data?: unknown): void {} },

  auth,
  data,
};
