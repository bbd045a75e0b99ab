import { del, set } from '../../library/content/view/observe';
import { vue } from '../../library/content/view/vue';
import { deferredScripts } from '../../library/core/deferred-scripts';
import { isAmongApps } from '../../library/core/running-app';
import { storage } from '../../library/core/storage';
import { isHomeOfSession, storedSession } from '../../library/core/stored-session';
import { auth } from '../../library/identity/auth';
import { data } from '../../library/identity/data';
import { Database, readValue, stopReading } from '../../library/identity/database';
import { ask } from '../../library/server/ask';
import { isRecord, isSafeName } from '../../pure/deep-merge';
import { own } from '../../pure/own';
import { eachRegistered, registered } from '../../pure/registry';
import { customerName, hasName, withPushId } from '../../pure/rows/customer';
import { guarded, runAll } from '../../pure/run-all';
import { sameId } from '../../pure/same-id';
import type { Id } from '../../types/content';
import type { CustomerProfile } from '../../types/customer';
import type { OrderRow } from '../../types/orders';
import { typedButUnsaved } from './typed-profile';
import { updateProfile } from './update-profile';

/** The customer whose data is followed. What comes late for an earlier one is told by this, and dropped. */
interface Followed {
  /** Empty for a room's guest who has ordered nothing with this device: there is no customer yet. */
  uid: string;
  paths: string[];
  isRepairing: boolean;
  /** Requests for the orders, counted: answers may overtake each other. */
  asked: number;
  answered: number;
  /** The last answer. */
  rows?: string;
  timer?: number;
}

let followed: Followed | undefined;

const follow = (uid: string): Followed => ({ uid, paths: [], isRepairing: false, asked: 0, answered: 0 });

/** Keeps the customer's profile, orders and scanned codes up to date, and hands on the messages that come for them. */
export function getData(): void {
  const [uid, refs] = [auth.user?.uid, data.refs()];
  if (!uid || !refs) return;
  if (followed?.uid !== uid) {
    dropData();
    followed = follow(uid);
  }
  const customer = followed;
  const listen = (path: string, use: (value: any) => void): void => {
    customer.paths.push(path);
    readValue(path, 'on', use);
  };
  auth.userDataLoaded = true;
  listen(refs.profiles, (value) => takeProfile(customer, value?.data));
  listen(`${refs.orders}/apps`, (tree) => takeOrderTree(customer, tree));
  // A message is heard once. Staff whose module has asked who is there would take it from the guest.
  if (!app.station_enabled) listen(refs.messages, (message) => takeMessage(refs.messages, message));
  if (auth.isRealUser()) listen(refs.qrcodes, takeCodes);
  askWithoutSignals(customer);
}

/** Where a filter keeps the hosted service away, nothing tells of orders and their answers: the platform is asked. */
function askWithoutSignals(customer: Followed): void {
  if (customer.timer) return;
  let isConnected = false;
  let stop = (): void => {};
  // The filter may keep its client away too, and a slow line brings it late.
  deferredScripts.when('client', () => {
    if (followed !== customer) return;
    // Not by `readValue`, which would end the listener of a plug-in at this path.
    const connection = vrel.firebase.init().database().ref('.info/connected');
    const hear = connection.on('value', (state) => {
      isConnected = state.val();
    });
    stop = () => connection.off('value', hear);
  });
  // They tell only of the customer's own orders, and a room may have two phones.
  const hasSignals = (): boolean => isConnected && !isInRoom();
  const look = (): void => {
    if (followed !== customer) {
      clearInterval(customer.timer);
      stop();
    } else if (!hasSignals() && !document.hidden && navigator.onLine && !app.station_enabled) askForOrders(customer);
  };
  customer.timer = window.setInterval(look, 30_000);
  setTimeout(look, 10_000); // a slow line has connected by then
}

