import { parseJson } from '../../../pure/json';
import { getUrlParameter } from '../../../pure/url-parameter';
import { awaitValue } from '../patience';
import type { StartOptions } from './start-options';

const KEY = 'whitelabel';

/** Loads the record of an app, from the device if it is there, and starts the app. */
export function getApp(packageName: string, args: StartOptions): void {
  if (vrel.forage.exists(KEY) && args.try_live_version !== true) {
    args.try_live_version = true;
    local.get(() => {
      if (whitelabel.connect?.packageName === packageName) vrel.app.initApp(args);
      else forget(() => getApp(packageName, args)); // the copy belongs to another app
    });
    return;
  }

  vrel.log(`packageName: ${packageName}`);
  readRecord(packageName, args, (record) => {
    if (!record) {
      notFound(args);
      return;
    }
    whitelabel.connect = { ...record, packageName };
    whitelabel.data = {};
    vrel.app.initApp(args);
  });
}

export function readRecord(packageName: string, args: StartOptions, answered: (record: any) => void): void {
  const key = packageName.replace(/\./g, '_');
  // The address may name anything, also what can't be a key of the database.
  if (/^[\w-]+$/.test(key)) readOnce(`whitelabel/${key}`, args, answered);
  else answered(null);
}

function notFound(args: StartOptions): void {
  vrel.app.not_whitelabel = true;
  vrel.log('APP NOT FOUND!', args);
  if (!args.errorCallback) return;
  args.errorCallback();
  vrel.appflow.ready('whitelabel');
  vrel.whitelabel.initiated = true;
}

export function forget(callback?: () => void): void {
  vrel.cookie.delete(KEY);
  vrel.forage.delete(KEY, callback);
}

/** Reads a realtime value that the start waits for. */
export function readOnce(path: string, { no_loader }: StartOptions, answered: (value: any) => void): void {
  if (no_loader) new vrel.firebase.database().expose().get(path, 'once', 'value', (_key, value) => answered(value));
  else awaitValue(path, 'once', answered);
}

/** The copy of record, settings and start views on the device, from which the app starts without waiting. */
export const local = {
  get(callback?: () => void): void {
    const older = vrel.storage.get(KEY);
    if (older) {
      vrel.storage.delete(KEY);
      vrel.forage.set(KEY, older, () => local.get(callback));
      return;
    }
    vrel.forage.get(KEY, (text) => {
      whitelabel = parseJson(text);
      callback?.();
    });
  },

  /** A view of another app that is only visited leaves the copy alone. */
  save(): void {
    if (vrel.app.isPublicViewActive() || (!isDeviceApp && getUrlParameter('pub'))) return;
    if (whitelabel.connect) whitelabel.connect.public = false;
    vrel.forage.set(KEY, JSON.stringify(whitelabel));
  },
};
