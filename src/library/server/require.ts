import { fetchChecked, runScript } from '../../pure/checked-file';
import { HOSTS } from '../../pure/deployment';
import { leaveOtherBuild } from '../core/other-build';
import { popup } from '../ui/popup';
import { whenNothingIsOpen } from './when-nothing-is-open';

const TRIES = 3;
const LIMIT = 8000;
const PAUSE = 1000;

interface Caller {
  callback: () => void;
  failed?: () => void;
}

/** Who waits for a custom file that another call is loading. */
const waiting: Record<string, Caller[]> = {};

export const scriptLoader = {
  /** How many tries the running load needs, for plug-ins that look at it. */
  require_error_counter: 1,
  /** The custom files that are being loaded. */
  requiring: {} as Record<string, true>,

  /**
   * Loads a script the first time that a feature needs it, and calls back once it is there. `file` names what the script
   * puts on the page (or on `vrel`); a script outside the app's own folder is found by `customFile`, its path below
   * `script/`. With `cloud` it comes from the delivery host. A caller that gives `failed` tells the user by itself.
   */
  require(file: string, callback: () => void, customFile?: string, cloud?: boolean, failed?: () => void): void {
    if (isThere(file, !!customFile)) {
      callback();
      return;
    }
    loader.start();
    const caller = { callback, failed };
    if (customFile && vrel.requiring[customFile]) {
      waiting[customFile].push(caller);
      return;
    }
    if (customFile) {
      vrel.requiring[customFile] = true;
      waiting[customFile] = [caller];
    }
    load(file, customFile, cloud).then((isLoaded) => {
      loader.stop();
      vrel.require_error_counter = 1;
      const callers = customFile ? waiting[customFile] : [caller];
      if (customFile) {
        delete vrel.requiring[customFile];
        delete waiting[customFile];
      }
      for (const { callback, failed } of callers) vrel.try(() => (isLoaded ? callback() : failed?.()), console.error);
      if (!isLoaded && callers.some(({ failed }) => !failed))
        popup.classic(label('sorry'), label('something_went_wrong'), true);
    });
  },
};

async function load(file: string, customFile?: string, cloud?: boolean): Promise<boolean> {
  const folder = location.host === HOSTS.developerWeb && !cloud ? 'custom' : 'custom2';
  const path = `script/${customFile || `${folder}/${file}.js`}`;
  const isLoaded = (): boolean => isThere(file, !!customFile);
  const isComplete = globalThis.isDeviceApp
    ? await loadOnDevice(path, isLoaded, cloud)
    : await loadFrom(cloud ? options.uri.eu1() : globalThis.$basedir, path, TRIES, isLoaded);
  if (!isComplete)
    digestOf(path)
      .then((digest) => leaveOtherBuild(path, digest, whenNothingIsOpen))
      .catch(console.warn);
  return isComplete;
}

/** An installed app was packed with some files. They serve until its library is updated, then it keeps newer ones. */
async function loadOnDevice(path: string, isLoaded: () => boolean, cloud?: boolean): Promise<boolean> {
  if (!cloud && (await loadFrom(globalThis.$basedir, path, 1, isLoaded))) return true;
  return new Promise((ended) => {
    // The start page of an older app says only that it is done.
    const done = (isComplete = isLoaded()): void => ended(isComplete);
    app.action.requireExternalScripts(done, [{ type: 'js', file: options.uri.eu1() + path }]);
  });
}

const digestOf = (path: string): Promise<string | undefined> =>
  expectedDigest(options.uri.eu1() + path, options.version);

async function loadFrom(base: string, path: string, tries: number, isThere: () => boolean): Promise<boolean> {
  for (let attempt = 1; attempt <= tries; attempt++) {
    if (attempt > 1) {
      await new Promise((done) => setTimeout(done, PAUSE));
      if (isThere()) return true;
      loader.start();
    }
    vrel.require_error_counter = attempt;
    try {
      const address = `${base}${path}?${options.version}`;
      runScript(await fetchChecked(address, await digestOf(path), LIMIT), address);
      return true;
    } catch (error) {
      console.warn(`${path} could not be loaded.`, error);
    }
  }
  return false;
}

function isThere(file: string, isCustom: boolean): boolean {
  const value = named(file);
  return !!value && (isCustom || typeof value === 'function' || typeof value === 'object');
}

function named(file: string): unknown {
  const page = globalThis as Record<string, any>;
  const member = file.split('.')[1];
  if (file.includes('vrel')) return page.vrel[member];
  return file.includes('firebase.') ? page.firebase?.[member] : page[file];
}
