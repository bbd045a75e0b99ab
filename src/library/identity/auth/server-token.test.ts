/*
 * Follows a server token from the proof of sign-in to the stored secret, with the hosted service
 * and the platform's servers faked. `getToken` answers from the secrets if it can; otherwise it
 * shares one exchange per customer with `renewToken`. The numbered proofs show which request used
 * which.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';

const { auth } = vrel.firebase;
let idTokens = 0;
const getIdToken = vi.fn(async () => `proof-${++idTokens}`);
const tooEarly = { result: 'This token has been issued in the future' };

beforeEach(async () => {
  idTokens = 0;
  vrel.firebase.fb = { auth: () => ({ currentUser: { getIdToken, email: 'mira@example.com' } }) } as any;
  auth.user = { uid: 'mira', email: 'mira@example.com' };
  // A token left by an earlier test would be answered at once, without a request.
  await new Promise<void>((done) => auth.secrets.forget([''], done));
});

const ask = () => new Promise((resolve, reject) => auth.getToken(resolve, reject));
const renew = () => new Promise((resolve, reject) => auth.renewToken(resolve, reject));

test('a token is fetched once, whoever asks meanwhile, and then there at once', async () => {
  const calls = fakeServers(() => [200, { token: 'token-1' }]);
  expect(await Promise.all([ask(), ask()])).toEqual(['token-1', 'token-1']);
  const callback = vi.fn();
  auth.getToken(callback);
  // No await comes before this: a stored token reaches the callback during the call itself.
  expect(callback).toHaveBeenCalledWith('token-1');
  expect(calls).toHaveLength(1);
  expect(calls[0]).toMatchObject({
    url: expect.stringContaining('/api/__TOKENIZER__/AppUser/Get'),
    fields: { token: 'proof-1', uid: 'mira' },
    headers: { Authorization: 'Bearer ' },
    timeout: 15000,
  });
  // `true` makes the service issue a new proof instead of handing out its cached one.
  expect(getIdToken).toHaveBeenCalledWith(true);
});

test('a refused token is replaced, but never that of a temporary user', async () => {
  const calls = fakeServers(() => [200, { token: 'token-2' }]);
  auth.secrets.set('fbt.mira', 'refused');
  expect(await Promise.all([renew(), renew()])).toEqual(['token-2', 'token-2']);
  expect(await ask()).toBe('token-2');
  auth.user = { uid: 'guest', email: 'temporaryuser.a@b.example', isNewFakeSystem: true };
  auth.secrets.set('fbt.guest', 'refused');
  // The refusal comes before any exchange, so the request count stays at one and the stored token
  // is untouched.
  await expect(renew()).rejects.toThrow();
  expect(await ask()).toBe('refused');
  expect(calls).toHaveLength(1);
});

test('everyone who waits learns of a failure, and the next call tries again', async () => {
  // An answer with neither a token nor the message about the future ends the exchange without
  // another try. Both callers share that failure, and the finished exchange is removed, so the
  // third call sends its own request.
  const answers: any[] = [{}, { token: 'token-3' }];
  fakeServers(() => [200, answers.shift()]);
  const results = await Promise.allSettled([ask(), ask()]);
  expect(results.map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  expect(await ask()).toBe('token-3');
  vrel.firebase.fb = { auth: () => ({ currentUser: null }) } as any;
  // Another uid, because the token just stored for "mira" would be answered without looking at the
  // account.
  auth.user = { uid: 'ben', email: '' };
  await expect(ask()).rejects.toThrow('Nobody is signed in.');
});

test('a customer who has signed out meanwhile leaves no token behind', async () => {
  fakeServers(() => {
    // Signs out while the request is under way. The caller still gets the token, but it isn't
    // stored, since the uid no longer matches.
    auth.user = null;
    return [200, { token: 'late' }];
  });
  await ask();
  expect(auth.secrets.get('fbt.mira')).toBe('');
});

test('while the platform’s clock is late it is asked every 2 s with a fresh proof, at most 15 times', async () => {
  vi.useFakeTimers();
  const calls = fakeServers(() => [200, tooEarly]);
  const failed = vi.fn();
  auth.getToken(() => {}, failed);
  // Tries leave at 0 and 2000 ms, and the third would follow at 4000. The fifteenth leaves at
  // 28000 and the failure comes after one more pause, well within the minute added below.
  await vi.advanceTimersByTimeAsync(3999);
  expect(calls.map(({ fields }) => fields.token)).toEqual(['proof-1', 'proof-2']);
  await vi.advanceTimersByTimeAsync(60_000);
  expect([calls.length, failed.mock.calls.length]).toEqual([15, 1]);
  vi.useRealTimers();
});
