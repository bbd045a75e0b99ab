import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import { servePage } from '../../../../journeys/support/unit/hosted-page';

await servePage();
const { auth } = vrel.firebase;
const created = { uid: 'guest1', token: 'token-1' };
const refused = { error: true, errorMsg: 'Full' };

beforeEach(async () => {
  Object.assign(auth, {
    user: null,
    newFakeUserLoaded: false,
    login_check_done: true,
    getData: vi.fn(),
    signIn: vi.fn(),
  });
  fqdn = 'demo.vrelhaven.example';
  $('.popup-classic').remove();
  localStorage.clear();
  await new Promise<void>((done) => auth.secrets.forget([''], done));
});

const popup = () => $('.popup-classic');

/** Lets the platform answer the attempts one by one; nothing is a lost connection. */
function answer(...replies: (object | undefined)[]) {
  const calls = fakeServers(({ url }) => {
    if (!url.endsWith('CreateTemporaryUser')) return [200, {}];
    const reply = replies.shift();
    return reply && [200, reply];
  });
  const sentTo = (target: string) => () => calls.filter(({ url }) => url.endsWith(target)).map(({ fields }) => fields);
  return { attempts: sentTo('CreateTemporaryUser'), reports: sentTo('ErrorHandler/Set') };
}

test('all who ask at the same time share one temporary user, whose live data starts once', async () => {
  const { attempts } = answer(created, created);
  const asking = [vi.fn(), vi.fn(), vi.fn()];
  for (const callback of asking) auth.create_fake_user(callback);
  await expect.poll(() => asking.map(({ mock }) => mock.calls.length)).toEqual([1, 1, 1]);
  expect(attempts()).toHaveLength(1);
  const [{ username, pw }] = attempts();
  expect(username).toMatch(/^temporaryuser\.[a-z0-9]{50}@guests\.vrelhaven\.example\.com\.vrelhaven\.demo$/);
  expect(pw).toMatch(/^[a-z0-9]{20}$/);
  expect(auth.user).toMatchObject({ uid: 'guest1', email: username.replace('.com.vrelhaven.demo', '') });
  expect([auth.isNewFakeUser(), auth.isRealUser(), auth.currentUser()?.email]).toEqual([true, false, auth.user?.email]);
  expect(auth.getData).toHaveBeenCalledTimes(1);

  auth.user = null; // the next start
  localStorage.clear(); // phones do so when they run out of room
  const again = vi.fn();
  auth.create_fake_user(again);
  expect(again).toHaveBeenCalled();
  expect([auth.currentUser()?.uid, attempts().length]).toEqual(['guest1', 1]);
});

test('a creation that fails is tried four times and shown; whoever waited tries for itself', async () => {
  const { attempts, reports } = answer(refused, refused, undefined, undefined, refused, created);
  const [first, second] = [vi.fn(), vi.fn()];
  auth.create_fake_user(first);
  auth.create_fake_user(second);
  await expect.poll(() => second.mock.calls.length).toBe(1);
  expect(first).not.toHaveBeenCalled();
  expect(new Set(attempts().map(({ username }) => username)).size).toBe(6);
  expect(reports().map(({ error_type }) => error_type)).toEqual([
    'MOBILE Failed Creating Temporary User (0) | null',
    'MOBILE Failed Creating Temporary User (1) | null',
    'MOBILE Failed Creating NewFakeUserSystem-User (2) | null',
    'MOBILE Failed Creating NewFakeUserSystem-User (3) | null',
    'MOBILE Failed Creating Temporary User (0) | null',
  ]);
  for (const { pw } of attempts()) expect(JSON.stringify(reports())).not.toContain(pw);

  expect(popup().find('.title').text()).toBe('Sorry');
  popup().find('.btns .info').trigger('click');
  expect(first).toHaveBeenCalledTimes(1);
  expect(popup()).toHaveLength(0);
});

test.each([
  ['a dead line', undefined, ['Retry']],
  ['a refusal', refused, ['Retry', 'Reload']],
])('%s leaves only ways out that lead somewhere', async (_, reply, ways) => {
  answer(...Array(4).fill(reply));
  auth.create_fake_user();
  await expect.poll(() => Array.from(popup().find('.btns a'), (button) => button.textContent)).toEqual(ways);
});

test('a silent caller hears nothing of a failure, and one who tries again sees it again', async () => {
  const { attempts } = answer(...Array(12).fill(refused));
  auth.create_fake_user(undefined, true);
  await expect.poll(() => attempts().length).toBe(4);
  expect(popup()).toHaveLength(0);
  auth.create_fake_user();
  await expect.poll(() => popup().length).toBe(1);
  popup().find('.btns .info').trigger('click');
  await expect.poll(() => attempts().length).toBe(12);
  await expect.poll(() => popup().find('.title').text()).toBe('Sorry');
});

test('a temporary user of an older build signs in at the hosted service', async () => {
  const calls = fakeServers();
  auth.secrets.set('localUser.fb_temp', 'temporaryuser.a@old.example:::secret');
  vrel.storage.set('localUser.fb_temp2', 'old');
  const callback = vi.fn();
  auth.create_fake_user(callback);
  const attempt = () => vi.mocked(auth.signIn).mock.lastCall?.[0];
  await expect
    .poll(attempt)
    .toMatchObject({ account: 'existing', args: { email: 'temporaryuser.a@old.example', pass: 'secret' } });
  auth.user = { uid: 'old', email: 'temporaryuser.a@old.example' };
  vi.spyOn(auth, 'getToken').mockImplementation((done) => done('token'));
  attempt()?.hook?.[1]();
  await expect.poll(() => callback.mock.calls.length).toBe(1);
  expect(calls.map(({ url }) => url)).toEqual(['http://demo.vrelhaven.example/api/AppUser/Insert']);
});

test('after an account that the service has signed out, a temporary user gets live data: a new one or the last', async () => {
  answer(created, { uid: 'guest2', token: 'token-2' });
  const live: unknown[] = [];
  auth.getData = () => live.push(auth.user?.uid);
  const order = () => new Promise<void>((done) => auth.create_fake_user(done));
  const signIn = () => {
    auth.user = { uid: 'mira', email: 'mira@example.com' };
    auth.finalizeLogin();
  };
  await order();
  signIn();
  auth.user = null;
  await order();

  signIn();
  auth.secrets.set('fbt.mira', 'token-of-mira');
  await new Promise<void>((done) => auth.endTemporaryUser(done));
  expect([auth.user, auth.secrets.get('fbt.mira')]).toMatchObject([{ uid: 'mira' }, 'token-of-mira']);
  expect(vrel.storage.get('localUser.fb_temp2')).toBe('');
  auth.user = null;
  await order();
  expect(live).toEqual(['guest1', 'mira', 'guest1', 'mira', 'guest2']);
});

test('a temporary user who has logged out orders as a new one', async () => {
  answer(created, { uid: 'guest2', token: 'token-2' });
  await new Promise<void>((done) => auth.create_fake_user(done));
  await new Promise<void>((done) => auth.logout(done));
  expect(auth.user).toBeNull();
  await new Promise<void>((done) => auth.create_fake_user(done));
  expect(auth.user).toMatchObject({ uid: 'guest2' });
});
