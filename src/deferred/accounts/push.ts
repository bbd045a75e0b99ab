import { tokenizer } from '../../library/device/tokenizer';
import { auth } from '../../library/identity/auth';
import { data } from '../../library/identity/data';
import { Database } from '../../library/identity/database';
import { ask } from '../../library/server/ask';
import type { Unset } from '../../pure/nothing';
import { withPushId } from '../../pure/rows/customer';
import type { PushService } from '../../types/shell';

const WAIT_FOR_USER = 2000;
const WAIT_FOR_ID = 5000;

/** Notices for the installed app. */
export const onesignal = {
  /**
   * Asks for the permission, learns the device's push id and adds it to the customer's profile. Logins and orders wait
   * for the callback, so it comes once whatever user and service do. Without push it gets the device's own id.
   */
  enable(callback?: ((id: string | null) => void) | Unset, _unused?: unknown, _unusedToo?: unknown): void {
    console.log('vrel.plugins.onesignal.enable');
    const service = isDeviceApp && globalThis.OneSignalLoaded === true && window.plugins?.OneSignal;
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

/** No id is null, whatever the service calls it: any other value would name the device. */
function askForId(service: PushService, answered: (id: string | null) => void): void {
  const query = service.getIds ?? service.getDeviceState;
  query?.call(service, (state) => answered(state?.userId || null));
}

/** A profile that hasn't arrived looks empty, and the other devices' ids would be lost. Its listener adds the id then. */
function addToProfile(id: string | null): void {
  const paths = data.refs();
  const PLAYER_ID = withPushId(auth.user_data.profile, id);
  if (!PLAYER_ID || !paths || !auth.isProfileLoaded) return;
  // With the tokens of a room's session the platform wouldn't know whose profile it is.
  const tellPlatform = (): void => ask({ target: 'AppUser/Update', fields: { data: { PLAYER_ID } }, auth: 'FIREBASE' });
  new Database().expose().update(`${paths.profiles}/data`, { PLAYER_ID }, tellPlatform);
}
