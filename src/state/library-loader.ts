import { attachStyle, fetchChecked, fetchJson, runScript } from '../pure/checked-file';
import { takeEarly } from '../pure/early';
import { own } from '../pure/own';
import { chooseServers } from '../pure/server-bases';
import { CODE_VERSION } from '../pure/settings';
import { versioned } from '../pure/versioned';
import type { FileEntry } from '../types/file-entry';

const TRIES = 3;
const STYLE = 'style/custom2/custom.min.css';
const STYLE_ID = 'library-style';
const SCRIPTS = ['vars', 'options', 'translations', 'modals', 'relhaven', 'basic', 'login', 'content'];

/** Asks the main servers for code version and plug-ins of an app. */
export function loadExternalScripts(appKey = ''): JQuery.Promise<unknown> {
  const url = `${options.uri.getPlatform()}api/whitelabel/get/${encodeURIComponent(appKey)}`;
  const ask = (): JQuery.Promise<any> => $.ajax({ url, dataType: 'json', cache: true, timeout: 10000 });
  const early = takeEarly(url);
  if (!early) return ask();
  const reply = $.Deferred();
  early.then(reply.resolve, () => void ask().done(reply.resolve).fail(reply.reject));
  return reply.promise();
}

export function scriptExists(file: string): boolean {
  return [...document.head.querySelectorAll('link')].some((link) => link.getAttribute('href') === file);
}

/**
 * Loads the given files, or the library when there are none, and calls back once, when all have arrived. A library that
 * lacks a file is given up at once; of plug-ins the others are awaited, since without some of them nobody can order.
 * Scripts run in the order of their arrival.
 */
export function requireExternalScripts(
  callback: (isComplete: boolean, missing?: FileEntry[]) => void,
  files?: FileEntry[] | '' | null,
  weAreOffline = false,
): void {
  const finish = (isComplete: boolean, missing?: FileEntry[]): void => {
    globalThis.loader?.stop(); // missing when the library's helpers were given up
    vrel.cookie.remove('localUser.redownload');
    callback(isComplete, missing);
  };
  if (files && files.length > 0) loadEach(files, (missing) => finish(!missing.length, missing));
  else if (needsLibrary()) loadLibrary(weAreOffline).then(finish);
  else callback(true);
}

/** Leaves the page loader alone, for files that come while the app is in use. */
export async function loadEach(files: FileEntry[], ended: (missing: FileEntry[]) => void): Promise<void> {
  const arrived = await Promise.all(files.map((file) => loadAll([file])));
  ended(files.filter((_file, place) => !arrived[place]));
}

async function loadLibrary(weAreOffline: boolean): Promise<boolean> {
  const lastVersion = vrel.cookie.get(CODE_VERSION);
  if (weAreOffline && lastVersion) options.version = lastVersion;
  const { version } = options;
  let isOver = false;
  const isComplete = await loadAll(libraryFiles(), () => !isOver);
  isOver = true; // a file that comes later must not replace what runs by then
  // The library's own options have just put the build's servers back.
  chooseServers();
  // An update that was interrupted must leave the last complete library on the device.
  if (isComplete) {
    vrel.cookie.set(CODE_VERSION, options.version);
    if (lastVersion && lastVersion !== options.version) removeCopies(lastVersion);
  } else if (!weAreOffline) await forgetDigests(version);
  return isComplete;
}

/** The web-app page has loaded the library itself; the start page of the installed app has not. */
function needsLibrary(): boolean {
  return globalThis.isDeviceApp || (location.protocol === 'file:' && location.pathname.endsWith('/index.html'));
}

function libraryFiles(): FileEntry[] {
  const base = options.uri.eu1();
  return [
    { type: 'css', file: base + STYLE },
    ...SCRIPTS.map((name): FileEntry => ({ type: 'js', file: `${base}script/custom2/${name}.js` })),
  ];
}

/** Whether all files have arrived. Ends at the first that is given up; the others still run when they come, if wanted. */
async function loadAll(files: FileEntry[], isWanted = () => true): Promise<boolean> {
  const { version } = options;
  try {
    await Promise.all(files.map((entry) => load(entry, version, isWanted)));
    return true;
  } catch (error) {
    console.warn('A file could not be loaded.', error);
    return false;
  }
}

