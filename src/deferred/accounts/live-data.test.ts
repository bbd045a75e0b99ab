import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { servePage } from '../../../journeys/support/unit/hosted-page';
import { deferredScripts } from '../../library/core/deferred-scripts';
import { askToLogOut } from './modal/logout';

const { accounts, database } = await servePage();
const { auth } = vrel.firebase;
const { update } = vrel.play.methods.bars.profile;
const PROFILE = 'user_data/profiles/mira/data';
const [email, displayName] = ['mira@example.com', 'Mira'];
accounts.create({ uid: 'mira', email: email + getDomain(), password: 'secret', displayName });
fqdn = 'demo.vrelhaven.example';
auth.secrets.set('fbt.mira', 'token');
const service = vrel.firebase.init().auth();
const enter = async () => {
  auth.user = (await service.signInWithEmailAndPassword(email + getDomain(), 'secret')).user;
};
await enter();

const start = (profile: object) =>
  new Promise<void>((loaded) => {
    database.write(PROFILE, profile);
    auth.callbacks.userDataLoaded.test = loaded;
    auth.getData();
  });

beforeEach(() => {
  auth.dropData();
  my_player_id = null;
  vrel.modal.closeAll();
});

test.each([
  [{ city: 'Bern' }, null, { email, displayName }],
  [{ phoneNumber: '1', displayName: 'No name' }, null, { displayName }],
  [{ email, displayName: '', PLAYER_ID: 'a;;b' }, 'c', { PLAYER_ID: 'a;;b;;c' }],
  [{ email, displayName, PLAYER_ID: 'a;;b' }, 'b', {}],
])('the profile %j on the device %s gets %j', async (profile, pushId, added) => {
  fakeServers();
  my_player_id = pushId;
  await start(profile);
  await new Promise<void>((saved) => update({}, false, saved)); // in its turn behind a repair
  expect(database.read(PROFILE)).toEqual({ ...profile, ...added });
});

test.each([
  ['Mira@example.com', { city: 'Bern' }],
  ['tom@example.com', {}],
])('a profile that was never saved gets what was typed for %s: %j', async (typedFor, added) => {
  fakeServers();
  const typed = { email: typedFor, displayName: 'M. K.', plz: '3000', city: 'Bern' };
  auth.secrets.set('typed_profile', JSON.stringify(typed));
  await start({ plz: '4000' });
  await new Promise<void>((saved) => update({}, false, saved)); // in its turn behind the repair
  expect(database.read(PROFILE)).toEqual({ email, displayName, plz: '4000', ...added });
  expect(auth.secrets.get('typed_profile') === '').toBe('city' in added);
});

test('orders come from the platform at each change, and a message is heard once', async () => {
  const row = { id_menu_cart: 5, id_order_group: 7, id_order: 9 };
  const calls = fakeServers(() => [200, { orders: [row] }]);
  const [changed, heard] = [vi.fn(), vi.fn()];
  kesto_register_on_orders_changed('test', changed);
  kesto_listen_on_message('tips', 'thank', heard);
  await start({ email, displayName });
  database.write('user_data/orders/mira/apps/demo_vrelhaven_example/0/orders', { changed: 'x', id_order_group: 7 });
  database.write('temp_user_data/messages/mira', { plugin_identifier: 'tips', action: 'thank', value: 2 });
  await expect.poll(() => changed.mock.lastCall).toEqual([7]);
  await expect.poll(() => database.read('temp_user_data/messages/mira')).toBeNull();
  expect([orders[5][7][9], calls.at(-1)?.fields.cacheId, heard.mock.calls]).toEqual([
    { ...row, _host: 'demo_vrelhaven_example' },
    'x',
    [[2]],
  ]);
});

