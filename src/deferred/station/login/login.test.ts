import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import * as userAgent from '../../../files/on-demand/user-agent';
import { noteLogin } from '../../../library/lifecycle/session/last-login';

const { auth } = vrel.app.backend_user_types;
const TOKENS = { Token1: 'a', Token2: 'b', qk_app_type: 0, fqdn: 'demo.vrelhaven.example' };
const RECORD = { id: 3, station_type: 'spa', station_name: 'Kitchen', t: '' };
const STAFF = { appData: {}, auth: [RECORD, true], room: 'station', name: 'kitchen', hotel: 'demo', building: '1' };
const GUEST = { ...STAFF, auth: [{ id: 0, t: 99 }, true], room: '12', name: 'Ana Rossi' };
const LINK = 'https://demo.example/?lac&h=demo&r=12&n=Ana&p=secret';
const started = vi.spyOn(vrel.app, 'initPlatform').mockReturnValue();
Object.assign(window, { 'user-agent': userAgent });

beforeEach(() => {
  vi.useFakeTimers();
  started.mockClear();
  vrel.cookie.clear();
  document.body.replaceChildren();
  history.replaceState(null, '', '/');
  Object.assign(app, { station_enabled: false, customer_enabled: false });
  app.init.finished = false;
  whitelabel = { connect: { uid: 'u', type: 1 }, data: { settings: {}, hotel_data: { u: { qr: 'view' } } } };
  fqdn = 'demo.vrelhaven.example';
});
afterEach(() => void vi.useRealTimers());

type Reply = [number, unknown?] | undefined;
const serve = (tokens: Reply, verification?: Reply) =>
  fakeServers(({ url }) => (url.endsWith('token/get') ? tokens : url.endsWith('Token') ? verification : [200, {}]));
const wait = (ms = 0) => vi.advanceTimersByTimeAsync(ms);
const shownDialog = () => $('.login-popup[aria-hidden="false"]');

function scan(text: string): void {
  vi.spyOn(vrel.plugins, 'scan').mockImplementation((scanned) => scanned && scanned(text, {} as any));
  vrel.app.modals.login('scan');
  shownDialog().find('.kesto-btn').trigger('click');
}

test("a login makes the device a station, which doesn't inherit a guest's content", async () => {
  const calls = serve([200, TOKENS], [200, STAFF]);
  const hook = vi.fn();
  history.replaceState(null, '', '/?preview&h=demo&r=station&n=kitchen&p=secret&lang=de');
  kesto_register_station_login('test', hook);
  for (const key of ['localCache', 'clientVersion', 'localUser.fb_temp']) vrel.storage.set(key, '{"of":"a guest"}');
  vrel.firebase.auth.secrets.set('localUser.fb_temp', 'guest:::password');
  auth.getToken('', 'demo', 'kitchen', 'secret', 'station');
  await wait();

  const sent = { qrcode: '', app_id: 'demo', username: 'kitchen', password: 'secret', type: 'station', is_app: '0' };
  expect(calls[0].fields).toEqual({ ...sent, darida: '', device: expect.stringContaining('"browser"') });
  expect(calls[1]).toMatchObject({ headers: { 'x-kesto-token1': 'a' }, fields: { PLAYER_ID: expect.any(String) } });
  expect(JSON.parse(vrel.storage.get('app'))).toMatchObject({
    station_enabled: true,
    id_station: 3,
    station_type: 'spa',
  });
  expect([username, room, hotel, building, login.isLoggedIn()]).toEqual(['Kitchen', 'station', 'demo', '1', true]);
  expect(['localCache', 'clientVersion', 'localUser.fb_temp'].map(vrel.storage.get)).toEqual(['', '', '']);
  expect(vrel.firebase.auth.secrets.get('localUser.fb_temp')).toBe('');
  expect([whitelabel.data.hotel_data, hook.mock.calls, started.mock.calls]).toEqual([{ u: {} }, [[]], [[true]]]);
  expect(location.search).toBe('?lang=de');
});

