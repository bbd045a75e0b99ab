import type { Unset } from '../../../pure/nothing';
import { ask } from '../../server/ask';
import { secrets } from './secrets';
import { serverTokenOf } from './stored';

const TRIES = 15;
const PAUSE = 2000;

/** Running exchanges by the customer's uid: whoever asks meanwhile gets the same result. */
const exchanges = new Map<string, Promise<string>>();

/** Calls back with the key by which the platform's servers know the customer. It is fetched once and kept. */
export function getToken(
  callback: (token: string) => void,
  errorCallback?: ((failure: unknown) => void) | Unset,
): void {
  const uid = vrel.firebase.auth.user?.uid ?? '';
  const token = secrets.get(serverTokenOf(uid));
  if (token) callback(token);
  else exchange(uid).then(callback, errorCallback || (() => {}));
}

/**
 * Fetches a new one in place of a token that was refused. Fails for a temporary user of the platform: its token came
 * with its creation and can't be had again, so it stays.
 */
export function renewToken(callback: (token: string) => void, errorCallback: (failure: unknown) => void): void {
  const { user } = vrel.firebase.auth;
  if (!user || user.isNewFakeSystem) errorCallback(new Error('The token of a temporary user can’t be renewed.'));
  else exchange(user.uid).then(callback, errorCallback);
}

function exchange(uid: string): Promise<string> {
  const running = exchanges.get(uid) ?? trade(uid).finally(() => exchanges.delete(uid));
  exchanges.set(uid, running);
  return running;
}

/** Trades a fresh proof of the sign-in for a server token. */
async function trade(uid: string): Promise<string> {
  const account = vrel.firebase.init().auth().currentUser;
  if (!account) throw new Error('Nobody is signed in.');
  for (let tries = 1; tries <= TRIES; tries++) {
    const { token, result } = await offer(await account.getIdToken(true), uid);
    if (token) {
      // After a sign-out nobody would take it away any more.
      if (vrel.firebase.auth.user?.uid === uid) secrets.set(serverTokenOf(uid), token);
      return token;
    }
    if (!String(result).includes('This token has been issued in the future')) break;
    console.warn('The clock of the platform is late. The server token is asked for again.');
    await new Promise((resolve) => setTimeout(resolve, PAUSE));
  }
  throw new Error('The platform gave no server token.');
}

function offer(token: string, uid: string): Promise<any> {
  return new Promise((answered, failed) => {
    const target = '__TOKENIZER__/AppUser/Get';
    ask({ target, fields: { token, uid }, auth: 'NO_AUTHENTICATION', timeout: 15000, retries: 3, answered, failed });
  });
}