/** Leaves nothing of the last customer for the next one to see. */
export function dropData(): void {
  if (!followed?.uid) return; // a room's orders are no customer's
  for (const path of followed.paths) stopReading(path);
  followed = undefined;
  Object.assign(auth.user_data, { profile: {}, qrcodes: null, orders: null });
  Object.assign(auth, { userDataLoaded: false, isProfileLoaded: false });
  if (!hasRoom()) for (const offer of Object.keys(orders)) del(orders, offer);
  else if (!app.station_enabled)
    for (const groups of Object.values(orders))
      for (const [group, rows] of Object.entries(groups)) if (!isOfRoom(rows)) del(groups, group);
  if (!login.isLoggedIn()) kesto_forget_offline_replies();
  countOrders();
  vue.force_rerender();
}

/** Then the orders are those of the session, as at a station. One beside a guest's page has nothing to do with them. */
const isInRoom = (): boolean => login.isLoggedIn() && hasRoom();

/** Also while a room's guest visits other members of the group, which don't know the session. */
const hasRoom = (): boolean => !!storedSession() && (!!app.station_enabled || storage.get('room') !== 'station');

/** What somebody has ordered at other members is their own, and so is what they have ordered before they checked in. */
const isOfRoom = (rows: Record<string, OrderRow>): boolean =>
  Object.values(rows).every(
    ({ _host = '', seat }) => isHomeOfSession(_host.replace(/_/g, '.')) && sameId(seat, storage.get('room')),
  );

function takeProfile(customer: Followed, profile?: CustomerProfile): void {
  if (profile) auth.user_data.profile = profile;
  auth.isProfileLoaded = true;
  repair(customer, gapsOf(auth.user_data.profile));
  const hooks = Object.values(auth.callbacks.userDataLoaded);
  auth.callbacks.userDataLoaded = {};
  runAll(hooks);
  vue.force_rerender();
}

/** What the account and this device know, and the profile lacks. */
function gapsOf(profile: CustomerProfile): CustomerProfile {
  const { email, phoneNumber } = profile;
  const gaps = typedButUnsaved(profile);
  if (!email && !phoneNumber && auth.user?.email) gaps.email = fixEmailDomain(auth.user.email);
  const name = customerName(auth.user);
  if (name && !hasName(profile)) gaps.displayName = name;
  const devices = withPushId(profile, my_player_id);
  if (devices) gaps.PLAYER_ID = devices;
  return gaps;
}

function repair(customer: Followed, gaps: CustomerProfile): void {
  if (customer.isRepairing || !Object.keys(gaps).length) return;
  customer.isRepairing = true;
  const end = (): void => {
    customer.isRepairing = false;
  };
  const saved = (): void => {
    end();
    auth.save_new_user();
  };
  updateProfile(gaps, true, saved, true, false, end);
}

/**
 * The tree says that something has changed: the rows that count come from the platform. It tells only those of the shown
 * app, so those that were ordered at other members of a group are taken from the tree itself.
 */
function takeOrderTree(customer: Followed, tree: any, isRenewal = false): void {
  auth.user_data.orders = tree;
  const host = getFqdn(true);
  if (isAmongApps())
    for (const other of Object.keys(tree ?? {})) if (other !== host) putOrders(rowsIn(tree[other]), other);
  askForOrders(customer, own<any>(tree, host)?.[0]?.orders ?? {}, isRenewal);
}

/** The content of a room's session comes with the orders that it held when it was downloaded, and only with those. */
export function renewOrders(): void {
  if (!followed && hasRoom()) {
    followed = follow('');
    askWithoutSignals(followed);
  }
  if (followed) takeOrderTree(followed, auth.user_data.orders, true);
}