test('an address with a code and a link logs in by each, and the link for good', async () => {
  const calls = fakeServers(({ url, fields }) =>
    url.endsWith('token/get') ? [200, { ...TOKENS, Token1: fields.qrcode || 'of the link' }] : [200, GUEST],
  );
  history.replaceState(null, '', '/?las=code&lac&h=demo&r=12&n=Ana&p=secret');
  vrel.app.modals.login();
  await wait();
  const asked = calls
    .filter(({ url }) => url.endsWith('token/get'))
    .map(({ fields }) => [fields.qrcode, fields.username]);
  expect(asked).toEqual([
    ['code', ''],
    ['', 'Ana'],
  ]);
  expect([vrel.storage.get('x-kesto-token1'), room, $('.popup-classic').text(), started.mock.calls.length]).toEqual([
    'of the link',
    '12',
    '',
    1,
  ]);
  expect(location.search).toBe('');
});

test('a link stays in the address of a browser that keeps no session: its next reload logs in anew', async () => {
  serve([200, TOKENS], [200, STAFF]);
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('Full.', 'QuotaExceededError');
  });
  history.replaceState(null, '', '/?lac&h=demo&r=station&n=kitchen&p=secret');
  vrel.app.modals.login();
  await wait();
  vi.mocked(Storage.prototype.setItem).mockRestore();
  expect([started.mock.calls.length, location.search]).toEqual([1, '?lac&h=demo&r=station&n=kitchen&p=secret']);
});

test.each([
  ['demo', 0],
  ['bakery', 1],
])('before the content of a login to "%s" comes, the customer is signed out %i times', async (hotel, times) => {
  serve([200, { ...TOKENS, fqdn: `${hotel}.vrelhaven.example` }], [200, { ...GUEST, hotel }]);
  const record = { uid: 'u', type: 1 };
  vi.spyOn(vrel.firebase.database.prototype, 'get').mockImplementation((_path, _mode, _event, found: any) =>
    found('', record),
  );
  const signOut = vi.spyOn(vrel.firebase.auth, 'logout').mockReset().mockReturnValue();
  vrel.firebase.auth.user = { uid: 't', isNewFakeSystem: true } as any;
  login.scan(LINK.replace('h=demo', `h=${hotel}`));
  await wait();
  expect([signOut.mock.calls.length, started.mock.calls.length]).toEqual([times, 1 - times]);
  expect(!vrel.firebase.auth.user).toBe(times === 1);
  for (const [signedOut] of signOut.mock.calls) signedOut && signedOut();
  expect(started).toHaveBeenCalledOnce();
});

const ORDERING = ['basket', 'order.note.demo', 'KestoSaveState.pay', 'localUser.fb_temp2'];

test.each([
  ['12', 'Ana', [...ORDERING, 'platformNotExisting']],
  ['12', 'Ben', ['platformNotExisting']],
  ['14', 'Ana', ['platformNotExisting']],
])(
  "Ana's session of room 12 lasts until the servers take the link for room %s and %s, and leaves %j",
  async (...link) => {
    const [room, name, left] = link;
    noteLogin('demo', '12', 'Ana');
    for (const [key, value] of Object.entries({ hotel: 'demo', room: '12' })) vrel.storage.set(key, value);
    const keys = [...ORDERING, 'platformNotExisting', 'x-kesto-token1', 'localCache'];
    for (const key of keys) vrel.storage.set(key, '{}');
    const kept = () => keys.filter((key) => vrel.storage.get(key) === '{}');
    for (const [reply, expected] of [
      [undefined, keys],
      [TOKENS, left],
    ] as const) {
      serve(reply && [200, reply]);
      history.replaceState(null, '', `/?lac&h=demo&r=${room}&n=${name}&p=secret`);
      vrel.app.modals.login();
      await wait();
      expect(kept()).toEqual(expected);
      expect(started).toHaveBeenCalledOnce(); // silent servers leave the session as it was
    }
  },
);

