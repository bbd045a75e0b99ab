/*
 * Checks how a customer is named and pictured, and which sign-in services count as theirs. The
 * helpers read `auth.user`, `username` and the app's settings anew on each call, so every
 * expectation depends on the assignments just before it.
 */
import { beforeEach, expect, test } from 'vitest';

const { auth } = vrel.firebase;
const { helpers } = auth;

beforeEach(() => {
  auth.user = null;
  username = '';
});

const google = { providerId: 'google.com', displayName: 'Mira G.' };
const email = { providerId: 'password', displayName: 'Other' };

// "No name" as a display name counts as none. The Google account then supplies one, while the
// password account's "Other" is passed over for the session's "A & B". Only the answer with a note
// is escaped, since it is markup.
test.each<[user: object | null, session: string, name: string, noted: string, hasName: boolean]>([
  [{ displayName: '<b>Mira</b>' }, '', '<b>Mira</b>', '&lt;b&gt;Mira&lt;/b&gt;', true],
  [{ displayName: 'No name', providerData: [google] }, 'kitchen', 'Mira G.', 'Mira G.', true],
  [{ displayName: 'No name', providerData: [email] }, 'A & B', 'A & B', 'A &amp; B <u>Is this your name?</u>', false],
  [null, '', 'No name', 'No name <u>Update your name</u>', false],
])('%j in the session "%s" is called "%s"', (user, session, name, noted, hasName) => {
  auth.user = user && { uid: 'mira', email: '', ...user };
  username = session;
  expect(helpers.getName()).toBe(name);
  expect(String(helpers.getName(true)).replace(' class="f-10"', '')).toBe(noted);
  expect(helpers.getName(false, true)).toBe(hasName);
});

test('knows by which services the customer signs in', () => {
  expect([helpers.isUserOnlyEmail(), helpers.has('google.com')]).toEqual([true, false]);
  auth.user = { uid: 'mira', email: '', providerData: [email, google] };
  expect([helpers.isUserOnlyEmail(), helpers.has('google.com')]).toEqual([false, true]);
  // Plain objects inherit "constructor", so a lookup beyond the table's own keys would find a
  // function here.
  expect(
    ['google.com', 'facebook.com', 'twitter.com', 'apple.com', 'constructor'].map((id) => helpers.getByDomain(id)),
  ).toEqual(['GoogleAuthProvider', 'FacebookAuthProvider', 'TwitterAuthProvider', undefined, undefined]);
});

test("shows the customer's photo, the app's picture for those without one, or the built-in one", () => {
  $basedir = '/app/';
  // Each step adds a source that outranks the one before.
  expect(helpers.getPhoto()).toBe('/app/media/image/noprofile3.png?v2');
  global_settings.appflow_default_profile_pic = '/guest.png';
  expect(helpers.getPhoto()).toBe('/guest.png');
  auth.user = { uid: 'mira', email: '', photoURL: '/mira.png' };
  expect(helpers.getPhoto()).toBe('/mira.png');
});
