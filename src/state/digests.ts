import { fetchJson } from '../pure/checked-file';
import { keepsCopies, readNearest, removeCopy } from '../pure/device-copies';
import { own } from '../pure/own';
import { serversElsewhere } from '../pure/server-bases';
import { versioned } from '../pure/versioned';

export interface DigestList {
  version: string;
  files: Record<string, string>;
}

export const digestFile = (main?: string): string => `${options.uri.eu1(main)}integrity.json`;

const digestLists: Record<string, Promise<DigestList>> = {};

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

/** The same version may have been built anew while its files came in: then the list that is kept fits none of the rest. */
export function forgetDigests(version: string): Promise<void> {
  delete digestLists[version];
  return keepsCopies() ? removeCopy(versioned(digestFile(), version)) : Promise.resolve();
}

/** Fits the library that a device has, which may have come from another domain. */
export function keptList(version: string): Promise<DigestList> {
  return share(version, () => {
    const address = versioned(digestFile(), version);
    const last = serversElsewhere();
    return readNearest(address, address, fetchJson, last && versioned(digestFile(`${protocol}//${last}/`), version));
  });
}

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
