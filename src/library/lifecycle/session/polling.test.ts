import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { type Call, fakeServers } from '../../../../journeys/support/unit/fake-servers';

const { polling, backend_user_types: session } = vrel.app;
const SESSION = { 'x-kesto-token1': 'a', 'x-kesto-token2': 'b', appData: '{}', fqdn: 'demo.vrelhaven.example' };
const CHANGED = { auth: ['ok'], status: 'changed', clientVersion: '8' };
const shown = vi.spyOn(session, 'selectUserType').mockReturnValue();
const logout = vi.spyOn(login, 'logout').mockReturnValue();

beforeEach(() => {
  vi.useFakeTimers();
  vi.clearAllMocks();
  localStorage.clear();
  document.body.replaceChildren();
  for (const [key, value] of Object.entries({ ...SESSION, clientVersion: '7' })) vrel.storage.set(key, value);
  login.setVars();
  Object.assign(app, { station_enabled: false, customer_enabled: true });
  Object.assign(polling, { is_polling: false, polling_interval: null, session: '' });
  vrel.whitelabel.active = false;
});
afterEach(() => void vi.useRealTimers());

type Reply = [number, unknown?] | undefined;
const wait = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

/** Returns what tells the endpoints that were asked. Downloads get the given replies in turn. */
function serve(poll: Reply, ...downloads: Reply[]): () => string[] {
  const nameOf = ({ url }: Call) => url.split('/').pop() as string;
  const calls = fakeServers((call) => {
    if (nameOf(call) === 'qkApi') return downloads.shift();
    return nameOf(call) === 'Poll' ? poll : [200, {}];
  });
  return () => calls.map(nameOf).filter((name) => name !== 'Set');
}

test('a change counts as known only when its content has come, and a failed download disturbs nobody', async () => {
  const asked = serve([200, CHANGED], [500], [200, { await: true }], [200, { colors: {} }]);
  vrel.modal.new('Comment', 'half typed');
  loader.start();
  polling.poll();
  polling.poll();
  await wait();
  expect(asked()).toEqual(['Poll', 'qkApi']);
  expect($('.popup-classic')).toHaveLength(0);

  await wait(60_000);
  expect([vrel.storage.get('clientVersion'), shown.mock.calls]).toEqual(['7', []]);
  await wait(5000);
  expect([vrel.storage.get('clientVersion'), shown.mock.calls]).toEqual(['8', [[true, false, true]]]);
  expect([$('.vrelModal').length, loader.isShown()]).toEqual([1, true]);
});

test.each<[until: string, answer: () => boolean]>([
  ['is free', () => true],
  ['fails', () => document.body.matches('(')],
])(
  'a plug-in holds new content back until it %s, and a station asks nothing more meanwhile',
  async (_until, answer) => {
    const asked = serve([200, CHANGED], [200, { colors: {} }]);
    let isFree = () => false;
    kesto_register_poll_dependency(() => isFree());
    app.station_enabled = true;
    polling.poll();
    await wait(61_000);
    expect(asked()).toEqual(['Poll']);
    isFree = answer;
    await wait(1000);
    expect([asked(), polling.is_polling]).toEqual([['Poll', 'qkApi'], false]);
    expect($('.kesto-toaster').text()).toContain('Synchronized');
  },
);

test('a station whose staff change while a plug-in holds content back goes on asking', async () => {
  const asked = serve([200, CHANGED]);
  kesto_register_poll_dependency(() => false);
  for (const station_enabled of [true, false, true]) {
    app.station_enabled = station_enabled;
    polling.poll();
    await wait(1500);
  }
  expect(asked()).toEqual(['Poll', 'Poll']);
});

test.each([
  ['comes once', false, ['Poll', 'Poll', 'qkApi']],
  ['stays out of a view that they have gone on to', true, ['Poll', 'Poll']],
])('what a plug-in has held back from a guest %s', async (_what, isVisiting, expected) => {
  const before = whitelabel;
  onTestFinished(() => {
    whitelabel = before;
  });
  const asked = serve([200, CHANGED], [200, {}], [200, {}]);
  let isFree = false;
  kesto_register_poll_dependency(() => isFree);
  for (const _poll of expected.slice(0, 2)) {
    polling.poll();
    await wait(100);
  }
  whitelabel = { data: {}, connect: { public: isVisiting } };
  isFree = true;
  await wait(2000);
  expect(asked()).toEqual(expected);
});

test.each([
  ['the same content disturbs nobody', 'red', false],
  ['other content is shown', 'blue', true],
])('the first poll after a login learns the version, and %s', async (_what, main, isShown) => {
  serve([200, CHANGED], [200, { colors: { main: 'red' } }], [200, { colors: { main } }]);
  vrel.storage.delete('clientVersion');
  app.station_enabled = true;
  session.getContent();
  await wait();
  shown.mockClear();
  polling.poll();
  await wait();
  expect([vrel.storage.get('clientVersion'), polling.is_polling]).toEqual(['8', false]);
  expect([shown.mock.calls.length > 0, $('.kesto-toaster').length > 0]).toEqual([isShown, isShown]);
});

