import { fetchChecked } from '../pure/checked-file';
import { keepsCopies, nameByDigest, readCopy, removeCopy } from '../pure/device-copies';
import { parseJson } from '../pure/json';
import { own } from '../pure/own';
import { versioned } from '../pure/versioned';
import type { PluginLists, WhiteLabelReply } from '../types/white-label';
import { applyRegisterDomain, areNew } from './white-label';

/** The names of the copies in use. */
const COPIES = 'localUser.plugin_copies';
/** How many starts new plug-ins have waited. A file that the servers name but lack must not hold back all others. */
const WAITS = 'localUser.plugin_waits';
const MOST_WAITS = 3;

/**
 * Half an update would take plug-ins away that a device has, and without a line for good. New ones come into use
 * together, once all are there; until then the reply is left without them, and the last list serves.
 */
export async function awaitPlugins(reply: WhiteLabelReply): Promise<void> {
  const { plugins } = reply;
  if (!keepsCopies() || !plugins) return;
  applyRegisterDomain(reply.data?.qk_register_domain); // the plug-ins lie there
  const waits = Number(vrel.cookie.get(WAITS));
  if (!areNew(plugins)) removeOlder(plugins);
  else {
    const missing = await countMissing(plugins, true);
    if (!missing || waits >= MOST_WAITS || (await countMissing(app.plugins)) > missing) return;
    vrel.cookie.set(WAITS, waits + 1);
    delete reply.plugins;
  }
}

/** With `areWanted` the device gets what it lacks. */
async function countMissing(plugins: PluginLists, areWanted = false): Promise<number> {
  const copies = filesOf(plugins).map(({ file, digest }) => {
    const address = areWanted ? versioned(file, options.version, digest) : undefined;
    return readCopy(nameByDigest(file, digest), (copy) => fetchChecked(copy, digest), address);
  });
  return (await Promise.allSettled(copies)).filter(({ status }) => status === 'rejected').length;
}

function removeOlder(plugins: PluginLists): void {
  const names = filesOf(plugins).map(({ file, digest }) => nameByDigest(file, digest));
  const older = Object.values<string>(parseJson(vrel.cookie.get(COPIES))).filter((name) => !names.includes(name));
  older.forEach(removeCopy);
  vrel.cookie.set(COPIES, JSON.stringify(names));
  vrel.cookie.remove(WAITS);
}

/** A list may be missing, or something else. */
const filesOf = ({ js, css, integrity }: PluginLists): { file: string; digest: string }[] =>
  [js, css]
    .flatMap((paths) => (Array.isArray(paths) ? paths : []))
    .map((path) => ({ file: options.uri.wp + path, digest: own(integrity, path) ?? '' }));
