import type { Unset } from '../../../pure/nothing';
import { plainStore } from '../../../pure/plain-store';
import { deferredScripts } from '../../core/deferred-scripts';
import { secrets } from './secrets';
import { serverTokenOf, TEMPORARY_LOGIN, TEMPORARY_UID } from './stored';

const TEMPORARY_USER = [TEMPORARY_LOGIN, TEMPORARY_UID];
const ALL_TOKENS = serverTokenOf('');

/** Runs whatever waits for a customer. */
export function finalizeLogin(successCallback?: (() => void) | Unset): void {
  const { auth } = vrel.firebase;
  const { callbacks } = auth;
  auth.newFakeUserLoaded = auth.user?.isNewFakeSystem ? auth.user.uid : false;
  loader.stop();
  for (const [name, hook] of Object.entries(callbacks.loggedIn)) {
    vrel.try(hook, (error) => console.error(`The login hook "${name}" fails.`, error));
    if (callbacks.loggedIn[name] === hook) delete callbacks.loggedIn[name];
  }
  deferredScripts.when('deferred', () => auth.getData());
  callbacks.cancelLogin = {};
  vrel.log('Hello User!');
  if (successCallback) successCallback();
}

/** Forgets the customer on this device. An account stays in `user` until the hosted service reports the sign-out. */
export function logout(successCallback?: (() => void) | Unset, errorCallback?: (() => void) | Unset): void {
  const { auth, init } = vrel.firebase;
  const end = (callback?: (() => void) | Unset): void => {
    if (callback) callback();
    const { onLogout } = auth;
    auth.onLogout = null;
    onLogout?.();
  };
  const signOut = (): void => {
    leaveTemporaryUser();
    forget([...TEMPORARY_USER, ALL_TOKENS], () => {
      init()
        .auth()
        .signOut()
        .then(
          () => {
            auth.dropData();
            auth.dropUnusedTask();
            end(successCallback);
          },
          () => end(errorCallback),
        );
    });
  };
  // Only phones get notices, and only who is signed in may leave the list of those that do.
  if (isDeviceApp) auth.leaveProfile(signOut);
  else signOut();
}

/** Forgets the temporary user, whose orders have moved to an account. Whoever is signed in stays so, with their token. */
export function endTemporaryUser(callback?: () => void): void {
  leaveTemporaryUser();
  forget(TEMPORARY_USER, callback);
}

/** Of the platform's temporary users the hosted service reports nothing. */
function leaveTemporaryUser(): void {
  const { auth } = vrel.firebase;
  if (auth.user?.isNewFakeSystem) auth.user = null;
}

function forget(parts: string[], callback?: () => void): void {
  for (const name of plainStore.keys()) if (parts.some((part) => name.includes(part))) plainStore.delete(name);
  secrets.forget(parts, callback);
}