test('where the hosted service is kept away, the platform is asked, and only news counts as a change', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'setTimeout', 'clearInterval', 'clearTimeout'] });
  const service = vrel.firebase.init().database();
  const changed = vi.fn();
  kesto_register_on_orders_changed('test', changed);
  const row = { id_menu_cart: 5, id_order_group: 7, id_order: 9, order_status: 'sent' };
  const calls = fakeServers(() => [200, { orders: [row] }]);
  const asked = () => calls.filter(({ url }) => url.endsWith('AppUser/Orders/Get')).length;
  service.goOffline();
  auth.getData();
  const seen = [];
  for (const order_status of ['sent', 'sent', 'running']) {
    row.order_status = order_status;
    await vi.advanceTimersByTimeAsync(30_000);
    seen.push([asked(), changed.mock.calls.flat(), orders[5][7][9].order_status]);
  }
  auth.dropData();
  await vi.advanceTimersByTimeAsync(60_000);
  vi.useRealTimers();
  service.goOnline();
  expect([seen, asked()]).toEqual([
    [
      [2, [undefined], 'sent'],
      [3, [undefined], 'sent'],
      [4, [undefined, 7], 'running'],
    ],
    4,
  ]);
});

test.each([
  ['beside a station, the orders are the customer’s own, and leave with them', 'station', undefined],
  ['in a room, they are those of the room, and stay', '12', 'a'],
  ['at a station, they are no guest’s of this device, and stay', 'station', 'a'],
])('%s', async (where, room, session) => {
  app.station_enabled = where.startsWith('at a station');
  const row = { id_menu_cart: 5, id_order_group: 7, id_order: 9, seat: '12' };
  const calls = fakeServers(() => [200, { orders: [row] }]);
  const stored = { 'x-kesto-token1': 'a', 'x-kesto-token2': 'b', appData: '{}', room };
  for (const [key, value] of Object.entries(stored)) vrel.cookie.set(key, value);
  await start({ email, displayName });
  const asked = () => calls.find(({ url }) => url.endsWith('AppUser/Orders/Get'));
  await expect.poll(asked).toBeDefined();
  expect(asked()?.headers['x-kesto-token1']).toBe(session);
  await expect.poll(() => Object.keys(orders)).toEqual(['5']);
  if (app.station_enabled) Object.assign(orders, { 5: { ...row, order_comment: null } }); // each order a row
  auth.dropData();
  expect(Object.keys(orders)).toEqual(session ? ['5'] : []);
  app.station_enabled = false;
  for (const key of Object.keys(stored)) vrel.cookie.delete(key);
});

test("a room's orders are followed also by a phone that has ordered nothing, and stay when it does", async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'setTimeout', 'clearInterval', 'clearTimeout'] });
  const row = { id_menu_cart: 5, id_order_group: 7, id_order: 9, order_status: 'sent' };
  fakeServers(() => [200, { orders: [row] }]);
  const stored = { 'x-kesto-token1': 'a', 'x-kesto-token2': 'b', appData: '{}', room: '12' };
  for (const [key, value] of Object.entries(stored)) vrel.cookie.set(key, value);
  const status = () => orders[5]?.[7]?.[9]?.order_status;
  auth.renewOrders();
  await vi.advanceTimersByTimeAsync(0);
  expect(status()).toBe('sent');
  row.order_status = 'running';
  await vi.advanceTimersByTimeAsync(30_000);
  expect(status()).toBe('running');
  for (const key of Object.keys(stored)) vrel.cookie.delete(key); // as at another member of the group
  auth.dropData();
  expect(status()).toBe('running');
  vi.useRealTimers();
});

test('without a line, the next customer gets no reply that was meant for the last one', async () => {
  fakeServers();
  await start({});
  kesto_prepare_for_offline('7', 'cache', { bookings: ['Spa'] }, 'spa');
  const kept = () =>
    new Promise<any>((read) => kesto_handle_offline('7', 'cache', read, () => read(null), null, null, 'spa'));
  await expect.poll(kept).toEqual({ bookings: ['Spa'] });
  auth.dropData();
  await expect.poll(kept).toBe(null);
});

