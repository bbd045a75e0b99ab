import { addDeferredScript } from '../pure/deferred-script';
import { PACKAGE_PREFIX, pageAddresses } from '../pure/deployment';
import { askEarly } from '../pure/early';
import { plainStore } from '../pure/plain-store';
import { sameId } from '../pure/same-id';
import { versioned } from '../pure/versioned';
import type { WhiteLabelReply } from '../types/white-label';
import { wearLastLook, wearSettings } from './first-look';
import { fetchDeviceLanguage } from './likely-languages';

const GROUP = 2;

/**
 * Asks what the first screen needs of the servers, while the library is on its way. These are guesses: an answer that
 * nobody takes has cost a request, and one that fails is asked for again by the app.
 */
export function askForFirstScreen(): void {
  const parameters = new URLSearchParams(location.search);
  if (parameters.has('config') || plainStore.get('localUser.bundle')) return; // another app than the domain's
  const [appKey] = $WEB_APP.fqdn.split('.');
  askMainServers(appKey).catch(ignore);

  const [, uid, view] = /^([\w-]+):::([\w-]+)$/.exec(parameters.get('pub') ?? '') ?? [];
  queueMicrotask(() => wearLastLook(uid)); // when all questions are on their way
  const linkedView = view && read(`hotel_data/${uid}/public_views/${view}`).catch(ignore);
  if (plainStore.get('whitelabel-forage')) return; // the device has the rest
  const record = read(`whitelabel/${(PACKAGE_PREFIX + appKey).replace(/\./g, '_')}`);
  // The code on a table names its app, mostly this one: no need to wait for the record.
  if (uid) readApp(uid, view, linkedView).catch(ignore);
  record.then((app) => (app.uid === uid ? undefined : readApp(app.uid, undefined, linkedView))).catch(ignore);
  if (uid)
    record.then((app) => sameId(app.type, GROUP) && app.uid !== uid && prepareMember(app.uid, uid)).catch(ignore);
}

const isStationLink = (): boolean => /[?&](station|preview)\b/.test(location.search);

const ignore = (): void => {};

async function askMainServers(appKey: string): Promise<void> {
  const { scheme, registerDomain } = pageAddresses();
  const address = `${scheme}//${registerDomain}/api/whitelabel/get/${appKey}`;
  const { plugins, data } = await askEarly<WhiteLabelReply>(address, (signal) => json(address, signal));
  for (const path of [...(plugins?.js ?? []), ...(plugins?.css ?? [])]) {
    const file = `${scheme}//${data?.qk_register_domain || registerDomain}/${path}`;
    const address = versioned(file, __VERSION__, plugins?.integrity?.[path]);
    askEarly(address, async (signal) => (await get(address, signal)).arrayBuffer());
  }
}

/** Settings and start view. That must not be there before the view that the link names: it would show for a moment. */
async function readApp(uid: string, linkedId: string | undefined, linkedView: unknown): Promise<void> {
  const settings = read(`hotel_data/${uid}/settings`);
  // A link to a group's member shows that one's colours, and a station has its own.
  const isShown = (linkedId || !linkedView) && !isStationLink();
  if (isShown) {
    settings.then(fetchDeviceLanguage).catch(ignore);
    settings.then(wearSettings).catch(ignore);
  }
  const { data: id } = await read(`hotel_data/${uid}/public_views/active`, linkedView);
  if (id && String(id) !== linkedId) read(`hotel_data/${uid}/public_views/${id}`);
}

/** A group shows another app's view when it lists that app, and has made its texts safe. */
function prepareMember(group: string, uid: string): void {
  read(`group_data/${group}/pages/page-0/${uid}`);
  addDeferredScript(pageAddresses().delivery, 'sanitizer');
}

/** A realtime value, over the hosted service's plain interface. */
function read(path: string, notBefore?: unknown): Promise<any> {
  const { local, databaseURL } = pageAddresses().hostedService;
  const database = local ? `http://${local.host}:${local.port}` : databaseURL.replace(/^ws/, 'http');
  return askEarly(
    path,
    async (signal) => (await Promise.all([json(`${database}/${path}.json`, signal), notBefore]))[0],
  );
}

const json = async (address: string, signal: AbortSignal): Promise<any> => (await get(address, signal)).json();

async function get(address: string, signal: AbortSignal): Promise<Response> {
  const reply = await fetch(address, { signal });
  if (!reply.ok) throw new Error(`${address}: ${reply.status}`);
  return reply;
}
