import { vue } from '../../library/content/view/vue';
import { auth } from '../../library/identity/auth';
import { data } from '../../library/identity/data';
import { Database } from '../../library/identity/database';
import { firebase } from '../../library/identity/firebase';
import { ask } from '../../library/server/ask';
import { popup } from '../../library/ui/popup';
import { showFailedRequest } from '../../pure/failed-request';
import type { Unset } from '../../pure/nothing';
import { runAll } from '../../pure/run-all';
import type { CustomerProfile } from '../../types/customer';
import type { FailedRequest } from '../../types/request';
import { within } from './within';

const PATIENCE = 15_000;

/** One save after the other, or an older value could win. */
let lastSave = Promise.resolve();

/**
 * Saves members of the customer's profile: on the platform, in the realtime data, and on request name and photo in the
 * account too. `callback` runs only after success; a failure is shown, or left to the app's own callers who give `failed`.
 */
export function updateProfile(
  values: CustomerProfile,
  alsoAuthProfile?: boolean | Unset,
  callback?: (() => void) | Unset,
  noLoader?: boolean | Unset,
  alsoEmail?: boolean | Unset,
  failed?: (() => void) | Unset,
): void {
  const uid = auth.user?.uid;
  // What one customer has typed must never reach the next one's profile.
  const isStillThere = (): boolean => auth.user?.uid === uid;
  if (!noLoader) loader.start();
  lastSave = lastSave.then(async () => {
    let isSaved = false;
    try {
      if (isStillThere()) await saveOnPlatform(values);
      if (isStillThere()) await saveLive(values);
      if (isStillThere() && alsoAuthProfile) await saveInAccount(values, alsoEmail === true);
      isSaved = isStillThere();
    } catch (failure) {
      if (!failed) tellFailure(failure as FailedRequest, isStillThere());
    }
    if (!noLoader) loader.stop();
    runAll([isSaved ? callback : failed]);
  });
}

/** Whoever has left hears nothing, unless it was the save that has signed them out: another device has deleted the account. */
function tellFailure(failure: FailedRequest, isStillThere: boolean): void {
  if (isStillThere) showFailedRequest(failure);
  else if (failure.status === 401) popup.unknown_error('account_gone');
}

function saveOnPlatform(values: CustomerProfile): Promise<unknown> {
  return new Promise((answered, failed) =>
    ask({ target: 'AppUser/Update', fields: { data: values }, auth: 'FIREBASE', retries: 3, answered, failed }),
  );
}

/** Segments are for the platform to work out. */
function saveLive({ $segments: _, ...values }: CustomerProfile): Promise<unknown> {
  const path = `${data.refs()?.profiles}/data`;
  const written = new Promise((done, failed) => new Database().expose().update(path, values, done, false, failed));
  return within(PATIENCE, written);
}

/** The profile counts as saved whatever happens here. */
async function saveInAccount({ displayName, photoURL, email }: CustomerProfile, alsoEmail: boolean): Promise<void> {
  const account = !auth.user?.isNewFakeSystem && firebase.init().auth().currentUser;
  if (!account) return;
  try {
    await account.updateProfile({ displayName, photoURL });
  } catch (failure) {
    console.warn('The account keeps its old name and photo.', failure);
    return;
  }
  vue.force_rerender(); // the account changes in place, which no binding notices
  if (!alsoEmail || !email) return;
  const address = fixEmailDomain(email) + getDomain(); // as each sign-in asks for it
  account.updateEmail(address).catch((failure) => console.log('UpdateEmail Error', failure));
}
