import { appRecord } from '../library/core/app-record';
import { appflow } from '../library/core/appflow';
import { root } from '../library/core/root';
import { storage } from '../library/core/storage';
import { values } from '../library/core/values';
import { filetransfer } from '../library/device/filetransfer';
import { pluginLoader } from '../library/server/plugin-loader';
import { isWhiteLabel, packageId } from '../pure/package-id';

const { isset, isArray, isObject, notNull, hashCode, json } = values;

/** The small `vrel` of the installed app, until the library arrives and takes its name. */
export const boot = {
  ENV: root.ENV,
  debug: root.debug,
  cookie: { set: storage.set, get: storage.get, remove: storage.delete, delete: storage.delete },
  storage: { set: storage.set, get: storage.get, delete: storage.delete },
  helpers: { isset, isArray, isObject, notNull, hashCode, json, array: { contains: values.array.contains } },
  cache: { app: appRecord },
  appflow,
  app: {
    isApp(returnStatus?: boolean, _returnParam?: boolean): string | false {
      return returnStatus ? isWhiteLabel() && 'whitelabel' : packageId();
    },
  },
  log_collect: [] as unknown[],
  log(message: unknown, detail?: unknown): void {
    root.log(message, detail);
    boot.log_collect.push(message);
  },
  try: root.try,
  filetransfer,
  plugins: { init: pluginLoader.init },
};
