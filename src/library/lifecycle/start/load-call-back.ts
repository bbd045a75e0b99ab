import { HOSTS, PACKAGE_PREFIX } from '../../../pure/deployment';
import { forgetLoginAddress } from '../../../pure/login-address';
import { plainStore } from '../../../pure/plain-store';
import { eachRegistered } from '../../../pure/registry';
import { useServers } from '../../../pure/server-bases';
import { getUrlParameter, isAsked, isPresent } from '../../../pure/url-parameter';
import type { WhiteLabelReply } from '../../../types/white-label';
import { askForMissedPictures } from '../../content/missed-pictures';
import { appRecord } from '../../core/app-record';
import { appflow } from '../../core/appflow';
import { deferredScripts } from '../../core/deferred-scripts';
import { forage } from '../../core/forage';
import { appId, asksForPublicView, isPlaceActive, isWhiteLabelApp } from '../../core/running-app';
import { storage } from '../../core/storage';
import { firebase } from '../../identity/firebase';
import { restoreBasket, VISITED } from '../../ordering/basket/store';
import { awaitWords } from '../../texts/localizations';
import { applyTokens, wearsTokens } from '../../ui/tokens';
import { makeReady } from '../make-ready';
import { tellOfExpiry } from '../session/expiry';
import { askStaff } from './ask-staff';
import { listenToBackButton } from './back-button';
import { coverNotch, markDevice } from './device-classes';
import { awaitFirstScreen } from './first-screen';
import { writeIconFonts } from './icon-fonts';
import { chooseLanguage } from './language';
import { choosePushId, keepPushId } from './push-id';
import { chooseRoute, openMailedDialogs, runRoute } from './route';

/**
 * The start of the app proper: prepares the page, and chooses how to go on. An optional step that fails must not stop
 * the start.
 */
export function loadCallBack(startData: WhiteLabelReply = {}): void {
  if (isDeviceApp) $basedir = '';
  vrel.log('-- Welcome -- Preparing app .... ');
  if (leavesForPlainHost()) return;

  const { qk_startLang, data = {} } = startData;
  guarded(() => storage.get('localUser.beta') === '1' && useServers(HOSTS.beta));
  guarded(() => chooseLanguage(qk_startLang));
  guarded(() => choosePushId(data.qk_onesignal_app_id));
  if (data.qk_app_icon) qk_options.qk_app_icon = data.qk_app_icon;
  guarded(choosePlatform);
  guarded(makeReady);
  guarded(listenToBackButton);
  markBody();
  // What speaks before the app's own colours are known has those of an app without any. The page stays white until then.
  guarded(() => wearsTokens() || applyTokens({ background: '#fff', ...global_settings }));
  guarded(markDevice);
  guarded(coverNotch);
  guarded(() => isOthersSession() || runAddressHooks()); // the page starts again, and would do all twice
  guarded(() => isDeviceApp && (screen.orientation as any)?.lock('portrait'));
  guarded(loader.stop);
  guarded(awaitFirstScreen);
  guarded(writeIconFonts);
  guarded(forage.sweep);
  guarded(askForMissedPictures);
  askStaff(goOn);
}

function goOn(): void {
  if (endsSimulation() || endsSession()) return;
  guarded(closeWayBackIn);
  const route = chooseRoute();
  if (route === 'auth_skip') forgetLoginAddress(); // whom the link names is in already
  // The stored record may come from a tab that has outlived the session, or from a guest's page beside a station. As a
  // station without a session the page stays white, and as a guest's without content.
  const room = storage.get('room');
  const isOthers = room !== '' && app.station_enabled !== (room === 'station');
  if (route === 'anonymous' || !login.qk_auth_setted() || isOthers) guarded(appRecord.forgetUser);
  if (route === 'anonymous') deferredScripts.hold();
  else deferredScripts.release();
  guarded(openMailedDialogs);
  app.init.after.push(tellOfExpiry);
  keepPushId();
  restoreBasket();
  // A reload may have cut an order off. Only its customer can ask whether it has arrived.
  firebase.auth.callbacks.loggedIn.resumeOrder = () =>
    deferredScripts.when('deferred', () => vrel.basket.order.resume());
  queueCallbacks();
  // From here on somebody may ask who the customer is.
  firebase.auth.secrets.load(() => awaitWords(languages.activeLang, () => runRoute(route)));
}