async function load({ type, file }: FileEntry, version: string, isWanted: () => boolean): Promise<void> {
  const digest = await expectedDigest(file, version);
  // Copies on a device are named after their address, which must be known without the digest.
  const address = versioned(file, version, hasFileStore() ? undefined : digest);
  await nearest(address, async (copy) => {
    const text = await fetchChecked(copy, digest);
    if (!isWanted()) return;
    if (type === 'js') runScript(text, copy);
    else {
      const isOnDevice = copy !== address;
      const link = attachStyle(copy, isOnDevice ? undefined : digest);
      if (!file.endsWith(STYLE)) return;
      // Copies are named by their version: that of an update that failed would stay.
      document.getElementById(STYLE_ID)?.remove();
      link.id = STYLE_ID;
    }
  });
}

/** Reads the copy on the device, else a fresh one, else from the network itself: a copy may be missing or damaged. */
async function nearest<T>(address: string, read: (copy: string) => Promise<T>): Promise<T> {
  for (const place of hasFileStore() ? [storedCopy, downloadedCopy] : []) {
    try {
      return await read(await place(address));
    } catch {
      // the next place has a better one
    }
  }
  return persist(() => read(address));
}

async function persist<T>(attempt: () => Promise<T>, tries = TRIES): Promise<T> {
  try {
    return await attempt();
  } catch (error) {
    if (tries === 1) throw error;
    await new Promise((done) => setTimeout(done, 500));
    return persist(attempt, tries - 1);
  }
}

const hasFileStore = (): boolean => globalThis.isDeviceApp && !!vrel.filetransfer;

const storedCopy = (address: string): Promise<string> =>
  new Promise((found, missing) => vrel.filetransfer.actions.fileExists(address, 'persistent', found, missing));

const downloadedCopy = (address: string): Promise<string> =>
  new Promise((done, failed) => vrel.filetransfer.actions.download(address, address, 'persistent', done, failed));

function removeCopies(version: string): void {
  if (!hasFileStore()) return;
  for (const file of [...libraryFiles().map((entry) => entry.file), digestFile()])
    vrel.filetransfer.actions.remove(versioned(file, version), 'persistent');
}

/** Plug-ins are digested in the white-label reply, everything else in a list that is delivered with each version. */
export async function expectedDigest(file: string, version: string): Promise<string | undefined> {
  const { wp } = options.uri;
  const ofPlugin = file.startsWith(wp) && own(app.plugins.integrity, file.slice(wp.length));
  if (ofPlugin) return ofPlugin;
  // Importers put a base and a file together, each with its own slash.
  const path = new URL(file, location.href).pathname.replace(/\/+/g, '/').slice(1);
  const isOfLibrary = path.startsWith('app/');
  const list = isOfLibrary ? keptList(version) : currentList(version).catch(() => keptList(version));
  return own((await list).files, path);
}

interface DigestList {
  version: string;
  files: Record<string, string>;
}
const digestFile = (): string => `${options.uri.eu1()}integrity.json`;
const digestLists: Record<string, Promise<DigestList>> = {};

/** The same version may have been built anew while its files came in: then the list that is kept fits none of the rest. */
function forgetDigests(version: string): Promise<void> {
  delete digestLists[version];
  return new Promise((done) => {
    if (hasFileStore()) vrel.filetransfer.actions.remove(versioned(digestFile(), version), 'persistent', done);
    else done();
  });
}

/** Fits the library that a device has. */
const keptList = (version: string): Promise<DigestList> =>
  share(version, () => nearest(versioned(digestFile(), version), fetchJson));

/** The scripts of the servers change without a new version, also while a station's page is open for days. */
function currentList(version: string): Promise<DigestList> {
  const name = `${version} now`;
  return share(name, () => fetchJson(versioned(digestFile(), version)).finally(() => delete digestLists[name]));
}

function share(name: string, load: () => Promise<DigestList>): Promise<DigestList> {
  digestLists[name] ??= load();
  digestLists[name].catch(() => delete digestLists[name]);
  return digestLists[name];
}
