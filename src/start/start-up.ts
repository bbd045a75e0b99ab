import { chooseServers, isBetaPage, serversElsewhere } from '../pure/server-bases';
import { CODE_UPDATE, CODE_VERSION } from '../pure/versioned';
import type { WhiteLabelReply } from '../types/white-label';
import { awaitPlugins } from './device-plugins';
import { applyReply, dropPluginsOfOtherApp, isWellFormed } from './white-label';

const RETRIES = 3;
const PAUSE = 3000;
/** Between the attempts to bring an installed app up to date while it is in use. */
const LATER = 60_000;
let initErrorCounter = 0;
/** The app has begun without an answer. One that comes now is for the next visit: nothing may change under a guest. */
let isLate = false;
/** It has begun without plug-ins. */
let isBare = false;

/** The first thing that runs when the page is ready. A browser has no shell that says when the device is. */
export function startUp(): void {
  $.ajaxSetup({ cache: false });
  globalThis.isDeviceApp = hasShell();
  document.addEventListener('deviceready', deviceReady);
  if (globalThis.isDeviceApp) return;
  setTimeout(() => document.dispatchEvent(new Event('deviceready', { bubbles: true, cancelable: false })), 10);
}

const hasShell = (): boolean => !!globalThis.cordova;

function deviceReady(): void {
  document.getElementById('main')?.classList.replace('bg-1', 'gradient-neutral-bg');
  document.getElementById('sidebar-options')?.replaceChildren();
  if (!globalThis.isDeviceApp && isBetaPage()) vrel.cookie.set('localUser.beta', 1);
  chooseServers();
  globalThis.isDeviceApp ||= hasShell();
  if (vrel.app.leavesForNamedApp?.()) return;
  dropPluginsOfOtherApp(ownAppKey());

  const mayGoUnasked = vrel.cookie.get('skip-build-check') === '1' && !serversElsewhere();
  vrel.cookie.remove('skip-build-check');
  if (mayGoUnasked) {
    options.version = vrel.cookie.get(CODE_VERSION) || options.version;
    initApp({});
  } else go();
}

/**
 * Asks the main servers for the app's code version and plug-ins. After four failures the app starts with what it has, and
 * one that has plug-ins after the first silence; an installed one after the first failure of any kind. That one asks on, and
 * so does whoever has no plug-ins yet: nobody can order without them.
 */
function go(): void {
  if (!isLate) vrel.cache.app.get();
  const appKey = ownAppKey();
  const failed = (_request?: unknown, reason?: string): void => {
    const isLast = initErrorCounter++ >= RETRIES;
    const hasAll = hasPlugins() && (reason === 'timeout' || hasLibrary());
    if (!isLate && (isLast || hasAll)) {
      isLate = true;
      startWithoutAnswer();
    }
    if (!isLast) setTimeout(go, PAUSE);
    else if (hasLibrary() || !hasPlugins()) setTimeout(go, LATER);
  };
  const answered = async (reply: unknown): Promise<void> => {
    if (!isWellFormed(reply)) {
      failed();
      return;
    }
    reply.data ??= {}; // the last library, which a device may still have, fails on null
    await awaitPlugins(reply);
    if (!applyReply(reply, appKey, isLate)) return;
    if (isLate) {
      bringUpdate(reply.app_version);
      if (isBare) vrel.plugins.init(true);
    } else {
      chooseVersion(reply.app_version);
      initApp(reply);
    }
  };
  app.action.loadExternalScripts(appKey).done(answered).fail(failed);
}

const hasPlugins = (): boolean => Object.keys(app.plugins).length > 0;

/** A device notes the version only when the whole library is on board. */
const hasLibrary = (): boolean => globalThis.isDeviceApp && !!vrel.cookie.get(CODE_VERSION);

/** An earlier visit may have brought a newer library. If that fails, the last one runs. */
function startWithoutAnswer(): void {
  const update = vrel.cookie.get(CODE_UPDATE);
  if (update) options.version = update;
  initApp({}, !update);
}

/** For the next visit, which may get no answer in time either. Where there is no room for it, each attempt costs data. */
export async function bringUpdate(version?: string, pause = LATER): Promise<void> {
  if (!version || !hasLibrary() || !(getVersion(version) > getVersion(options.version))) return;
  if (!(await app.action.keepUpdate(version))) setTimeout(bringUpdate, pause, version, 2 * pause);
}

function ownAppKey(): string {
  try {
    return String(vrel.app.isApp(false, true)).split('.')[2] ?? '';
  } catch {
    return ''; // the shell doesn't tell its package
  }
}

/**
 * A browser has its code already. A device loads the offered version when it has none yet or an older one; what it has is
 * noted once the whole library has arrived.
 */
export function chooseVersion(answer: string | undefined): void {
  const stored = vrel.cookie.get(CODE_VERSION);
  const offered = answer || stored || options.version;
  const isNewest = getVersion(options.version) >= getVersion(offered);
  if (!globalThis.isDeviceApp) vrel.cookie.set(CODE_VERSION, isNewest ? options.version : offered);
  else if (!stored || !(isNewest || options.version === 'skip')) options.version = offered;
}

/** Versions compare as the number that their digits form without the points: releases are numbered for it. */
function getVersion(text: string): number {
  return Number(text.replace(/\./g, ''));
}

/** Loads library and plug-ins, and hands over to the app proper. */
function initApp(reply: WhiteLabelReply, weAreOffline = false): void {
  vrel.cache.app.get();
  app.action.requireExternalScripts(
    (isComplete) => {
      // An update that doesn't arrive leaves the device its last library.
      if (!isComplete && !weAreOffline) {
        setTimeout(bringUpdate, LATER, reply.app_version);
        initApp(reply, true);
      }
      // A first start without a network has nothing to show yet.
      else if (!isComplete && !canStart()) setTimeout(() => location.reload(), 5000);
      else startPlugins(reply);
    },
    '',
    weAreOffline,
  );
}

/** What the other files hold, the app can do without, or fetch later. */
function canStart(): boolean {
  return 'loadCallBack' in vrel.app && !!globalThis.login && !!globalThis.loader && !!$('#library-style').length;
}

function startPlugins(reply: WhiteLabelReply): void {
  vrel.cache.app.get();
  isBare = !hasPlugins();
  vrel.appflow.on('kestovaready', () => vrel.app.loadCallBack(reply));
  vrel.plugins.init();
}
