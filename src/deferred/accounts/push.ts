import { tokenizer } from '../../library/device/tokenizer';
import { auth } from '../../library/identity/auth';
import { data } from '../../library/identity/data';
import { Database, readValue, stopReading } from '../../library/identity/database';
import { ask } from '../../library/server/ask';
import type { Unset } from '../../pure/nothing';
import { withoutPushId, withPushId } from '../../pure/rows/customer';
import type { CustomerProfile } from '../../types/customer';
import type { PushService } from '../../types/shell';
import { within } from './within';

const WAIT_FOR_USER = 2000;
const WAIT_FOR_ID = 5000;
const WAIT_FOR_SERVERS = 5000;

/** Notices for the installed app. */
export const onesignal = {
  /**
   * Asks for the permission, learns the device's push id and adds it to the customer's profile. Logins and orders wait
   * for the callback, so it comes once whatever user and service do. Without push it gets the device's own id.
   */
  enable(callback?: ((id: string | null) => void) | Unset, _unused?: unknown, _unusedToo?: unknown): void {
    console.log('vrel.plugins.onesignal.enable');
    const service = pushService();
    if (!service) {
      if (callback) callback(tokenizer.createRandomId());
      return;
    }

    let isDone = false;
    const done = (): void => {
      if (isDone) return;
      isDone = true;
      if (callback) callback(my_player_id);
    };
    const readId = (): void => {
      setTimeout(done, WAIT_FOR_ID);
      askForId(service, (id) => {
        my_player_id = id;
        addToProfile(id);
        done();
      });
    };

    const unanswered = setTimeout(readId, WAIT_FOR_USER);
    globalThis.$isDisturbing = true;
    service.promptForPushNotificationsWithUserResponse(() => {
      globalThis.$isDisturbing = false;
      clearTimeout(unanswered);
      readId();
    });
  },
};

/**
 * Takes this phone out of the profile of a customer who is about to be signed out on it, or the next one would read
 * their notices. Nobody stays signed in for servers that are silent.
 */
export function leaveProfile(next: () => void): void {
  const service = pushService();
  const profile = data.refs()?.profiles;
  if (!service || !profile) {
    next();
    return;
  }
  const id = new Promise<string | null>((answered) => askForId(service, answered));
  within(WAIT_FOR_ID, id)
    .then((id) => within(WAIT_FOR_SERVERS, removeFrom(profile, id)))
    .then(next, next);
}

const pushService = (): PushService | false | undefined =>
  isDeviceApp && globalThis.OneSignalLoaded === true && window.plugins?.OneSignal;

/** No id is null, whatever the service calls it: any other value would name the device. */
function askForId(service: PushService, answered: (id: string | null) => void): void {
  const query = service.getIds ?? service.getDeviceState;
  query?.call(service, (state) => answered(state?.userId || null));
}

/** A profile that hasn't arrived looks empty, and the other devices' ids would be lost. Its listener adds the id then. */
function addToProfile(id: string | null): void {
  const paths = data.refs();
  const PLAYER_ID = withPushId(auth.user_data.profile, id);
  if (PLAYER_ID && paths && auth.isProfileLoaded) save(paths.profiles, PLAYER_ID);
}

/** The profile is read anew: a login of staff has dropped it by now, and a deleted account must not get one back. */
function removeFrom(path: string, id: string | null): Promise<void> {
  stopReading(path); // its listener would answer from memory, and put the id back
  return new Promise((done) => {
    const remove = (profile: CustomerProfile | null): void => {
      const PLAYER_ID = withoutPushId(profile ?? {}, id);
      if (PLAYER_ID === undefined) done();
      else save(path, PLAYER_ID, done);
    };
    readValue(`${path}/data`, 'once', remove, () => done());
  });
}

/** Without `done` a failure is shown. */
function save(path: string, PLAYER_ID: string, done?: () => void): void {
  const tellPlatform = (): void =>
    ask({
      target: 'AppUser/Update',
      fields: { data: { PLAYER_ID } },
      // With the tokens of a room's session the platform wouldn't know whose profile it is.
      auth: 'FIREBASE',
      answered: done,
      failed: done,
    });
  new Database().expose().update(`${path}/data`, { PLAYER_ID }, tellPlatform, false, done);
}