test('a station keeps no right that its servers have taken away, and none of the station before it', async () => {
  kesto_register_entity('app', 'station_perms', 'perm');
  const granting = (perms: object): Reply => [200, { perm: { perms } }];
  const none: Reply = [200, { colors: {}, perm: null }];
  serve(undefined, granting({ perm_editOffers: 1, perm_reception: 1 }), granting({ perm_reception: 1 }), none, none);
  const rights: unknown[] = [];
  const download = async (isPolled: boolean): Promise<void> => {
    session.getContent(isPolled);
    await wait();
    rights.push(Object.keys(app.station_perms.perms ?? {}).join());
  };
  await download(false);
  await download(true);
  vrel.storage.set('localCache', '{"cats":{}}');
  await download(false); // the same staff synchronise, or choose a language
  vrel.storage.delete('localCache');
  await download(false);
  expect(rights).toEqual(['perm_editOffers,perm_reception', 'perm_reception', 'perm_reception', '']);
});

test('a slow download replaces nothing that a later one has brought, and ends all the same', async () => {
  const replies = [$.Deferred(), $.Deferred()];
  const asked = [...replies];
  vi.stubGlobal('ajax_qk', () => asked.shift());
  const takeIn = vi.spyOn(vrel.localCache, 'init');
  session.getContent();
  session.getContent(true, false, '8');
  replies[1].resolve({ colors: 'new' });
  replies[0].resolve({ colors: 'old' });
  vi.unstubAllGlobals();
  expect([takeIn.mock.calls, vrel.storage.get('clientVersion')]).toEqual([[[{ colors: 'new' }]], '8']);
  expect([shown.mock.calls.length, loader.isShown()]).toEqual([2, false]);
});

test('a login that has ended ends here too, also where the servers write its flag as a text', async () => {
  fakeServers(() => [200, { auth: [{}, '0'] }]);
  session.auth.verifyToken();
  await wait();
  expect(logout).toHaveBeenCalledOnce();
});

test.each([
  ["a guest who looks at the app's start view", true],
  ['a page that does not know yet who is logged in', false],
])('%s gets no download', async (_who, isGuest) => {
  const asked = serve([200, CHANGED]);
  vrel.whitelabel.active = isGuest;
  app.customer_enabled = isGuest;
  polling.poll();
  await wait();
  expect(asked()).toEqual(['Poll']);
});

test('a failed poll says nothing and has the tokens verified; no poll silences the next failure', async () => {
  const asked = serve([500, { error: 'Down' }]);
  polling.poll();
  expect(globalThis.$KESTO_NO_AJAX_ERROR).toBeFalsy();
  await wait(2000);
  expect([asked(), polling.is_polling]).toEqual([['Poll', 'VerifyToken'], false]);
  expect($('.popup-classic')).toHaveLength(0);
});

test('a reload that the servers ask for at each poll comes once, when nobody loses what they are typing', async () => {
  serve([200, { auth: ['ok'], status: 'reload' }]);
  const reload = vi.fn();
  vi.stubGlobal('location', { ...location, reload });
  globalThis.$KESTO_UNSAVED_CHANGES = true;
  for (const _ of [1, 2]) {
    polling.poll();
    await wait(5000);
  }
  expect(reload).not.toHaveBeenCalled();
  globalThis.$KESTO_UNSAVED_CHANGES = undefined;
  await wait(5000);
  vi.unstubAllGlobals();
  expect(reload).toHaveBeenCalledOnce();
});

test('without the realtime service an expired session ends within a minute, with the guest who has ordered in it', async () => {
  vrel.storage.set('localUser.fb_temp2', 'guest');
  serve([200, { auth: ['connection failed'] }]);
  const listen = vi.spyOn(vrel.firebase.database.prototype, 'get').mockReturnValue();
  vrel.app.userTypeIsRunning();
  vrel.app.userTypeIsRunning();
  await wait(60_000);
  expect(listen.mock.calls.map(([path]) => path)).toEqual(['hotel_sync/demo_vrelhaven_example']);
  expect([logout.mock.calls.length, vrel.storage.get('localUser.fb_temp2')]).toEqual([1, '']);
});

