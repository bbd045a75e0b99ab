import { TEMPORARY_MAIL_DOMAIN } from '../../../pure/deployment';
import { failedState } from '../../../pure/failed-request';
import type { Unset } from '../../../pure/nothing';
import { oneAtATime } from '../../../pure/one-at-a-time';
import { TEMPORARY } from '../../../pure/rows/customer';
import { storage } from '../../core/storage';
import { ask } from '../../server/ask';
import { errorHandler } from '../../server/error-reports';
import { btn } from '../../ui/elements/button';
import { popup } from '../../ui/popup';
import { storedTemporaryUid } from './current-user';
import { secrets } from './secrets';
import { serverTokenOf, TEMPORARY_LOGIN, TEMPORARY_UID } from './stored';

const TARGET = 'AppUser/CreateTemporaryUser';
const RETRIES = 3;
/** How the hosted service says that what the device has stored opens no account. */
const GONE = ['auth/user-not-found', 'auth/wrong-password', 'auth/invalid-credential'];

/** Whether nothing has answered the last attempt. */
let isSilent = false;

/** Whoever comes second finds the user of the first. When that failed, each tries for itself. */
const inTurn = oneAtATime('temporary-user');

/**
 * Makes sure that there is a customer, then calls back. Whoever orders without an account becomes a temporary user.
 * A failure is shown, unless `silent`.
 */
export function create_fake_user(callback?: (() => void) | Unset, silent = false): void {
  const done = callback || ((): void => {});
  ensureUser(done, () => {
    if (silent !== true) showFailure(done);
  });
}

function ensureUser(done: () => void, failed: () => void): void {
  const { auth } = vrel.firebase;
  // A customer whom the hosted service remembers must not order as a new guest.
  if (auth.user) done();
  else auth.isLoggedIn(done, () => findUser(done, failed));
}

function findUser(done: () => void, failed: () => void): void {
  if (isThere()) {
    done();
    return;
  }
  inTurn((endTurn) => {
    const goOn = (): void => {
      endTurn();
      if (isThere()) done();
      else if (secrets.get(TEMPORARY_LOGIN)) signInOlder(done, failed);
      else failed();
    };
    // Another tab may have made one.
    secrets.load(() => (vrel.firebase.auth.user || isStored() ? goOn() : create(goOn)));
  });
}

const isThere = (): boolean => !!vrel.firebase.auth.user || vrel.firebase.auth.isNewFakeUser();
const isStored = (): boolean => !!secrets.get(TEMPORARY_LOGIN) || !!storedTemporaryUid();

/** Temporary users of older builds have an account at the hosted service. */
function signInOlder(done: () => void, failed: () => void): void {
  const { auth } = vrel.firebase;
  const [email, pass] = secrets.get(TEMPORARY_LOGIN).split(':::');
  auth.signIn({
    provider: 'signInWithEmailAndPassword',
    args: { email, pass },
    account: 'existing',
    hook: ['callback', () => auth.save_new_user(false, done, failed)],
    failed({ code = '' }) {
      isSilent = code === 'auth/network-request-failed';
      // The guest has typed no password and can mend none: nobody could ever order on this device again.
      if (GONE.includes(code)) auth.endTemporaryUser(() => findUser(done, failed));
      else failed();
    },
  });
}

/** Ends when the user is stored, where other tabs find it, or when the last attempt has failed. */
function create(ended: () => void, attempt = 0): void {
  const username = `${TEMPORARY}${random.string(50)}@${TEMPORARY_MAIL_DOMAIN}`.toLowerCase();
  const password = random.string(20).toLowerCase();

  const retry = (what: string, error: unknown): void => {
    const message = JSON.stringify({ error, username });
    errorHandler.log(`Failed Creating ${what} (${attempt}) | ${platform}`, username, '', message);
    if (attempt < RETRIES) create(ended, attempt + 1);
    else ended();
  };

  ask({
    target: TARGET,
    fields: { username: username + getDomain(), pw: password },
    answered(reply) {
      isSilent = false;
      if (reply?.error === true || !reply?.token) {
        retry('Temporary User', reply?.errorMsg);
        return;
      }
      const { uid, token } = reply;
      const user = {
        [TEMPORARY_LOGIN]: `${username}:::${password}`,
        [TEMPORARY_UID]: uid,
        [serverTokenOf(uid)]: token,
      };
      secrets.add(user, () => storage.set(TEMPORARY_UID, uid));
      // In its turn behind the writing: a page that is left at once must not lose the guest.
      secrets.load(ended);
    },
    failed(request) {
      isSilent = request.status === 0;
      retry('NewFakeUserSystem-User', failedState(request, TARGET));
    },
  });
}

function showFailure(done: () => void): void {
  loader.stop();
  const retry = btn('info', label('retry'), () => {
    const wait = popup.just_a_moment();
    const then = (step: () => void) => (): void => {
      popup.close(wait);
      step();
    };
    ensureUser(
      then(done),
      then(() => showFailure(done)),
    );
  });
  const reload = btn('danger', label('reload'), () => {
    loader.start();
    location.reload();
  });
  // Without a line a reload would end on the browser's error page.
  if (isSilent) popup.classic(label('sorry'), label('no_inet_text'), false, [retry]);
  else popup.classic(label('sorry'), label('mobile_create_fake_user_error'), false, [retry, reload]);
}
