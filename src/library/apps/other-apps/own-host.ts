import { isAppOfOtherHost } from '../../../pure/package-id';
import { isHost } from '../../../pure/server-bases';
import { getUrlParameter } from '../../../pure/url-parameter';
import { appId } from '../../core/running-app';
import type { Trip } from '../../core/trip';
import { appNotFound } from '../not-found';
import { readOnce, readRecord } from '../record';

/** What asks a page for another app. */
const LEADING = ['config', 'pub', 'g-a-c-h', 'h', 'las', 'darida'];

/**
 * Browsers keep apps apart by their hosts: one that the address names in place of this host's own never starts here, not
 * even its plug-ins. True when the page leaves for it, or says that there is none.
 */
export function leavesForNamedApp(): boolean {
  if (!isAppOfOtherHost()) return false;
  readRecord(appId(), {}, (record) => {
    if (!record) appNotFound();
    else askForHost(record.uid, (host) => (host ? leaveFor(host, { config: null }) : appNotFound()));
  });
  return true;
}

/** Opens a view at the host of its app. `stay` runs when it has none, or none but this one. */
export function leaveForView(uid: string, key: string, stay: () => void, trip?: Trip): void {
  askForHost(uid, (host) => {
    if (trip?.isOff) return;
    if (host && host !== location.host) leaveFor(host, { config: null, 'g-a-c-h': null, pub: key });
    else stay();
  });
}

function askForHost(uid: string, answered: (host?: string) => void): void {
  readOnce(`hotel_data/${uid}/settings/fqdn`, {}, (host) => answered(isHost(host) ? host : undefined));
}

/** Opens this page's address at another host, with some parameters changed or, by null, left out. */
export function leaveFor(host: string, parameters: Record<string, string | null>): void {
  const address = new URL(`${protocol}//${host}/${location.search}`);
  for (const [name, value] of Object.entries(parameters))
    if (value) address.searchParams.set(name, value);
    else address.searchParams.delete(name);
  loader.start();
  // Going back to an address that leads on by itself would get the guest nowhere.
  if (LEADING.some((name) => getUrlParameter(name))) location.replace(address);
  else location.assign(address);
}
