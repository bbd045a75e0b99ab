import { deferredScripts } from '../../../library/core/deferred-scripts';
import { auth } from '../../../library/identity/auth';
import { firebase } from '../../../library/identity/firebase';
import { btn } from '../../../library/ui/elements/button';
import { popup } from '../../../library/ui/popup';
import { escapeHtml } from '../../../pure/escape-html';
import { parseJson } from '../../../pure/json';
import { signIn } from './authenticate';
import { type Failure, showSignInFailure } from './failure';

const PENDING = 'link_this_account';

/** Somebody came back from another service with an address whose account signs in differently. */
export interface Conflict extends Failure {
  customData: { email: string };
}

/** Keeps the proof of that service until its owner has signed in the old way, and offers that way. */
export function offerLink(conflict: Conflict): void {
  const { email } = conflict.customData;
  const proof = deferredScripts.now('client').proofIn(conflict);
  if (proof) auth.secrets.set(PENDING, JSON.stringify({ ...proof, email }));
  const useOldWay = ([method]: string[]): void => {
    if (method === 'password') loader.stop();
    else signIn({ provider: auth.helpers.getByDomain(method) ?? method });
  };
  const login = btn('button-no-bg success', label('login_manually'), () => {
    loader.start();
    firebase.init().auth().fetchSignInMethodsForEmail(email).then(useOldWay, showSignInFailure);
  });
  popup.classic(label('failed'), escapeHtml(conflict.message), true, [login]);
}

/** From now on that service leads into the account too. Anybody else who signs in leaves the proof where it is. */
export function check_for_links(): void {
  const { email, ...proof } = parseJson(auth.secrets.get(PENDING));
  const account = firebase.init().auth().currentUser;
  if (!email || !account || plain(email) !== plain(account.email)) return;
  auth.secrets.forget([PENDING]);
  const credential = deferredScripts.now('client').credentialOf(proof);
  if (!credential) return;
  const close = btn('button-no-bg success', label('close'));
  account.linkWithCredential(credential).then(
    () => popup.classic(label('thank_you'), label('account_successfully_connected'), false, [close]),
    (failure) => console.warn('The other service was not connected.', failure),
  );
}

const plain = (email: string | null): string => fixEmailDomain(email).toLowerCase();
