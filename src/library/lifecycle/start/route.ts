import { LOGIN_LINK } from '../../../pure/login-address';
import { getUrlParameter, isAsked, isPresent, textParameter } from '../../../pure/url-parameter';
import { isStored, local } from '../../apps/record';
import { appflow } from '../../core/appflow';
import { deferredScripts } from '../../core/deferred-scripts';
import { storage } from '../../core/storage';
import { modal } from '../../ui/modal';
import { isPublicView } from '../public-view';
import { isLastLogin } from '../session/last-login';
import { isApp } from '../white-label/is-app';

/** How the app goes on: as the app itself, at the station, with a stored session, or with the login dialog. */
export type Route = 'anonymous' | 'station' | 'auth_skip' | 'modal.login';

/** Reads address and store. What stands further down wins. */
export function chooseRoute(): Route {
  let route: Route = isAsked('station') ? 'station' : 'anonymous';
  if (login.qk_auth_setted() && !isAsked('preview') && !isPresent('las')) route = 'auth_skip';
  // The code alone logs in too, and links get cut off.
  if (isPresent('las')) route = sessionOf(getUrlParameter('s'), storage.get('username').toLowerCase());
  if (isPresent('lac') && isPresent('n')) route = sessionOf(getUrlParameter('n'), storage.get('username'));
  if (isAsked('lac') && isForOtherStay()) route = 'modal.login';
  if (isAsked('preview') && ['h', 'r', 'n', 'p'].every(isPresent)) route = 'station';
  if (isPresent('darida')) {
    const isSame = storage.get('darida') === getUrlParameter('darida');
    route = isSame && login.qk_auth_setted() ? 'auth_skip' : 'station';
  }
  return route;
}

/** A link with a name resumes the session of that name; for anybody else the login opens. */
const sessionOf = (name: unknown, storedName: string): Route => (name === storedName ? 'auth_skip' : 'modal.login');

/** Whether the link is for a room, and the same name has another one by now, or stays on after the session's check-out. */
function isForOtherStay(): boolean {
  const link = Object.values(LOGIN_LINK);
  const [hotel, room, name] = link.map(textParameter);
  if (!link.every(isPresent) || room === 'station') return false;
  // Whoever has come by a code is there under other names.
  const isThere = (storage.get('hotel') === hotel && storage.get('room') === room) || isLastLogin(hotel, room, name);
  const checkOut = Number(storage.get('timeout')) * 1000;
  return !isThere || (checkOut > 0 && checkOut < Date.now());
}

/** Links from mails open their dialog after the content. */
export function openMailedDialogs(): void {
  const open = (dialog: 'resetPassword' | 'confirmEmail'): void =>
    kesto_register_content_ready(() =>
      deferredScripts.when('deferred', () => vrel.play.methods.bars.profile[dialog]()),
    );
  if (isPresent('oob') && isPresent('email')) open('resetPassword');
  if (isPresent('email_confirm') && isPresent('email')) open('confirmEmail');
}

export function runRoute(route: Route): void {
  if (route === 'anonymous') {
    appflow.put('public');
    // Whether the address names a view can only be told when the app's own start view is known, or known to be missing.
    const openAskedView = (): void => void isPublicView();
    isApp(false, false, { errorCallback: openAskedView, onStarted: openAskedView });
    return;
  }
  setTimeout(() => vrel.whitelabel.online(), 100);
  ROUTES[route]();
}

const ROUTES = {
  'modal.login'(): void {
    loader.start();
    leaveQueue();
    modal.closeAll();
    vrel.app.modals.login();
  },

  station(): void {
    const openLogin = (): void => {
      loader.start();
      setTimeout(() => {
        fqdn = whitelabel.data.settings.fqdn;
        modal.closeAll();
        vrel.app.modals.login();
      }, 500);
    };
    isApp(false, false, { errorCallback: () => {}, callback: openLogin });
  },

  auth_skip(): void {
    leaveQueue();
    // The content of a guest reads the record by itself, and then has the session's settings in it.
    appflow.on('appReady', () => app.station_enabled && isStored() && local.get());
    vrel.app.backend_user_types.auth.skipAuthentication();
  },
};

/** These roads don't wait for the app's own start view. */
function leaveQueue(): void {
  appflow.callbacks = [];
  appflow.clear(true);
}
