import { isFirstInSession, plainStore } from '../pure/plain-store';
import { isBeta, isDeveloperPage, isHost, keepRegisterDomain, useServers } from '../pure/server-bases';
import type { PluginLists, WhiteLabelReply } from '../types/white-label';

/** Each member may be missing. One of another kind means that something else has answered, or a server that is broken. */
export function isWellFormed(reply: any): reply is WhiteLabelReply {
  if (!isObject(reply)) return false;
  const { app_version, qk_startLang, plugins, data } = reply;
  if (!isObject(data ?? {}) || !isObject(plugins ?? {})) return false;
  return [app_version, qk_startLang, data?.$links?.station].every((text) => typeof (text || '') === 'string');
}

const isObject = (value: unknown): boolean => typeof value === 'object' && value !== null;

const PLUGINS_OWNER = 'localUser.plugins_of';

/** The stored list serves when a reply fails or names none, but not an app that was switched to. Older versions noted no owner. */
export function dropPluginsOfOtherApp(appKey: string): void {
  if ((vrel.cookie.get(PLUGINS_OWNER) || appKey) === appKey) return;
  vrel.cache.app.get();
  app.plugins = {};
  vrel.try(() => vrel.cache.app.save());
}

/** Applies what the main servers say of the app. Returns false when the page reloads for a new list of plug-ins. */
export function applyReply(reply: WhiteLabelReply, appKey: string, isLate = false): boolean {
  applyPushId(reply.data?.qk_onesignal_app_id, appKey);
  if (reply.plugins && Object.keys(reply.plugins).length && !applyPlugins(reply.plugins, appKey, isLate)) return false;
  if (!isDeveloperPage()) {
    applyRegisterDomain(reply.data?.qk_register_domain);
    applyStationLink(reply.data?.$links?.station);
  }
  return true;
}

function applyPushId(id: string | undefined, appKey: string): void {
  const key = `localUser.onesignal_key_${appKey}`;
  const { oneSignal } = qk_options;
  oneSignal.KEY = id || oneSignal.original_KEY;
  if (!id) vrel.cookie.remove(key);
  else if (id !== vrel.cookie.get(key)) vrel.try(() => vrel.cookie.set(key, id));
}

/** Whether the app has other plug-ins so far. */
export const areNew = (plugins: PluginLists): boolean =>
  Object.keys(app.plugins).length > 0 && JSON.stringify(app.plugins) !== JSON.stringify(plugins);

/** A changed list starts the page anew, so that nothing of the old plug-ins is left. A late one waits for the next visit. */
function applyPlugins(plugins: PluginLists, appKey: string, isLate: boolean): boolean {
  const isChanged = areNew(plugins);
  app.plugins = plugins;
  vrel.try(() => vrel.cache.app.save());
  vrel.cookie.set(PLUGINS_OWNER, appKey);
  if (!isChanged || isLate || !mayReload(plugins)) return true;
  location.reload();
  return false;
}

/** A list that was not kept (the store may be full), or a second one in the same session, would reload for ever. */
function mayReload(plugins: PluginLists): boolean {
  const stored = vrel.helpers.json.parse(plainStore.kept('app')).plugins;
  return JSON.stringify(stored) === JSON.stringify(plugins) && isFirstInSession('plugins-reloaded');
}

export function applyRegisterDomain(domain: string | undefined): void {
  if (!isHost(domain)) return;
  const host = isBeta() ? betaHost(domain) : domain;
  useServers(host);
  vrel.try(() => keepRegisterDomain(host));
}

/** The link is not stored: on a device it holds until the library has loaded. */
function applyStationLink(link: string | undefined): void {
  if (!link) return;
  const base = `${isBeta() ? `${protocol}//${betaHost(link)}` : link}/`;
  Object.assign(options.uri, { wp2: base, wp2_dev: base });
}

function betaHost(host: string): string {
  const [, domain, ending] = host.split('.');
  return `beta.${domain}.${ending}`;
}
