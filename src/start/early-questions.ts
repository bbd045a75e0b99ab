import { askEarly } from '../pure/early';
import { plainStore } from '../pure/plain-store';
import { PACKAGE_PREFIX, pageAddresses } from '../pure/settings';
import { versioned } from '../pure/versioned';
import type { WhiteLabelReply } from '../types/white-label';

/**
 * Asks what the first screen needs of the servers, while the library is on its way. These are guesses: an answer that
 * nobody takes has cost a request, and one that fails is asked for again by the app.
 */
export function askForFirstScreen(): void {
  const parameters = new URLSearchParams(location.search);
  if (parameters.has('config') || plainStore.get('localUser.bundle')) return; // another app than the domain's
  const [appKey] = $WEB_APP.fqdn.split('.');
  const [, uid, view] = /^([\w-]+):::([\w-]+)$/.exec(parameters.get('pub') ?? '') ?? [];
  const linked = view ? `hotel_data/${uid}/public_views/${view}` : undefined;

  askMainServers(appKey).catch(ignore);
  const linkedView = linked && read(linked).catch(ignore);
  if (!plainStore.get('whitelabel-forage')) readApp(appKey, linked, linkedView).catch(ignore);
}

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

/** Record, settings and start view, of which the device has no copy. */
async function readApp(appKey: string, linked: string | undefined, linkedView: unknown): Promise<void> {
  const record = await read(`whitelabel/${(PACKAGE_PREFIX + appKey).replace(/\./g, '_')}`);
  const root = `hotel_data/${record.uid}`;
  read(`${root}/settings`);
  // The start view must not be there before the one that the link asks for: it would show for a moment.
  const active = await read(`${root}/public_views/active`, linkedView);
  const start = `${root}/public_views/${active.data}`;
  if (active.data && start !== linked) read(start);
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