test.each([
  ['Ana', true, '{}'],
  ['Ana', false, '{}'],
  ['Ben', true, ''],
  ['Ben', false, ''],
])('a scanned link of %s, with Ana\'s session still there: %s, leaves the tray "%s"', async (name, isIn, tray) => {
  serve([200, TOKENS]);
  noteLogin('demo', '12', 'Ana');
  const session = { 'x-kesto-token1': 'a', hotel: 'demo', room: '12' };
  for (const [key, value] of Object.entries({ basket: '{}', ...(isIn && session) })) vrel.storage.set(key, value);
  login.scan(LINK.replace('n=Ana', `n=${name}`));
  await wait();
  expect(vrel.storage.get('basket')).toBe(tray);
});

test('in a group a guest who comes back to their room finds the tray that a table of the house has shown', async () => {
  serve([200, TOKENS]);
  noteLogin('demo', '12', 'Ana');
  vrel.storage.set(`order.basket.${TOKENS.fqdn}`, '{"5":{}}');
  vrel.storage.set('basket', '{}'); // the group's own
  app.init.finished = true;
  vrel.app.modals.loginDialog(); // a plug-in's
  login.scan(LINK);
  await wait();
  expect(vrel.storage.get('basket')).toBe('{"5":{}}');
});

test.each([
  ['12', 1],
  ['station', 0],
])('a refused link to "%s" ends in a form with %i ways to the menu', async (place, ways) => {
  serve([401, {}]);
  history.replaceState(null, '', LINK.replace('r=12', `r=${place}`).slice(LINK.indexOf('/?')));
  vrel.app.modals.login();
  await wait();
  const reload = vi.fn();
  vi.stubGlobal('location', { ...location, reload });
  shownDialog().find('.vrelModal-button-close').trigger('click');
  vi.unstubAllGlobals();
  expect(reload).toHaveBeenCalledTimes(ways);
});

test.each([
  ['station', ''],
  ['12', '?las=code'],
])('a link without an answer leaves a session of "%s" at the address "%s"', async (place, address) => {
  serve(undefined);
  for (const [key, value] of Object.entries({ 'x-kesto-token1': 'a', room: place })) vrel.storage.set(key, value);
  history.replaceState(null, '', '/?las=code');
  vrel.app.modals.login();
  await wait();
  expect([started.mock.calls.length, location.search]).toEqual([1, address]);
});

test('a refresh moves a guest to another room, and starts nothing', () => {
  auth.success({ auth: [{ id: 0, room: '14', ib: '2', t: 99 }, true], room: '12', hotel: 'other' }, true);
  expect(['room', 'building', 'timeout', 'hotel'].map(vrel.storage.get)).toEqual(['14', '2', '99', '']);
  expect(started).not.toHaveBeenCalled();
});

test('a verification that comes after the logout is none, and is waited for no longer', async () => {
  serve(undefined, [200, STAFF]);
  vrel.storage.set('x-kesto-token1', 'a');
  const [verified, failed] = [vi.fn(), vi.fn()];
  auth.verifyToken(false, verified, failed);
  vrel.cookie.clear();
  await wait();
  expect([verified.mock.calls.length, failed.mock.calls.length, vrel.storage.get('person')]).toEqual([0, 1, '']);
});

test('an answer that names another app switches to it, and leaves its tokens', async () => {
  serve([200, { ...TOKENS, app_switcher: 'bakery' }]);
  const followed = vi.spyOn(login, 'scan').mockReturnValue();
  auth.getToken('old code');
  await wait();
  expect([followed.mock.calls, vrel.storage.get('x-kesto-token1')]).toEqual([[['uqhof-eiqptg-06535725-bakery']], '']);
});

