import { parseJson } from '../pure/json';
import { forgetLoginAddress } from '../pure/login-address';
import { getUrlParameter } from '../pure/url-parameter';
import { setAppVariables, setOlderVariables } from './app-variables';

const TIME_TO_HEAR = 2000;

const stored = (...keys: string[]): boolean => keys.every((key) => vrel.cookie.get(key) !== '');

/** The session of staff at a station, or of a guest who is checked in to a room. Customer accounts are another matter. */
export const login = {
  /** True while a login is under way: notices then wait. */
  loggin_in: false,

  /** Does what a scanned code says: it may log in, open a view or a link, or switch to another app. */
  scan(code: string, dontSave?: boolean): void {
    vrel.app.followCode(code, dontSave);
  },

  /** Puts the session's variables on the page; on request also who is logged in, and the content. */
  setVars(fromCache = false): void {
    const isOlder = !stored('appData') || (!stored('fqdn') && stored('qk_auth2'));
    if (isOlder) setOlderVariables(parseJson(vrel.cookie.get('qk_infos')));
    if (stored('appData')) setAppVariables(parseJson(vrel.cookie.get('appData')));
    if (!fromCache) return;
    room = vrel.cookie.get('room');
    username = vrel.cookie.get('username');
    hotel = vrel.cookie.get('hotel');
    building = vrel.cookie.get('building');
    vrel.cache.app.get();
    vrel.localCache.init({});
  },

  varsExists(): boolean {
    return fqdn !== '';
  },

  localCacheExists(): boolean {
    try {
      return stored('localCache');
    } catch {
      return false;
    }
  },

  /**
   * Ends the session on the device and at the platform, and starts the app anew. The device doesn't wait for the platform:
   * until the next page is there this one lives on, may be reloaded, and hears of orders.
   */
  logout(no_reload?: boolean, keepURL?: boolean, keepPlugins?: boolean): void {
    // Else a reload or the browser's way back would log in again.
    if (no_reload !== true) forgetLoginAddress();
    let unfinished = 2;
    const ended = (): void => {
      unfinished--;
      if (!unfinished && no_reload !== true) restart(keepURL === true);
    };
    if (login.isLoggedIn()) tellPlatform(ended);
    else ended();
    vrel.cookie.clear(keepPlugins === true);
    app.station_enabled = false;
    vrel.app.polling.session = '';
    globalThis.$usermeta = undefined;
    ImgCache.clearCache(ended);
  },

  /** Whether a session is stored, in today's form or an older one. */
  qk_auth_setted(): boolean {
    return (
      stored('x-kesto-token1', 'x-kesto-token2', 'appData') || stored('qk_auth', 'qk_auth2', 'qk_auth3', 'qk_infos')
    );
  },

  /** Whether a session is stored and counts here: not while another app's view is shown. */
  isLoggedIn(): boolean {
    return login.qk_auth_setted() && (!vrel.app.isPublicViewActive() || hotel === fqdn.split('.')[0]);
  },
};

function tellPlatform(ended: () => void): void {
  // Early in a start the page doesn't know the session's host yet, and at a group's start view it knows the group's.
  if (fqdn !== vrel.cookie.get('fqdn')) login.setVars();
  const fields = { PLAYER_ID: my_player_id };
  // Staff put the device down at once: silent servers must not keep them logged in. A page that has shown nothing of the
  // session yet starts anew for a guest who waits: they have heard of it by then, and needn't answer.
  const timeout = vrel.app.polling.session ? true : TIME_TO_HEAR;
  const outcome = { answered: ended, failed: ended, outlivesLogin: true };
  vrel.ask({ target: '__TOKENIZER__/Logout', fields, timeout, ...outcome });
}

function restart(keepURL: boolean): void {
  // A browser's way back may bring the page back as it was.
  window.addEventListener('pageshow', ({ persisted }) => {
    if (!persisted) return;
    forgetLoginAddress(); // it may have come back at an earlier address
    location.reload();
  });
  const config = getUrlParameter('config');
  if (isDeviceApp || keepURL) location.reload();
  else location.href = typeof config === 'string' ? `/?config=${encodeURIComponent(config)}` : '/';
}
