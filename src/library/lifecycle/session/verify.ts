import { forgetLoginAddress } from '../../../pure/login-address';
import { isUnset, type Unset } from '../../../pure/nothing';
import { isSecondSession, plainStore } from '../../../pure/plain-store';
import { eachRegistered } from '../../../pure/registry';
import { local } from '../../apps/record';
import { appRecord } from '../../core/app-record';
import { appflow } from '../../core/appflow';
import { deferredScripts } from '../../core/deferred-scripts';
import { storage } from '../../core/storage';
import { notePerson } from '../../core/stored-session';
import { tokenizer } from '../../device/tokenizer';
import { firebase } from '../../identity/firebase';
import { ask } from '../../server/ask';

/** What the cloud host knows of a pair of tokens. */
export interface Verification {
  /** Each member becomes a name of the page. */
  appData?: Record<string, any>;
  auth: [record: SessionRecord, isValid: boolean];
  /** "station" for staff. */
  room?: string;
  name?: string;
  /** The app key. */
  hotel?: string;
  building?: string;
  color?: string;
}

interface SessionRecord {
  id: number | string;
  station_type?: string;
  station_name?: string;
  /** When a guest checks out. */
  t?: number | string;
  room?: string;
  name?: string;
  /** The building. */
  ib?: string;
}

export type Verified = (reply: Verification) => void;

/** Asks whose the stored tokens are. Unless the caller takes the reply it is applied, after a login as the start of a session. */
export function verifyToken(
  isLogin?: boolean,
  verified?: Verified | Unset,
  onError?: (() => void) | Unset,
  noLoader?: boolean,
): void {
  const isStillIn = notePerson();
  const failed = (): void => {
    if (onError) onError();
  };
  ask({
    target: '__TOKENIZER__/VerifyToken',
    fields: isLogin === true && { PLAYER_ID: tokenizer.createRandomId() },
    withLoader: noLoader !== true,
    outlivesLogin: true, // work that waits for a line asks first, and goes on in the next login
    answered(reply) {
      if (!reply?.auth || !isStillIn()) {
        failed();
        return;
      }
      if (reply.auth[1] === '0') reply.auth[1] = false; // all who get the reply test it as it is
      if (reply.auth[1]) keepPerson(reply);
      if (verified) verified(reply);
      else vrel.app.backend_user_types.auth.success(reply, isLogin !== true);
    },
    failed,
  });
}

/** Several people may log in to one station. Their work that waits for a line is sent in nobody else's name. */
function keepPerson({ hotel, room, name }: Verification): void {
  storage.set('person', [hotel, room === 'station', name].join(':'));
}

/** Applies a verification. With `polled` it refreshes the running session, and the screen stays as it is. */
export function success(reply: Verification, polled?: boolean): void {
  if (polled !== true) appflow.put('appReady');
  if (reply.appData) storage.set('appData', JSON.stringify(reply.appData));
  if (!login.varsExists()) login.setVars(false);
  const { 0: record, 1: isValid } = reply.auth;
  if (!isValid) {
    firebase.auth.endTemporaryUser();
    login.logout();
    return;
  }

  if (reply.room === 'station') becomeStation(record);
  if (!isUnset(record.t)) storage.set('timeout', record.t);
  if (polled === true) keepIdentity({ room: record.room, username: record.name, building: record.ib });
  else startSession(reply, record);
}

function becomeStation({ id, station_type }: SessionRecord): void {
  Object.assign(app, { id_station: id, station_type, station_enabled: true });
  // Nobody keeps the guests' views current while the device is a station.
  const views = whitelabel.data?.hotel_data;
  if (views) {
    for (const uid of Object.keys(views)) views[uid] = {};
    local.save();
  }
  eachRegistered('$KESTO_REGISTER_STATION_LOGIN', (hook) => hook());
}

/** Who is logged in stands on the page, and under the same names in the store. */
export function keepIdentity(names: { room?: string; username?: string; hotel?: string; building?: string }): void {
  for (const [name, value] of Object.entries(names)) {
    if (isUnset(value)) continue;
    Object.assign(globalThis, { [name]: value });
    storage.set(name, value);
  }
}

function startSession({ room, name, hotel, building, color }: Verification, { station_name }: SessionRecord): void {
  const isStation = room === 'station';
  globalThis.header_color = color;
  keepIdentity({ room, username: (isStation && station_name) || name, hotel, building });
  app.station_enabled = isStation;
  app.customer_enabled = !isStation;
  if (isStation) forgetCustomer();
  else login.loggin_in = false;
  appRecord.save(true);
  // From now on a reload goes on with the stored session, if the device has kept it.
  if (['x-kesto-token1', 'x-kesto-token2', 'appData'].every(plainStore.kept)) forgetLoginAddress();
  vrel.app.initPlatform(true);
}

/** Staff share the device. The customer of the page around a frame isn't this station's to forget. */
function forgetCustomer(): void {
  if (isSecondSession()) return;
  vrel.firebase.auth.dropData(); // or messages for a guest would come up among the staff's
  firebase.auth.endTemporaryUser();
  // Also whom only the hosted service remembers yet. Its client may be on its way, and orders don't wait for it.
  deferredScripts.when('client', () => app.station_enabled && firebase.auth.logout());
}