/** Without a signal there may be no change, which is then nobody's concern. */
function askForOrders(customer: Followed, signal?: Record<string, any>, isRenewal = false): void {
  if (!customer.uid && !(isInRoom() && isHomeOfSession(fqdn))) return; // other members don't know the room
  const host = getFqdn(true);
  const number = ++customer.asked;
  ask({
    target: 'AppUser/Orders/Get',
    fields: { cacheId: signal?.changed ?? '' },
    auth: !isInRoom() && 'FIREBASE',
    timeout: 15000,
    retries: signal ? 3 : 1,
    answered(reply) {
      if (followed !== customer) return;
      const rows = JSON.stringify(reply?.orders ?? []);
      const isKnown = rows === customer.rows;
      if (!signal && isKnown) return;
      const groups = signal?.id_order_group ? [signal.id_order_group] : changedGroups(customer.rows, rows);
      if (number > customer.answered) {
        Object.assign(customer, { answered: number, rows });
        putOrders(Object.values(reply?.orders ?? []), host);
      }
      if (isRenewal && isKnown) return; // new content is no news of an order
      for (const group of groups) eachRegistered('$KESTO_REGISTER_ON_ORDERS_CHANGED', (hook) => hook(group));
    },
    failed() {}, // the next change asks again
  });
}

/** Where no signal names the order that has changed, the answers do. The first one, and a row that has gone, name none. */
function changedGroups(before: string | undefined, now: string): (Id | undefined)[] {
  const read = (rows: string): OrderRow[] => Object.values(JSON.parse(rows));
  const known = before && new Set(read(before).map((row) => JSON.stringify(row)));
  const changed = known ? read(now).filter((row) => !known.has(JSON.stringify(row))) : [];
  return changed.length ? [...new Set(changed.map((row) => row.id_order_group))] : [undefined];
}

/** By offer, order group and order. Where the ids are small numbers, the database makes lists with gaps. */
const rowsIn = (app: any): any[] => membersOf(app?.[0]?.orders).flatMap(membersOf).flatMap(membersOf).filter(isRecord);
const membersOf = (part: unknown): unknown[] => Object.values(part ?? {});

/** The rows that were ordered in the app that is shown. */
export function ordersHere(): OrderRow[] {
  const host = getFqdn(true);
  return Object.values(orders)
    .flatMap((groups) => Object.values(groups).flatMap((rows) => Object.values(rows)))
    .filter(({ _host = host }) => _host === host);
}

/** The groups that were ordered there, also while the platform doesn't tell their rows. */
export function groupsHere(): Id[] {
  const inTree = rowsIn(own(auth.user_data.orders, getFqdn(true)));
  return [...new Set([...ordersHere(), ...inTree].map((row) => row.id_order_group))];
}

export function putOrders(rows: OrderRow[], host = getFqdn(true)): void {
  for (const row of rows) putOrder(row, host);
  countOrders();
}

function putOrder(row: OrderRow, host: string): void {
  const [offer, number, id] = [row.id_menu_cart, row.id_order_group, row.id_order].map(String);
  if (![offer, number, id].every(isSafeName)) return;
  if (!own(orders, offer)) set(orders, offer, {});
  // Each app numbers its orders by itself.
  const isTaken = Object.values(own(orders[offer], number) ?? {}).some(({ _host = host }) => _host !== host);
  const group = isTaken ? `${host}:${number}` : number;
  if (!own(orders[offer], group)) set(orders[offer], group, {});
  set(orders[offer][group], id, { ...row, _host: host });
}

/** The plug-in that lists the orders has its counters in the bar. */
function countOrders(): void {
  guarded(() => own<any>(vrel.play.methods.bars, 'bottom_bar_orders')?.setCounters?.());
}

/** A message is heard once. */
function takeMessage(path: string, message: any): void {
  if (!message) return;
  new Database().expose().remove(path);
  const listener = registered('$KESTO_LISTEN_ON_MESSAGE', message.plugin_identifier, message.action);
  if (typeof listener === 'function') guarded(() => listener(message.value));
}

function takeCodes(codes: unknown): void {
  if (codes) auth.user_data.qrcodes = codes;
}
