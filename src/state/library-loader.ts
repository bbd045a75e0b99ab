import { attachStyle, fetchChecked, fetchJson, runScript } from '../pure/checked-file';
import { isRecord } from '../pure/deep-merge';
import { nameByDigest, type Read, readCopy, readNearest, removeCopy } from '../pure/device-copies';
import { takeEarly } from '../pure/early';
import { own } from '../pure/own';
import { plainStore } from '../pure/plain-store';
import { chooseServers, serversElsewhere, useServers } from '../pure/server-bases';
import { CODE_UPDATE, CODE_VERSION, versioned } from '../pure/versioned';
import type { FileEntry } from '../types/file-entry';
import { type DigestList, digestFile, expectedDigest, forgetDigests, keptList } from './digests';

const STYLE = 'style/custom2/custom.min.css';
const STYLE_ID = 'library-style';
const SCRIPTS = ['vars', 'options', 'translations', 'modals', 'relhaven', 'basic', 'login', 'content'];

/** Asks the main servers for code version and plug-ins of an app. */
export function loadExternalScripts(appKey = ''): JQuery.Promise<unknown> {
  const url = `${options.uri.getPlatform()}api/whitelabel/get/${encodeURIComponent(appKey)}`;
  const ask = (): JQuery.Promise<any> => $.ajax({ url, dataType: 'json', cache: true, timeout: 10000 });
  const early = takeEarly(url);
  if (!early) return ask().done(closeGaps);
  const reply = $.Deferred();
  early.then(reply.resolve, () => void ask().done(reply.resolve).fail(reply.reject));
  return reply.promise().done(closeGaps);
}

/** Some servers write a list with gaps as a record, for example when a plug-in was taken out. */
function closeGaps(reply: any): void {
  const lists = reply?.plugins;
  for (const name of ['js', 'css', 'installed']) if (isRecord(lists?.[name])) lists[name] = Object.values(lists[name]);
}

export function scriptExists(file: string): boolean {
  return [...document.head.querySelectorAll('link')].some((link) => link.getAttribute('href') === file);
}

/**
 * Loads the given files, or the library when there are none, and calls back once, when all have arrived. A library that
 * lacks a file is given up at once; of plug-ins the others are awaited, since without some of them nobody can order.
 * The library's scripts run in the order of their arrival, those of plug-ins in the order of their list.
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
  // Staff's buttons stand in the order in which plug-ins bring them, and must not change places when one is slow.
  let last = Promise.resolve(true);
  const arrivals = files.map((file) => {
    const before = last;
    last = loadAll([file], async () => {
      await before;
      return true;
    });
    return last;
  });
  const arrived = await Promise.all(arrivals);
  ended(files.filter((_file, place) => !arrived[place]));
}

async function loadLibrary(weAreOffline: boolean): Promise<boolean> {
  const lastVersion = vrel.cookie.get(CODE_VERSION);
  if (weAreOffline && lastVersion) options.version = lastVersion;
  const { version } = options;
  const servers = new URL(options.uri.wp).host;
  const last = serversElsewhere();
  const isElsewhere = !!last && (await turnToCopies(version, last, servers));
  let isOver = false;
  const isComplete = await loadAll(libraryFiles(), () => !isOver);
  isOver = true; // a file that comes later must not replace what runs by then
  // The library's own options have just put the build's servers back, and its version. The copies lie under ours.
  options.version = version;
  chooseServers(isElsewhere ? last : servers);
  if (isComplete) await settle(version, lastVersion);
  else if (!weAreOffline) await forgetDigests(version);
  if (isElsewhere) useServers(servers);
  return isComplete;
}

/**
 * Copies are named by the address that they came from: after a move to another domain, by one there. They serve only as a
 * whole, since nothing may be fetched from there before the servers have named it again.
 */
async function turnToCopies(version: string, last: string, servers: string): Promise<boolean> {
  useServers(last);
  const areWhole = await isOnBoard(version);
  if (!areWhole) useServers(servers);
  return areWhole;
}

/**
 * The last library stays on the device until the next start could do without it: the disk may have been full. An update
 * that was brought for a later start is out of date by now, or runs.
 */
async function settle(version: string, lastVersion: string): Promise<void> {
  const isNoted = version === lastVersion || ((await isOnBoard(version)) && plainStore.set(CODE_VERSION, version));
  if (!isNoted) return;
  const older = new Set([lastVersion, vrel.cookie.get(CODE_UPDATE)]);
  vrel.cookie.remove(CODE_UPDATE);
  for (const last of older) if (last && last !== version) removeCopies(last, version).catch(console.warn);
}

/** Brings a newer library onto the device, for the next start. The running one keeps its files. */
export async function keepUpdate(version: string): Promise<boolean> {
  if (await isOnBoard(version, true)) return plainStore.set(CODE_UPDATE, version);
  await forgetDigests(version);
  return false;
}

/** With `isWanted` the device gets what it lacks. */
async function isOnBoard(version: string, isWanted = false): Promise<boolean> {
  const read = <T>(file: string, check: (copy: string) => Promise<T>): Promise<T> => {
    const address = versioned(file, version);
    return readCopy(address, check, isWanted ? address : undefined);
  };
  try {
    await read(digestFile(), fetchJson);
    const copies = libraryFiles().map(async ({ file }) => {
      const digest = await expectedDigest(file, version);
      return read(file, (copy) => fetchChecked(copy, digest));
    });
    await Promise.all(copies);
    return true;
  } catch {
    return false;
  }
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

/** Asked when a file has come, which then waits for the answer. */
type MayRun = () => boolean | Promise<boolean>;

/** Whether all files have arrived. Ends at the first that is given up; the others still run when they come and may. */
async function loadAll(files: FileEntry[], mayRun: MayRun = () => true): Promise<boolean> {
  const { version } = options;
  try {
    await Promise.all(files.map((entry) => load(entry, version, mayRun)));
    return true;
  } catch (error) {
    console.warn('A file could not be loaded.', error);
    return false;
  }
}

async function load({ type, file }: FileEntry, version: string, mayRun: MayRun): Promise<void> {
  // Asked before anything runs: the library's own options may name another delivery host.
  const isOfLibrary = libraryFiles().some((entry) => entry.file === file);
  const digest = await expectedDigest(file, version);
  if (!digest) throw new Error(`No digest is published for ${file}.`);
  const address = versioned(file, version, digest);
  const byVersion = versioned(file, version);
  const name = isOfLibrary ? byVersion : nameByDigest(file, digest);
  const run: Read<void> = async (copy, isRepeat) => {
    const text = await fetchChecked(copy, digest, undefined, isRepeat);
    if (!(await mayRun())) return;
    if (type === 'js') runScript(text, copy);
    else {
      const link = attachStyle(copy, copy === address ? digest : undefined);
      if (!file.endsWith(STYLE)) return;
      // Copies are named by their version: that of an update that failed would stay.
      document.getElementById(STYLE_ID)?.remove();
      link.id = STYLE_ID;
    }
  };
  await readNearest(name, address, run, byVersion);
}

/** Scripts on demand that are the same in the next version stay. */
async function removeCopies(version: string, next: string): Promise<void> {
  const list = versioned(digestFile(), version);
  const library = libraryFiles(); // named now: other servers may be in use once the lists are read
  const [older, newer]: DigestList[] = await Promise.all([readCopy(list, fetchJson), keptList(next)]);
  const changed = Object.entries(older.files).filter(([path, digest]) => own(newer.files, path) !== digest);
  for (const [path, digest] of changed) removeCopy(nameByDigest(path, digest));
  for (const { file } of library) removeCopy(versioned(file, version));
  removeCopy(list);
}
