import type { Unset } from '../../../pure/nothing';
import { secrets } from './secrets';

/** What ends with the customer: server tokens, and both names of the temporary user. */
const ENDING = ['fbt.', 'localUser.fb_temp'];

/** Runs whatever waits for a customer. */
export function finalizeLogin(successCallback?: (() => void) | Unset): void {
  const { auth } = vrel.firebase;
  const { callbacks } = auth;
  loader.stop();
  for (const [name, hook] of Object.entries(callbacks.loggedIn)) {
    vrel.try(hook, (error) => console.error(`The login hook "${name}" fails.`, error));
    delete callbacks.loggedIn[name];
  }
  auth.getData();
  callbacks.cancelLogin = {};
  vrel.log('Hello User!');
  if (successCallback) successCallback();
}

/** Forgets the customer on this device. `user` stays until the hosted service reports the sign-out. */
export function logout(successCallback?: (() => void) | Unset, errorCallback?: (() => void) | Unset): void {
  const { auth, init } = vrel.firebase;
  const end = (callback?: (() => void) | Unset): void => {
    if (callback) callback();
    const { onLogout } = auth;
    auth.onLogout = null;
    onLogout?.();
  };
  for (const name of Object.keys({ ...localStorage }))
    if (ENDING.some((part) => name.includes(part))) vrel.storage.delete(name);
  auth.newFakeUserLoaded = false; // the next temporary user gets live data too
  secrets.forget(ENDING, () => {
    init()
      .auth()
      .signOut()
      .then(
        () => {
          auth.user_data.profile = {};
          end(successCallback);
        },
        () => end(errorCallback),
      );
  });
}
