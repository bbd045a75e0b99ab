import { parseJson } from '../../pure/json';
import { getUrlParameter } from '../../pure/url-parameter';
import { unobserved } from '../content/view/observe';
import { forage } from '../core/forage';
import { isPublicViewActive } from '../core/running-app';
import { storage } from '../core/storage';
import { readValue } from '../identity/database';
import { awaitValue } from '../identity/patience';

const KEY = 'whitelabel';

export interface ReadOptions {
  /** A session is on the screen, and works without these answers: no loader covers it, and no dialog. */
  no_loader?: boolean;
}

/** Reads what the platform knows of the app with this package id. */
export function readRecord(packageName: string, args: ReadOptions, answered: (record: any) => void): void {
  const key = packageName.replace(/\./g, '_');
  // The address may name anything, also what can't be a key of the database.
  if (/^[\w-]+$/.test(key)) readOnce(`whitelabel/${key}`, args, answered);
  else answered(null);
}

export const isStored = (): boolean => forage.exists(KEY);

export function forget(callback?: () => void): void {
  storage.delete(KEY);
  forage.delete(KEY, callback);
}

/** Reads a realtime value that the start waits for. */
export function readOnce(path: string, { no_loader }: ReadOptions, answered: (value: any) => void): void {
  if (no_loader) readValue(path, 'once', answered);
  else awaitValue(path, 'once', answered);
}

/** The copy of record, settings and start views on the device, from which the app starts without waiting. */
export const local = {
  get(callback?: () => void): void {
    const older = storage.get(KEY);
    if (older) {
      storage.delete(KEY);
      forage.set(KEY, older, () => local.get(callback));
      return;
    }
    forage.get(KEY, (text) => {
      whitelabel = parseJson(text);
      for (const app of Object.values<any>(whitelabel.data?.hotel_data ?? {})) unobserved(app?.public);
      callback?.();
    });
  },

  /** A view of another app that is only visited leaves the copy alone. */
  save(): void {
    if (isPublicViewActive() || (!isDeviceApp && getUrlParameter('pub'))) return;
    if (whitelabel.connect) whitelabel.connect.public = false;
    storage.delete(KEY); // or the next start would take the copy of an older version for the newer one
    forage.set(KEY, JSON.stringify(whitelabel));
  },
};