test('in a group, orders at other members come from the tree, and each row knows its app', async () => {
  const row = (id_order: number, order_status: string) => ({
    id_menu_cart: 5,
    id_order_group: 7,
    id_order,
    order_status,
  });
  fakeServers(() => [200, { orders: [row(9, 'sent')] }]);
  vi.stubGlobal('whitelabel', { connect: { type: 2 } });
  const bakery = 'user_data/orders/mira/apps/bakery_example/0/orders';
  database.write(bakery, { changed: 'y', id_order_group: 7, 5: { 7: { 9: row(9, 'new'), 10: row(10, 'new') } } });
  await start({ email, displayName });
  const statuses = () =>
    Object.values(orders[5]).map((rows) => Object.values(rows).map((r) => `${r._host} ${r.order_status}`));
  await expect
    .poll(() => orders[5] && statuses())
    .toEqual([['bakery_example new', 'bakery_example new'], ['demo_vrelhaven_example sent']]);
  database.write(`${bakery}/5/7/9/order_status`, 'finished');
  await expect.poll(() => statuses()[0]).toEqual(['bakery_example finished', 'bakery_example new']);
  vi.unstubAllGlobals();
});

test("who signs out at another member than the room's leaves the room's orders, and none of their own", async () => {
  const row = (id_order: number) => ({ id_menu_cart: 5, id_order_group: id_order, id_order, order_status: 'sent' });
  fakeServers(() => [200, { orders: [row(1)] }]);
  vi.stubGlobal('whitelabel', { connect: { type: 2 } });
  const stored = { 'x-kesto-token1': 'a', 'x-kesto-token2': 'b', appData: '{}', room: '12', fqdn: 'hotel.example' };
  for (const [key, value] of Object.entries(stored)) vrel.cookie.set(key, value);
  for (const key of Object.keys(orders)) delete orders[key];
  const inRoom = { ...row(2), seat: '12', _host: 'hotel_example' };
  Object.assign(orders, { 5: { 2: { 2: inRoom } } });
  database.write('user_data/orders/mira/apps/hotel_example/0/orders', { changed: 'y', 5: { 3: { 3: row(3) } } });
  await start({ email, displayName });
  const groups = () => Object.keys(orders[5]);
  await expect.poll(groups).toEqual(expect.arrayContaining(['1', '3']));
  auth.dropData();
  expect(groups()).toEqual(['2']);
  for (const key of Object.keys(stored)) vrel.cookie.delete(key);
  vi.unstubAllGlobals();
});

test('a save reaches platform, realtime data and account; segments only the first', async () => {
  const calls = fakeServers();
  database.write(PROFILE, { email });
  await new Promise<void>((saved) => update({ displayName: 'Mira K.', $segments: { a: 1 } }, true, saved));
  expect(calls[0].fields).toMatchObject({ 'data[displayName]': 'Mira K.', 'data[$segments][a]': '1' });
  expect(database.read(PROFILE)).toEqual({ email, displayName: 'Mira K.' });
  expect(accounts.find('mira')?.displayName).toBe('Mira K.');
});

test.each(['', getDomain()])(
  'an account whose address changes keeps the ending of its app, given with "%s"',
  async (ending) => {
    fakeServers();
    const change = vi.spyOn(service.currentUser as NonNullable<typeof service.currentUser>, 'updateEmail');
    await new Promise<void>((saved) => update({ email: email + ending }, true, saved, false, true));
    expect(change.mock.lastCall).toEqual([email + getDomain()]);
  },
);

test('a save that waits is dropped when its customer goes, and one that the realtime data refuses has failed', async () => {
  const calls = fakeServers();
  const saved = vi.fn();
  const save = (failed?: () => void) => update({ city: 'Basel' }, false, saved, false, false, failed);
  const waiting = new Promise<void>(save);
  auth.user = { uid: 'tom', email: 'tom@example.com' }; // the service still has Mira, and keeps her out of his data
  await waiting;
  expect(calls).toEqual([]);

  auth.secrets.set('fbt.tom', 'token');
  save();
  await expect.poll(() => $('.popup-classic').text()).toContain('Please try again.');
  expect([saved.mock.calls.length, loader.isShown()]).toEqual([0, false]);
});