const guarded = (step: () => unknown): void =>
  vrel.try(step, (error) => console.warn('A step of the start was left out.', error));

/** A station leaves the address that opened it in the browser's history, often more than once. After a logout it opens nothing. */
function closeWayBackIn(): void {
  const close = (): void => void (login.qk_auth_setted() || forgetLoginAddress());
  const [navigation] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  if (navigation?.type === 'back_forward') close();
  window.addEventListener('popstate', close);
}

/** Regional hosts once had a "www." too many, which their certificates don't know. */
function leavesForPlainHost(): boolean {
  const { host, href } = location;
  if (isDeviceApp || !host.endsWith(HOSTS.regional) || !host.includes('www.') || host.split('.').length < 5)
    return false;
  location.href = href.replace('www.', '');
  return true;
}

function choosePlatform(): void {
  platform = isDeviceApp ? device.platform.toUpperCase() : 'BROWSER';
}

function markBody(): void {
  document.body.classList.add(
    'INVERTED_BUTTONS',
    'NO_BORDER_BUTTONS',
    'social-enabled',
    isDeviceApp ? 'DEVICE-APP' : 'WEB-APP',
    platform ?? 'BROWSER',
  );
  document.body.dataset.platform = 'mobile';
}

/** Plug-ins and the app itself react to address parameters. */
function runAddressHooks(): void {
  eachRegistered('$KESTO_REGISTER_URI_PARAMETER', ({ match, callback }, name) => {
    if (match === 1 && isAsked(name)) callback();
    if (!match || match === 'ANY') callback(getUrlParameter(name));
  });
}

/** What runs when app and public view are known. */
function queueCallbacks(): void {
  const queue = (name: string, step: () => void): void =>
    appflow.new_callback(name, () => {
      step();
      appflow.callback_done(name);
    });
  queue('ready', () => vrel.whitelabel.online());
  queue('whitelabel-public', () => {
    const showsApp = asksForPublicView() || isWhiteLabelApp();
    if (!showsApp && !isPlaceActive()) vrel.app.modals.login();
  });
  appflow.on('whitelabel', () => {
    const memberApp = getUrlParameter('g-a-c-h');
    if (memberApp) setTimeout(() => vrel.whitelabel.loadSubApp(memberApp), 1000);
  });
}

/** A preview of an app, opened in a browser with a staff session, starts again without it. */
function endsSimulation(): boolean {
  if (isDeviceApp || !(isAsked('websimulator') || isAsked('xsimulator')) || !login.isLoggedIn()) return false;
  plainStore.clear();
  setTimeout(() => {
    plainStore.clear();
    location.reload();
  }, 1000);
  return true;
}

const isOthersSession = (): boolean => !isDeviceApp && isPresent('pub') && login.isLoggedIn();

/**
 * A view of some app, opened from a link, must not run in the name of a session: the page starts again without it. Until
 * then nothing shows, or the guest would lose what they have begun.
 */
function endsSession(): boolean {
  if (!isOthersSession()) return false;
  const isStation = storage.get('room') === 'station';
  // A guest of a room who scans the code on a table has their dishes there too. An order on its way would go out twice.
  const isOrdering = plainStore.keys().some((key) => key.startsWith('order.note.'));
  const tray = !isStation && !isOrdering && storage.get('basket');
  // In a group it is a member's, and the code may be another one's, whose dishes may have the same ids.
  const isAtHome = PACKAGE_PREFIX + storage.get('hotel') === appId();
  const place = isAtHome ? 'basket' : VISITED + storage.get('fqdn');
  // Whoever logs in next may be somebody else, who must not find it.
  const last = !isStation && storage.get('lastLogin');
  login.logout(false, true);
  if (tray) storage.set(place, tray);
  if (last) storage.set('lastLogin', last);
  return true;
}
