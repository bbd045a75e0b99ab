import { failedState } from '../../../pure/failed-request';
import { TEMPORARY } from '../../../pure/rows/customer';
import { TEMPORARY_MAIL_DOMAIN } from '../../../pure/settings';
import { ask } from '../../server/ask';
import { btn } from '../../ui/elements/button';
import { secrets } from './secrets';
import { serverTokenOf, TEMPORARY_LOGIN, TEMPORARY_UID } from './stored';

const TARGET = 'AppUser/CreateTemporaryUser';
const RETRIES = 3;

let isCreatingNewUser = false;
/** Callers who came meanwhile. When it fails, each tries for itself and learns of its own failure. */
const waiting: (() => void)[] = [];

/**
 * Makes sure that there is a customer, then calls back. Whoever orders without an account becomes a temporary user.
 * A failure is shown, unless `silent`.
 */
export function create_fake_user(callback?: (() => void) | null, silent = false): void {
  const done = (): void => callback?.();
  ensureUser(done, () => {
    if (silent !== true) showFailure(done);
  });
}

function ensureUser(done: () => void, failed: () => void): void {
  if (isThere()) {
    done();
    return;
  }
  // Another window of the app may have made one.
  secrets.load(() => {
    if (isThere()) done();
    else if (secrets.get(TEMPORARY_LOGIN)) signInOlder(done);
    else if (isCreatingNewUser) waiting.push(() => ensureUser(done, failed));
    else {
      isCreatingNewUser = true;
      create(done, failed);
    }
  });
}

const isThere = (): boolean => !!vrel.firebase.auth.user || vrel.firebase.auth.isNewFakeUser();

/** Temporary users of older builds have an account at the hosted service. */
function signInOlder(done: () => void): void {
  const { auth } = vrel.firebase;
  const [email, pass] = secrets.get(TEMPORARY_LOGIN).split(':::');
  auth.callbacks.loggedIn.callback = () => auth.save_new_user(false, done);
  auth.authenticate('signInWithEmailAndPassword', { email, pass }, undefined, () => {}, true, true, false);
}

function create(done: () => void, failed: () => void, attempt = 0): void {
  const username = `${TEMPORARY}${tools.rand_string(50)}@${TEMPORARY_MAIL_DOMAIN}`.toLowerCase();
  const password = tools.rand_string(20).toLowerCase();

  const goOn = (step: () => void): void => {
    isCreatingNewUser = false;
    step();
    for (const other of waiting.splice(0)) other();
  };
  const retry = (what: string, error: unknown): void => {
    const message = JSON.stringify({ error, username });
    vrel.errorHandler.log(`Failed Creating ${what} (${attempt}) | ${platform}`, username, '', message);
    if (attempt < RETRIES) create(done, failed, attempt + 1);
    else goOn(failed);
  };

  ask({
    target: TARGET,
    fields: { username: username + getDomain(), pw: password },
    answered(reply) {
      if (reply?.error === true || !reply?.token) {
        retry('Temporary User', reply?.errorMsg);
        return;
      }
      secrets.set(serverTokenOf(reply.uid), reply.token);
      secrets.set(TEMPORARY_LOGIN, `${username}:::${password}`);
      secrets.set(TEMPORARY_UID, reply.uid);
      vrel.storage.set(TEMPORARY_UID, reply.uid);
      // In its turn behind the writing: a page that is left at once must not lose the guest.
      secrets.load(() => goOn(() => ensureUser(done, failed)));
    },
    failed: (request) => retry('NewFakeUserSystem-User', failedState(request, TARGET)),
  });
}

function showFailure(done: () => void): void {
  loader.stop();
  const retry = btn('info', label('retry'), () => {
    const wait = vrel.popup.just_a_moment();
    const then = (step: () => void) => (): void => {
      vrel.popup.close(wait);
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
  vrel.popup.classic(label('sorry'), label('mobile_create_fake_user_error'), false, [retry, reload]);
}