test.each([
  ['without a session keeps what it hears', '', ['news']],
  ['hears nothing more after the logout', 'a', []],
])('a page that has begun to listen %s', (_what, token, heard) => {
  const listen = vi.spyOn(vrel.firebase.database.prototype, 'get').mockReturnValue();
  Object.assign(app, { fb_polled: [] });
  vrel.firebase.data.listeners.polling = null;
  vrel.storage.set('x-kesto-token1', token);
  vrel.app.userTypeIsRunning();
  vrel.storage.delete('x-kesto-token1');
  const tell = listen.mock.lastCall?.[3] as (key: string, value: unknown) => void;
  tell('', { sync: { data: 'news' } });
  expect(app).toMatchObject({ fb_polled: heard });
});

test.each(['', 'of the next login'])('an expired session that finds the token "%s" ends nothing', async (token) => {
  serve([200, { auth: ['connection failed'] }]);
  polling.poll();
  vrel.storage.set('x-kesto-token1', token);
  await wait();
  expect([logout.mock.calls, polling.is_polling]).toEqual([[], false]);
});

test('when another tab logs somebody else in, the page starts anew, and drops the content that is on its way', async () => {
  const reload = vi.fn();
  vi.stubGlobal('location', { ...location, reload });
  const asked = serve([200, {}], [200, { colors: {} }]);
  session.init();
  vrel.app.userTypeIsRunning();
  vrel.storage.set('x-kesto-token1', 'of the same guest');
  polling.poll();
  vrel.storage.set('username', 'Ben');
  await wait();
  expect([asked(), shown.mock.calls, reload.mock.calls.length]).toEqual([['qkApi', 'Poll'], [], 1]);
  expect(JSON.parse(localStorage.app).customer_enabled).toBe(false);
  window.dispatchEvent(new StorageEvent('storage', { key: 'x-kesto-token1' }));
  await wait(2000);
  expect(reload).toHaveBeenCalledTimes(2);
  window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
  expect(reload).toHaveBeenCalledTimes(3);
  vi.unstubAllGlobals();
});

test.each([
  [500, 0],
  [401, 1],
])('a first download that fails with %i offers to try again, and logs out %i times', async (status, logouts) => {
  serve([200, { auth: ['connection failed'] }], [status, { error: 'No' }], [200, { colors: {} }]);
  session.getContent();
  await wait();
  expect([$('.popup-classic .title').text(), loader.isShown()]).toEqual(['Offline', false]);
  expect(logout).toHaveBeenCalledTimes(logouts);
  $('.popup-classic .kesto-btn').trigger('click');
  await wait();
  expect(shown).toHaveBeenCalledOnce();
});

const orderElsewhere = (order_status: string) =>
  Object.assign(orders, { 7: { 1: { 2: { _host: 'bakery_vrelhaven_example', order_status } } } });

test("at the group's start view a guest of a member stays logged in for as long as the member knows them", async () => {
  onTestFinished(() => void delete orders[7]);
  orderElsewhere('denied'); // nobody waits for it any more
  let known = 'ok';
  const calls = fakeServers(({ url }) => [200, { auth: [url.includes('//demo.') ? known : 'connection failed'] }]);
  fqdn = 'oldtown.vrelhaven.example';
  whitelabel = { data: {}, connect: { type: 2 } };
  polling.poll();
  await wait();
  expect([calls.length, logout.mock.calls]).toEqual([1, []]);
  known = 'connection failed';
  polling.poll();
  await wait();
  expect(logout).toHaveBeenCalledOnce();
});

test.each<[string, () => unknown]>([
  ["beside a station's session", () => vrel.storage.set('room', 'station')],
  ['who is filling a tray there', () => Object.assign(basket, { 7: { a: {} } })],
  ['who waits for an order there', () => orderElsewhere('sent')],
  ['whose session names no host', () => vrel.storage.delete('fqdn')],
])('a guest at another member %s is not logged out', async (_who, prepare) => {
  const asked = serve([200, { auth: ['connection failed'] }]);
  fqdn = 'bakery.vrelhaven.example';
  whitelabel = { data: {}, connect: { public: 1 } };
  prepare();
  polling.poll();
  await wait();
  for (const record of [basket, orders]) for (const key of Object.keys(record)) delete record[key];
  expect([asked(), logout.mock.calls]).toEqual([[], []]);
});

test.each([
  ['is on its way', []],
  ['is still being prepared', [[200, { await: true }]]],
])('content that %s when its guest goes on to another member of the group stays out of there', async (_what, first) => {
  serve(undefined, ...(first as Reply[]), [200, { colors: {} }]);
  const takeIn = vi.spyOn(vrel.localCache, 'init');
  takeIn.mockClear();
  session.getContent(true, false, '8');
  if (first.length) await wait();
  fqdn = 'bakery.vrelhaven.example';
  whitelabel = { data: {}, connect: { type: 2 } };
  await wait(5000);
  expect([takeIn.mock.calls, fqdn]).toEqual([[], 'bakery.vrelhaven.example']);
});
