import { forget, isStored, local, readRecord } from '../../apps/record';
import { appflow } from '../../core/appflow';
import { initApp } from './init-app';
import type { StartOptions } from './start-options';

/** Loads the record of an app, from the device if it is there, and starts the app. */
export function getApp(packageName: string, args: StartOptions): void {
  if (isStored() && args.try_live_version !== true) {
    args.try_live_version = true;
    local.get(() => {
      if (whitelabel.connect?.packageName === packageName) initApp(args);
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
    initApp(args);
  });
}

function notFound(args: StartOptions): void {
  vrel.app.not_whitelabel = true;
  vrel.log('APP NOT FOUND!', args);
  if (!args.errorCallback) return;
  args.errorCallback();
  appflow.ready('whitelabel');
  vrel.whitelabel.initiated = true;
}