test('a station follows no guest who has ordered on its device', () => {
  vi.spyOn(vrel.app, 'initPlatform').mockReturnValue();
  vi.spyOn(auth, 'logout').mockReturnValueOnce(); // the tests share one account
  for (const [key, text] of [
    ['localUser.fb_temp2', 'guest'],
    ['fbt.guest', 'token'],
  ])
    auth.secrets.set(key, text);
  auth.user = { uid: 'guest', email: 'temporaryuser.a', isNewFakeSystem: true };
  auth.getData();
  const followed = () => Object.keys(vrel.firebase.data.listeners).filter((path) => path.endsWith('/guest'));
  expect(followed()).toContain('temp_user_data/messages/guest');
  vrel.app.backend_user_types.auth.success({ room: 'station', auth: [{ id: 3 }, true] });
  expect(followed()).toEqual([]);
  auth.getData(); // a module has started the login check
  expect(followed()).not.toContain('temp_user_data/messages/guest');
});

const becomeStation = () => {
  vi.spyOn(vrel.app, 'initPlatform').mockReturnValue();
  vrel.app.backend_user_types.auth.success({ room: 'station', auth: [{ id: 3 }, true] });
};

test('a station starts without waiting for the client of the hosted service, which then signs the customer out', () => {
  const logout = vi.spyOn(auth, 'logout').mockReset().mockReturnValue();
  const scripts = window.$DEFERRED as Record<string, any>;
  const { client } = scripts;
  scripts.client = undefined;
  becomeStation();
  expect(logout).not.toHaveBeenCalled();
  scripts.client = client;
  deferredScripts.now('client');
  expect(logout).toHaveBeenCalledOnce();
  logout.mockRestore();
});

test.each([
  ['logs out in the dialog', () => askToLogOut(), 'a;;c'],
  ['makes room for staff', becomeStation, 'a;;c'],
  ['has deleted the account', () => database.write(PROFILE, null) ?? auth.logout(), undefined],
])('a phone leaves the profile of a customer who %s', async (_what, leave, left) => {
  const calls = fakeServers();
  const OneSignal = { getDeviceState: (tell: (state: object) => void) => tell({ userId: 'b' }) };
  Object.assign(globalThis, { isDeviceApp: true, BuildInfo: { packageName: 'com.vrelhaven.demo' } });
  Object.assign(globalThis, { OneSignalLoaded: true, plugins: { OneSignal } });
  await enter();
  auth.secrets.set('fbt.mira', 'token');
  my_player_id = 'b';
  await start({ email, displayName, PLAYER_ID: 'a;;b;;c' });
  leave();
  $('.popup-classic .danger').trigger('click');
  await expect.poll(() => service.currentUser).toBeNull();
  expect(database.read(PROFILE)?.PLAYER_ID).toBe(left);
  const told = calls.filter(({ url }) => url.endsWith('AppUser/Update')).map(({ fields }) => fields['data[PLAYER_ID]']);
  expect(told).toEqual(left ? [left] : []);
});

test('a save that finds the account deleted says so', async () => {
  fakeServers(({ url }) => (url.endsWith('AppUser/Update') ? [401, { error: 'Please sign in again' }] : [200, {}]));
  await enter();
  auth.secrets.set('fbt.mira', 'token');
  const unfollow = service.onAuthStateChanged((account: any) => Object.assign(auth, { user: account }));
  accounts.delete('mira');
  update({ city: 'Basel' });
  await expect.poll(() => $('.popup-classic').text()).toContain('This account no longer exists.');
  expect([auth.user, loader.isShown()]).toEqual([null, false]);
  unfollow();
});
