import { isGroupApp } from '../../../library/core/running-app';
import { storage } from '../../../library/core/storage';
import { storedSession } from '../../../library/core/stored-session';
import { STATION_EXPIRED } from '../../../library/lifecycle/session/expiry';
import { isLastLogin, noteLogin } from '../../../library/lifecycle/session/last-login';
import { registerForPush } from '../../../library/lifecycle/session/start';
import { keepIdentity, type Verified } from '../../../library/lifecycle/session/verify';
import { modal } from '../../../library/ui/modal';
import { popup } from '../../../library/ui/popup';
import { PACKAGE_PREFIX } from '../../../pure/deployment';
import { forgetLoginAddress } from '../../../pure/login-address';
import type { Unset } from '../../../pure/nothing';
import { sendable } from '../../../pure/request-headers';
import { isPresent, textParameter } from '../../../pure/url-parameter';
import { APP_SWITCH } from '../../codes/follow-code';
import { onDemand } from '../../on-demand';
import { endEarlierSession } from './earlier-session';
import { guardSecrets, isLoginLinked } from './other-app';

type Text = string | Unset;

/** The servers have said no, or nothing that could be used. */
export type LoginFailure = 'refused' | 'unanswered';
type Failed = ((failure: LoginFailure) => void) | Unset;

/** The servers say this in English only, and it tells no more than the caller's own words. */
const PLAIN_REFUSAL = 'Invalid login';

interface Tokens {
  Token1: string;
  Token2: string;
  qk_app_type: unknown;
  /** The cloud host of the session. */
  fqdn: string;
  displayName?: string;
}

/**
 * Logs staff or a guest in; what is left out is read from the login form. `type` is "station" or the guest's room.
 * Whoever takes the verification starts the session with it; whoever takes a failure tells the user.
 */
export function getToken(
  code?: Text,
  appKey?: Text,
  name?: Text,
  password?: Text,
  type?: Text,
  verified?: Verified | Unset,
  onError?: Failed,
): void {
  // A phone's keyboard adds a space to each word that it proposes.
  const user = name || typed('name').trim();
  const place = type || typed('room');
  const business = appKey || typed('hotel');
  const way = code ? [code] : [business, place, user];
  const failed = onError || tellLoginFailure;
  const keep = (token1: string, token2: string, { qk_app_type, fqdn, displayName }: Tokens): void => {
    const { auth } = vrel.app.backend_user_types;
    const isSameRoom = storage.get('hotel') === business && storage.get('room') === place;
    // A code names no room, nor does a device whose session a table's code has ended.
    endEarlierSession((!!code || isSameRoom || !storedSession()) && isLastLogin(...way), fqdn);
    auth.tokenSuccess(token1, token2, qk_app_type, fqdn, place, displayName || user, verified, failed);
    noteLogin(...way);
  };
  vrel.tokenizer.request(business, user, password || typed('password'), code, place, keep, failed);
}

const typed = (field: string): string => String($(`.login-popup input[name="${field}"]`).last().val() ?? '');

/** If the servers have words of their own for it, the handler of all requests puts them in place of these. */
export function tellLoginFailure(failure: LoginFailure): void {
  if (failure === 'refused') popup.unknown_error('login_refused', true);
  else popup.no_internet();
}

/** Asks the main servers for a pair of tokens. There is no session yet, so this request has none of the usual headers. */
export function requestTokens(
  appKey?: Text,
  name?: Text,
  password?: Text,
  code?: Text,
  type?: Text,
  onTokens?: ((token1: string, token2: string, reply: Tokens) => void) | Unset,
  onError?: Failed,
): void {
  loader.start();
  withAgent((device) =>
    $.ajax({
      url: `${options.uri.getPlatform()}api/token/get`,
      method: 'POST',
      dataType: 'json',
      headers: sendable({
        'cache-control': 'no-cache',
        'x-qk-fqdn-origin': fqdn,
        'x-qk-tz': time.timezone.getBrowserTimezone(),
      }),
      data: {
        qrcode: code || '',
        app_id: appKey || '',
        username: name || '',
        password: password || '',
        type: type || 'station',
        is_app: Number(isDeviceApp),
        device,
        darida: textParameter('darida'),
      },
    })
      .always(() => loader.stop())
      .done((reply) => {
        if (reply?.app_switcher) switchApp(reply.app_switcher);
        else if (reply?.Token1) {
          if (onTokens) onTokens(reply.Token1, reply.Token2, reply);
        } else if (onError) onError('refused');
      })
      .fail(function (this: JQuery.AjaxSettings, { status, responseJSON }) {
        if (!onError) return;
        this.errorCallbackSet = responseJSON?.error === PLAIN_REFUSAL;
        onError(status === 401 || status === 403 ? 'refused' : 'unanswered');
      }),
  );
}

/** Only for the servers' lists of devices: without it the login goes on. */
function withAgent(next: (agent: string) => void): void {
  const read = ({ readAgent }: OnDemandScripts['user-agent']): void =>
    next(JSON.stringify(readAgent(navigator.userAgent)));
  onDemand('user-agent', read, () => next(''));
}

/** A link must not bring another app's plug-ins into this page: it leads to that app's own host. */
function switchApp(appKey: string): void {
  if (isLoginLinked()) location.replace(`/?config=${encodeURIComponent(PACKAGE_PREFIX + appKey)}`);
  else login.scan(APP_SWITCH + appKey);
}

/** Stores a fresh pair of tokens, and has the session's host verify them. */
export function tokenSuccess(
  token1: string,
  token2: string,
  appType: unknown,
  host: string,
  type?: Text,
  name?: Text,
  verified?: Verified | Unset,
  onError?: Failed,
): void {
  // What an earlier session has left would pass for this one's, and a station might start with a guest's content.
  for (const key of ['appData', 'localCache', 'clientVersion', STATION_EXPIRED]) storage.delete(key);
  const session = { 'x-kesto-token1': token1, 'x-kesto-token2': token2, qk_app_type: appType, fqdn: host };
  for (const [key, value] of Object.entries(session)) storage.set(key, value ?? '');
  if (textParameter('darida')) storage.set('darida', textParameter('darida'));
  fqdn = host;
  keepIdentity({ room: type || '', username: name || '' });
  if (type && type !== 'station') modal.closeAll();

  sidebar.clear();
  if (!isPresent('preview')) app.init.after.push(restartGroupApp);
  $('#content.main.hotels').removeClass('hotels');
  const failed = onError && ((): void => onError('unanswered'));
  const { auth } = vrel.app.backend_user_types;
  const start: Verified = verified || ((reply) => auth.success(reply, false));
  registerForPush(() => auth.verifyToken(true, (reply) => guardSecrets(reply, () => start(reply)), failed));
}

/** The page holds the group's list and settings: it starts again as the member's. */
function restartGroupApp(): void {
  if (!isGroupApp()) return;
  storage.set('skip-build-check', 1);
  forgetLoginAddress(); // or a link would log in, and restart, for ever
  location.reload();
}
