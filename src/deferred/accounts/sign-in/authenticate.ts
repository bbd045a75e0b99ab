import { deferredScripts } from '../../../library/core/deferred-scripts';
import { auth } from '../../../library/identity/auth';
import { firebase } from '../../../library/identity/firebase';
import { errorHandler } from '../../../library/server/error-reports';
import { REVIEW_ACCOUNTS } from '../../../pure/deployment';
import type { Unset } from '../../../pure/nothing';
import { isTemporaryAddress } from '../../../pure/rows/customer';
import { type Failure, showSignInFailure } from './failure';
import { type LoginHook, ownHook } from './login-hook';
import { prepareMigration } from './migration';

export const BY_PASSWORD = 'signInWithEmailAndPassword';
const BY_TOKEN = 'signInWithCustomToken';

const RETRIES = 3;
const PAUSE = 2000;
const TAKEN = 'auth/email-already-in-use';
/** Asking again changes nothing about these. */
const FINAL = [
  'auth/invalid-email',
  TAKEN,
  'auth/user-not-found',
  'auth/user-disabled',
  'auth/weak-password',
  'auth/account-exists-with-different-credential',
  'auth/credential-already-in-use',
  'auth/invalid-credential',
  'auth/wrong-password',
];

/** One try to get in. */
export interface Attempt {
  /** By password, by a token, or the service of somebody else, to which the page is left. */
  provider: string;
  /** The address is without the app's suffix. */
  args?: { email?: string; pass?: string; token?: string } | Unset;
  /** Which account a password is meant for. Unless given, one that is missing is made. */
  account?: 'existing' | 'new';
  /** Runs when this attempt has succeeded, and for no other. */
  hook?: LoginHook;
  /** Deals with a registration that is refused, or a redirect that doesn't begin. */
  refused?: (failure?: Failure) => void;
  /** Deals with all other failures, which are else shown. */
  failed?: (failure: Failure) => void;
  /** The way back from another service, where the page has stayed meanwhile. */
  returned?: (() => void) | Unset;
}

interface Running extends Attempt {
  isGivenUp: boolean;
  /** Ends the attempt without a sign-in. */
  end(): void;
}

/**
 * Signs a customer in or up; a temporary user's orders come along. Success arrives like any other sign-in, at
 * `followSignIns`. Returns what gives the attempt up, though a request that is out can't be called back.
 */
export function signIn(attempt: Attempt): () => void {
  let dropHook = (): void => {};
  const running: Running = {
    ...attempt,
    isGivenUp: false,
    end() {
      dropHook();
      if (!running.isGivenUp) loader.stop();
    },
  };
  const begin = (): void => {
    if (running.isGivenUp) return;
    // Only now: the login check may bring back a remembered customer, which is a login too.
    dropHook = ownHook(attempt.hook);
    const before = auth.user?.uid;
    enter(running).then((uid) => {
      if (!uid) running.end();
      // The service tells only of changes.
      else if (uid === before) auth.finalizeLogin();
      // The account is made though nobody waits for it, and must not stay without what was typed for it.
      else if (running.isGivenUp && attempt.account === 'new' && auth.user?.uid === uid) attempt.hook?.[1]();
    });
  };
  const prepare = (): void => prepareMigration(begin, running.end);

  loader.start();
  auth.isLoggedIn(prepare, prepare);
  return () => {
    dropHook();
    running.isGivenUp = true;
  };
}

/** `signIn` as plug-ins call it. They set their hooks themselves. */
export function authenticate(
  provider: string,
  args?: Attempt['args'],
  successCallback?: (() => void) | Unset,
  errorCallback?: ((failure?: Failure) => void) | Unset,
  _no_verify_email?: unknown,
  dontCreateAccount?: boolean | Unset,
  createUserOnly?: boolean | Unset,
): void {
  const account = createUserOnly === true ? 'new' : dontCreateAccount === true ? 'existing' : undefined;
  signIn({ provider, args, account, refused: errorCallback || undefined, returned: successCallback });
}

const service = () => firebase.init().auth();

/** Each way in ends with the uid of whoever is signed in by it, or with nothing when it has failed. */
type Entered = Promise<string | undefined>;

async function enter(attempt: Running): Entered {
  const { email: typed = '', pass = '', token = '' } = attempt.args || {};
  try {
    if (attempt.provider === BY_TOKEN) return (await service().signInWithCustomToken(token)).user?.uid;
    if (attempt.provider !== BY_PASSWORD) return await redirect(attempt);
    const email = typed.trim(); // phones put a blank behind what they complete
    if (attempt.account === 'new') return await register(attempt, email, pass);
    return await usePassword(attempt, email.toLowerCase(), pass);
  } catch (failure) {
    if (!attempt.isGivenUp) (attempt.failed ?? showSignInFailure)(failure as Failure);
    return undefined;
  }
}

async function usePassword(attempt: Running, email: string, pass: string): Entered {
  try {
    return (await service().signInWithEmailAndPassword(email + getDomain(), pass)).user?.uid;
  } catch (error) {
    const { code, message } = error as Failure;
    errorHandler.log(`fb-auth error: ${code} -- ${platform}`, email + getDomain(), '', { code, message });
    const isReviewer = REVIEW_ACCOUNTS.some((account) => account.email === email && account.password === pass);
    if (code === 'auth/user-not-found' && (!attempt.account || isReviewer)) return register(attempt, email, pass);
    throw error;
  }
}

async function register(attempt: Running, email: string, pass: string): Entered {
  const address = email + getDomain();
  for (let tries = 0; !attempt.isGivenUp; tries++) {
    try {
      return (await service().createUserWithEmailAndPassword(address, pass)).user?.uid;
    } catch (error) {
      const { code = '', message } = error as Failure;
      const report = (what: string): void =>
        errorHandler.log(`Register Error ${what} | ${BY_PASSWORD} ${platform}`, address, code, { code, message });
      report(`(${tries})`);
      if (isTemporaryAddress(email) && code === TAKEN) {
        report('temp+email-already-in-use  => Logging in');
        return usePassword({ ...attempt, account: 'existing' }, email.toLowerCase(), pass);
      }
      if (tries && code === TAKEN) {
        // An earlier try may have made the account, and only its answer was lost.
        const made = await service()
          .signInWithEmailAndPassword(address, pass)
          .catch(() => undefined);
        if (made) return made.user?.uid;
      }
      if (FINAL.includes(code) || tries === RETRIES) return refuse(attempt, error as Failure);
      await new Promise((resolve) => setTimeout(resolve, PAUSE));
    }
  }
  return undefined;
}

/** A browser leaves the page here, and the login check of the next start takes over. */
async function redirect(attempt: Running): Entered {
  const provider = deferredScripts.now('client').providerOf(attempt.provider);
  if (!provider) throw new Error(`Nobody knows the provider "${attempt.provider}".`);
  // The browser's back button may bring the page back as it was left.
  window.addEventListener('pageshow', ({ persisted }) => persisted && attempt.end(), { once: true });
  try {
    await service().signInWithRedirect(provider);
  } catch (failure) {
    return refuse(attempt, failure as Failure);
  }
  const { user } = await service().getRedirectResult();
  if (user && attempt.returned) attempt.returned();
  return user?.uid;
}

function refuse(attempt: Running, failure: Failure): undefined {
  if (!attempt.refused) throw failure;
  if (!attempt.isGivenUp) attempt.refused(failure);
  return undefined;
}
