import { isRegistered } from '../../../pure/rows/customer';
import type { CustomerIdentity } from '../../../types/customer';
import { storage } from '../../core/storage';
import { secrets } from './secrets';
import { serverTokenOf, TEMPORARY_LOGIN, TEMPORARY_UID } from './stored';

/** The account that is signed in at the hosted service, or the temporary user, whom only the platform knows. */
export function currentUser(): CustomerIdentity | null {
  const { auth, init } = vrel.firebase;
  return auth.isNewFakeUser() ? auth.user : init().auth().currentUser;
}

/** Whether the customer has registered. */
export function isRealUser(): boolean {
  const user = vrel.firebase.auth.user && currentUser();
  return !!user && isRegistered(user);
}

/** Whether the customer is a temporary user of the platform. While there is nobody, the stored one comes back. */
export function isNewFakeUser(): boolean {
  const { auth } = vrel.firebase;
  const uid = storedTemporaryUid();
  if (!uid) return false;
  if (auth.user) return auth.user.isNewFakeSystem === true;
  auth.user = temporaryUser(uid);
  if (auth.newFakeUserLoaded !== uid) auth.finalizeLogin();
  return true;
}

/** A temporary user counts only with the token, which can't be had again. */
export function storedTemporaryUid(): string {
  const uid = secrets.get(TEMPORARY_UID) || storage.get(TEMPORARY_UID);
  return secrets.get(serverTokenOf(uid)) && uid;
}

/** Behaves like an account of the hosted service, as far as the app asks. */
function temporaryUser(uid: string): CustomerIdentity {
  const user: CustomerIdentity = {
    isNewFakeSystem: true,
    uid,
    get email() {
      return secrets.get(TEMPORARY_LOGIN).split(':::')[0];
    },
    currentUser: () => user,
    updateProfile: () => Promise.resolve(),
  };
  return user;
}
