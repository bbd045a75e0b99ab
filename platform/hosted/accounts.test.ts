/*
 * Runs the Firebase auth client against a started service, to check that its replies lead to the
 * users, events and error codes that an app gets from that client. Each test connects clients of
 * its own and acts through them, and reaches into the accounts of the service to prepare a state
 * or to check what was stored. The tests follow a customer through registration and deletion,
 * through failures, through custom tokens and through the linking of other providers.
 */
import firebase from 'firebase/compat/app';
import 'firebase/compat/auth';
import { expect, onTestFinished, test } from 'vitest';
import { CONFIG, startService } from '../../journeys/support/hosted-client';
import type { HostedService } from './service';

const EMAIL = 'mira.keller@example.com.com.vrelhaven.demo';
const { EmailAuthProvider, FacebookAuthProvider, GoogleAuthProvider } = firebase.auth;

/** A device of its own, with the interface that the app uses. */
function connect({ port }: HostedService): firebase.auth.Auth {
  // The random name gives each call an app with its own current user. Under one shared name, two
  // connections would not be separate.
  const app = firebase.initializeApp(CONFIG, crypto.randomUUID());
  const auth = app.auth();
  (auth as any).useEmulator(`http://localhost:${port}`, { disableWarnings: true }); // its types lack the option
  onTestFinished(async () => {
    await auth.signOut();
    await app.delete();
  });
  return auth;
}

/**
 * Success becomes a text too, so that an attempt which should have failed shows up in the
 * comparison.
 */
const codeOf = (attempt: Promise<unknown>): Promise<string> =>
  attempt.then(
    () => 'no failure',
    (error) => error.code,
  );

test('a customer registers, signs in and out, changes the account and deletes it', async () => {
  const service = await startService();
  const auth = connect(service);
  const seen: unknown[] = [];
  auth.onAuthStateChanged((user) => seen.push(user?.email ?? null));

  // Registered in capitals and expected in lower case, as accounts store an address.
  const { user } = await auth.createUserWithEmailAndPassword(EMAIL.toUpperCase(), 'harbour');
  expect(user).toMatchObject({ email: EMAIL, emailVerified: false, displayName: null });
  expect(user?.uid).toMatch(/^[A-Za-z0-9]{20,}$/);
  await user?.updateProfile({ displayName: 'Mira', photoURL: 'http://x.localhost/mira.png' });
  await user?.updatePassword('new harbour');
  await user?.updateEmail(`new.${EMAIL}`);
  // Set in the service, as none of the client's requests here can do it, and after updateEmail,
  // which resets it to false.
  service.accounts.update(String(user?.uid), { emailVerified: true });
  await auth.signOut();

  await auth.signInWithEmailAndPassword(`new.${EMAIL}`, 'new harbour');
  const again = auth.currentUser;
  expect(again).toMatchObject({ uid: user?.uid, displayName: 'Mira', emailVerified: true });
  expect(again?.providerData).toMatchObject([{ providerId: 'password', email: `new.${EMAIL}` }]);
  // The argument true forces a refresh, so this token comes from the refresh request and not from
  // the sign-in.
  expect(service.accounts.verify(await again?.getIdToken(true))).toBe(user?.uid);
  expect(await auth.fetchSignInMethodsForEmail(`new.${EMAIL}`)).toEqual(['password']);
  await again?.delete();
  expect(service.accounts.find(user?.uid)).toBeUndefined();
  // The client reports a change of user, not of profile, password or address: nobody at first, the
  // registration, the sign-out, the second sign-in and the deletion.
  expect(seen).toEqual([null, EMAIL, null, `new.${EMAIL}`, null]);
});

test('failures have the codes that the app shows', async () => {
  const service = await startService();
  const auth = connect(service);
  service.accounts.create({ email: EMAIL, password: 'harbour' });
  const register = (email: string, password = 'harbour') =>
    codeOf(auth.createUserWithEmailAndPassword(email, password));
  const signIn = (email: string, password = 'harbour') => codeOf(auth.signInWithEmailAndPassword(email, password));
  expect(await register(EMAIL)).toBe('auth/email-already-in-use');
  expect(await register('mira')).toBe('auth/invalid-email');
  // Five characters, one fewer than the least that accounts accept.
  expect(await register('other@example.com', '12345')).toBe('auth/weak-password');
  expect(await signIn(EMAIL, 'other')).toBe('auth/wrong-password');
  expect(await signIn('mira')).toBe('auth/invalid-email');
  expect(await signIn('nobody@example.com')).toBe('auth/user-not-found');
  expect(await codeOf(auth.signInWithCustomToken('none'))).toBe('auth/invalid-custom-token');
  service.setDown(true);
  expect(await signIn(EMAIL)).toBe('auth/network-request-failed');
  service.setDown(false);
  expect(await signIn(EMAIL)).toBe('no failure');
  service.reset();
  // The client still holds its refresh token, but the service no longer knows the customer. The
  // refusal makes the client drop its user, without a call of signOut.
  expect(await codeOf(Promise.resolve(auth.currentUser?.getIdToken(true)))).toBe('auth/user-token-expired');
  expect(auth.currentUser).toBe(null);
});

test('a custom token signs in the customer whom it names', async () => {
  const service = await startService();
  const { uid } = service.accounts.create({ email: EMAIL });
  const auth = connect(service);
  const known = await auth.signInWithCustomToken(service.accounts.customToken(uid));
  expect(known.user).toMatchObject({ uid, email: EMAIL });
  // No account has this uid yet, so the sign-in creates one and says so.
  const fresh = await auth.signInWithCustomToken(service.accounts.customToken('newcomer'));
  expect(fresh.additionalUserInfo?.isNewUser).toBe(true);
  expect(service.accounts.find('newcomer')).toBeDefined();
});

test('accounts of other providers sign in by themselves and can be linked', async () => {
  const service = await startService();
  const auth = connect(service);
  // The service reads the id, address and name of the person from this JSON. The plain text of the
  // next credential gives no address, so linking it can't clash with one.
  const google = GoogleAuthProvider.credential(JSON.stringify({ sub: 'g-1', email: EMAIL, name: 'Mira' }));
  const facebook = FacebookAuthProvider.credential('f-1');
  const { user } = await auth.signInWithCredential(google);
  expect(user).toMatchObject({ email: EMAIL, displayName: 'Mira' });
  await user?.linkWithCredential(facebook);
  // This goes out as a registration with an ID token. The address is the account's own already, so
  // it doesn't count as taken.
  await user?.linkWithCredential(EmailAuthProvider.credential(EMAIL, 'harbour'));
  // The password comes first, then the identities in the order in which they were linked.
  expect(await auth.fetchSignInMethodsForEmail(EMAIL)).toEqual(['password', 'google.com', 'facebook.com']);
  expect((await auth.signInWithCredential(facebook)).user?.uid).toBe(user?.uid);

  // An unknown identity with the address of an existing account: it must neither enter that
  // account nor create a second one.
  const stranger = FacebookAuthProvider.credential(JSON.stringify({ sub: 'f-2', email: EMAIL }));
  expect(await codeOf(auth.signInWithCredential(stranger))).toBe('auth/account-exists-with-different-credential');
  const other = await auth.createUserWithEmailAndPassword(`other.${EMAIL}`, 'harbour');
  // The signed-in customer is now the other one, while the Google identity g-1 still belongs to
  // the first.
  expect(await codeOf(Promise.resolve(other.user?.linkWithCredential(google)))).toBe('auth/credential-already-in-use');
});