test.each<[what: string, tokens: Reply, verification: Reply, message: string]>([
  ['is refused', [401, { error: 'Invalid login' }], undefined, 'not valid'],
  ['is refused with a reason', [401, { error: 'Locked for today' }], undefined, 'Locked for today'],
  ['gets no tokens', [200, {}], undefined, 'not valid'],
  ['gets no answer', undefined, undefined, 'internet connection'],
  ["can't be verified", [200, TOKENS], [500], 'internet connection'],
  ['gets an empty verification', [200, TOKENS], [200, {}], 'internet connection'],
])('a link whose login %s ends with one message and a form to use', async (_what, tokens, verification, message) => {
  const calls = serve(tokens, verification);
  history.replaceState(null, '', '/?preview&h=demo&r=12&n=Ana&p=secret');
  vrel.app.modals.login();
  expect(shownDialog()).toHaveLength(0);
  await wait();
  expect(Array.from($('.popup-classic .content'), (text) => text.textContent)).toEqual([
    expect.stringContaining(message),
  ]);
  expect(loader.isShown()).toBe(false);
  // A start without a line needs the link at its next reload.
  expect(location.search.includes('p=secret')).toBe(message === 'internet connection');

  shownDialog().find('[name=password]').val('other');
  shownDialog().find('.createInsert').trigger('click');
  await wait();
  const logins = calls.filter(({ url }) => url.endsWith('token/get'));
  expect(logins.map(({ fields }) => `${fields.username} ${fields.password}`)).toEqual(['Ana secret', 'Ana other']);
});

test.each<[address: string, settings: object, fields: string]>([
  ['/', {}, 'Room No., Name, Password'],
  ['/?station', {}, 'Name, Password'],
  ['/', { qk_app_type: 1 }, 'Name, Password'],
  ['/', { qk_hotelgroup: 1 }, 'Hotel, Room No., Name, Password'],
  ['/', { qk_hotelgroup: 1, qk_app_type: 1 }, 'App-ID, Name, Password'],
])('at %s with %o the one dialog asks for %s, and leaves the basket alone', (address, settings, fields) => {
  history.replaceState(null, '', address);
  whitelabel.data.settings = settings;
  vrel.storage.set('basket', '{"5":{}}');
  vrel.app.modals.login();
  vrel.app.modals.login();
  const inputs = $('.login-popup .vrel-form-block:not(.displayNone) input');
  expect(Array.from(inputs, (input) => input.getAttribute('placeholder')).join(', ')).toBe(fields);
  expect(vrel.storage.get('basket')).toBe('{"5":{}}');
});

test('a scanned link checks a guest in, and closes nothing that they open afterwards', async () => {
  const calls = serve([200, TOKENS], [200, GUEST]);
  scan(LINK);
  await wait(2000);
  expect(calls[0].fields).toMatchObject({ app_id: 'demo', type: '12', username: 'Ana', password: 'secret' });
  expect([app.customer_enabled, username, started.mock.calls.length]).toEqual([true, 'Ana Rossi', 1]);
  vrel.modal.new('Comment', 'half typed');
  await wait(5000);
  expect($('.vrelModal').text()).toContain('half typed');
});

test('where the camera is refused, the login can be typed', () => {
  vi.spyOn(vrel.plugins, 'scan').mockImplementation((_scanned, failed) => failed && failed());
  vrel.app.modals.login('scan');
  shownDialog().find('.kesto-btn').trigger('click');
  expect($('.popup-classic').text()).toContain('The camera is needed');
  $('.popup-classic .btns a').last().trigger('click');
  expect(shownDialog().find('input[name=password]')).toHaveLength(1);
});

test.each<[text: string, tokens: Reply, message: string]>([
  ['no address', undefined, 'not valid'],
  [LINK, [200, {}], 'not valid'],
  [LINK, [200, TOKENS], 'internet connection'],
])('the scan of "%s" with the answer %j says "%s", and can be repeated', async (text, tokens, message) => {
  serve(tokens);
  scan(text);
  await wait(1000);
  expect(shownDialog().find('.error-red').text()).toContain(message);
  shownDialog().find('.kesto-btn').trigger('click');
  expect(shownDialog().text()).toContain('Scan QR Code');
});
