import { isRecord } from '../../../pure/deep-merge';
import { isOn } from '../../../pure/flag';
import { forgetLoginAddress } from '../../../pure/login-address';
import { isLine } from '../../../pure/rows/order';
import { getStatus } from '../../../pure/rows/order-status';
import { guarded } from '../../../pure/run-all';
import type { OrderRow } from '../../../types/orders';
import { appRecord } from '../../core/app-record';
import { isPublicViewActive, isWhiteLabelActive } from '../../core/running-app';
import { storage } from '../../core/storage';
import { isHomeOfSession, lasts, storedSession } from '../../core/stored-session';
import { firebase } from '../../identity/firebase';
import { ask } from '../../server/ask';
import { whenNothingIsTyped } from '../../server/when-nothing-is-open';
import { endExpiredSession } from './expiry';

const EVERY = 60_000;
const AFTER_FAILURE = 2000;
/** Another tab may be in the middle of a login. */
const AFTER_OTHER_TAB = 2000;

interface Answer {
  auth?: unknown[];
  /** A station's orders have changed. */
  user_specific?: unknown;
  status?: string;
  clientVersion?: string;
}

/** Keeps a session current: asks whether it still holds, and whether the content has changed. */
export const polling = {
  /** A question is out, or the download that it has caused at a station. */
  is_polling: false,
  polling_interval: null as number | null,
  /** The session that the page shows. A logout in this page empties it. */
  session: '',

  poll(): void {
    startTimer();
    // While another app's view is shown its host would be asked, which knows nothing of this session. Nor does a group's,
    // to whose start view a guest of a member has gone back.
    const isVisiting = login.qk_auth_setted() && (!login.isLoggedIn() || !isHomeOfSession(fqdn));
    const session = storedSession();
    if (isVisiting && storage.get('room') !== 'station' && !isServedElsewhere()) askHome(session);
    if (polling.is_polling || isVisiting) return;
    if (polling.session && !lasts(polling.session)) startAnew();
    else if (session) askAbout(session);
  },
};

function startTimer(): void {
  polling.polling_interval ??= newTimer();
}

/** Each module of a station may have a rhythm of its own. */
export function pollEvery(period: number | undefined): void {
  clearInterval(polling.polling_interval ?? undefined);
  polling.polling_interval = newTimer(period);
}

const newTimer = (period?: number): number => window.setInterval(() => polling.poll(), period || EVERY);

/** Another tab has logged out, or somebody else in. */
function startAnew(): void {
  appRecord.forgetUser(); // this tab may have stored its own station since
  forgetLoginAddress(); // or a link would log in anew, and end the session of the other tab
  location.reload();
}

/** The tablet of a room may lie open at another member of the group when the stay ends. */
function askHome(session: string): void {
  const home = storage.get('fqdn');
  if (!home) return; // the host that is visited would be asked
  ask({
    target: 'Polling/Poll',
    app: { uid: '', host: home, member: 0, serverToken: '', origin: home, store: '' },
    fields: { clientVersion: storage.get('clientVersion') },
    timeout: true,
    outlivesLogin: true,
    answered(answer: Answer | null) {
      if (session === storedSession() && answer?.auth?.[0] === 'connection failed') endExpiredSession();
    },
    failed() {},
  });
}

/** Whoever has checked out may be ordering at another member, or wait for what they have ordered there. */
const isServedElsewhere = (): boolean =>
  Object.keys(basket).length > 0 ||
  Object.values(orders)
    .flatMap((groups) => Object.values(groups).flatMap((rows) => Object.values(rows)))
    .some((row) => isLine(row) && isOpen(row) && !isHomeOfSession((row._host ?? '').replace(/_/g, '.')));

/** What was rejected or granted stays so, and nobody waits for it. */
const isOpen = ({ order_status }: OrderRow): boolean => ['waiting', 'running'].includes(getStatus(order_status).stage);

function askAbout(session: string): void {
  polling.is_polling = true;
  ask({
    target: 'Polling/Poll',
    fields: { clientVersion: storage.get('clientVersion') },
    outlivesLogin: true, // the next login polls too
    answered(answer) {
      polling.is_polling = false;
      // A logout may have come first, and even the next login.
      if (session === storedSession()) answered(answer);
    },
    failed,
  });
}

function answered(answer: Answer | null): void {
  const { auth, user_specific, status, clientVersion } = answer ?? {};
  if (auth?.[0] === 'connection failed') {
    endExpiredSession();
    return;
  }
  if (isOn(user_specific) && app.station_enabled) vrel.station.rerender();
  if (status === 'reload') reloadOnce();
  if (status === 'changed') download(clientVersion);
}

let isReloading = false;

/** Each poll says so again until then, and staff may be in the middle of a form. */
function reloadOnce(): void {
  if (!isReloading) whenNothingIsTyped(() => location.reload());
  isReloading = true;
}

let held: number | undefined;

/** A plug-in may hold the new content back while it is at work. One that fails has no say. */
function download(version?: string): void {
  clearTimeout(held); // a guest's next poll hears of the same change
  polling.is_polling = app.station_enabled; // its staff may have logged out since the poll
  // While nobody knows yet who is logged in, staff would get a guest's content, and stay guests. And a guest may have
  // gone on to another view since the poll.
  if (!app.station_enabled && (!app.customer_enabled || isWhiteLabelActive() || isPublicViewActive())) return;
  const isFree = window.$KESTO_REGISTER_POLL_DEPENDENCY;
  if (isFree && guarded(() => isFree() !== true)) held = window.setTimeout(download, 1000, version);
  else vrel.app.backend_user_types.getContent(true, false, version);
}

function failed(): void {
  setTimeout(() => {
    polling.is_polling = false;
    vrel.app.backend_user_types.auth.verifyToken(true, () => {}, null, true);
  }, AFTER_FAILURE);
}

/** The realtime service tells of a change at once. Without it the timer alone finds it, and the end of the session. */
export function userTypeIsRunning(): void {
  startTimer();
  window.addEventListener('storage', heardOtherTab);
  window.addEventListener('pageshow', cameBack);
  vrel.try(() => {
    const { listeners } = firebase.data;
    if (listeners.polling) return;
    const database = new firebase.database();
    listeners.polling = database;
    const wasIn = !!storedSession();
    database.expose().get(`hotel_sync/${getFqdn(true)}`, 'on', 'value', (_key, value) => {
      if (!wasIn || storedSession()) signalled(value); // a page hears on after its logout
    });
  });
}

function heardOtherTab({ key }: StorageEvent): void {
  if (key === 'x-kesto-token1') setTimeout(() => polling.poll(), AFTER_OTHER_TAB);
}

/** The browser's way back may show a station as it was left, with all names, though its staff have logged out since. */
function cameBack({ persisted }: PageTransitionEvent): void {
  if (persisted) polling.poll();
}

function signalled(value: unknown): void {
  const members: any[] = typeof value === 'object' ? Object.values(value ?? {}) : [];
  if (!members.length) return;
  const fb_polled = members.filter((member) => isRecord(member) && 'data' in member).map(({ data }) => data);
  Object.assign(app, { fb_polled });
  appRecord.save(true);
  // All devices of the business hear it at the same moment.
  setTimeout(() => polling.poll(), random.maxNumber(1000, 4000));
}
