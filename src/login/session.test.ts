import { beforeEach, expect, test } from 'vitest';
import { fakeServers } from '../../journeys/support/unit/fake-servers';

const CURRENT = {
  'x-kesto-token1': 'a',
  'x-kesto-token2': 'b',
  appData: '{"qk_currency":"CHF"}',
  fqdn: 'demo.vrelhaven.example',
};
const OLDER = {
  qk_auth: 'a',
  qk_auth2: 'old.vrelhaven.example:b',
  qk_auth3: 'c',
  qk_infos: '["en,de","","EUR","Europe/Rome","de","*","7",0]',
};

function store(values: Record<string, string>): void {
  for (const [key, value] of Object.entries(values)) vrel.cookie.set(key, value);
}

beforeEach(() => {
  localStorage.clear();
  Object.assign(globalThis, { fqdn: '', hotel: '', whitelabel: {} });
});

test.each<[what: string, stored: Record<string, string>, isStored: boolean]>([
  ['nothing', {}, false],
  ['tokens and variables', CURRENT, true],
  ['tokens alone', { ...CURRENT, appData: '' }, false],
  ['the older keys', OLDER, true],
  ['some of the older keys', { ...OLDER, qk_auth3: '' }, false],
])('%s stored', (_what, stored, isStored) => {
  store(stored);
  expect([login.qk_auth_setted(), login.isLoggedIn()]).toEqual([isStored, isStored]);
});

test("a session doesn't count while another app's view is shown", () => {
  store(CURRENT);
  login.setVars();
  whitelabel.connect = { public: true };
  hotel = 'bakery';
  expect([login.qk_auth_setted(), login.isLoggedIn()]).toEqual([true, false]);
  hotel = 'demo';
  expect(login.isLoggedIn()).toBe(true);
});

test('the older record fills the variables by position, and moves apps of the app builder to their host', () => {
  store(OLDER);
  login.setVars();
  expect([fqdn, qk_languages, qk_currency, timezone, qk_startLang]).toEqual([
    'old.vrelhaven.example',
    'en,de',
    'EUR',
    'Europe/Rome',
    'de',
  ]);
  store({ qk_infos: '["en","","EUR","","en","","7",1]' });
  login.setVars();
  expect(fqdn).toBe('old.apps.vrelhaven.example');
});

test('an older session keeps its host when the servers send its variables anew', () => {
  store({ ...OLDER, appData: '{"qk_currency":"CHF"}' });
  login.setVars();
  login.setVars();
  expect([fqdn, qk_currency]).toEqual(['old.vrelhaven.example', 'CHF']);
});

test('a session brings its variables, but replaces nothing that the page lives on', () => {
  const page = window as Record<string, any>;
  const before = [vrel, label, page.fetch, location.href, basket];
  page.shop_note = 'default of a plug-in';
  const appData = {
    qk_currency: 'CHF',
    shop_note: 'Closed on Mondays',
    shop_opts: { a: 1 },
    fetch: 1,
    vrel: 1,
    label: 1,
    location: '/elsewhere',
    basket: 1,
  };
  store({ ...CURRENT, appData: JSON.stringify(appData) });
  login.setVars();
  expect([fqdn, qk_currency, page.shop_note, page.shop_opts]).toEqual([
    CURRENT.fqdn,
    'CHF',
    'Closed on Mondays',
    { a: 1 },
  ]);
  expect([vrel, label, page.fetch, location.href, basket]).toEqual(before);

  store({ appData: '{"shop_opts":{"a":2}}' });
  login.setVars();
  expect(page.shop_opts).toEqual({ a: 2 });
  store({ appData: 'broken' });
  login.setVars();
  expect([fqdn, qk_currency]).toEqual([CURRENT.fqdn, 'CHF']);
});

test('a restart also restores who is logged in, the app record and the content', () => {
  kesto_register_entity('localCache', 'articles', 'a');
  store({
    ...CURRENT,
    room: 'station',
    username: 'Kitchen',
    hotel: 'demo',
    building: '2',
    app: '{"station_enabled":true}',
    localCache: '{"articles":{"1":{}}}',
  });
  expect(login.localCacheExists()).toBe(true);
  login.setVars(true);
  expect([room, username, hotel, building, app.station_enabled]).toEqual(['station', 'Kitchen', 'demo', '2', true]);
  expect(localCache.articles).toEqual({ 1: {} });
});

test('the platform hears of a logout; what belongs to the device and its customer stays', async () => {
  const kept = { lang: 'de', user_lang: 'de', 'station.unique_id': 'x', 'localUser.sound': 'ios', 'localUser.bp': 'y' };
  Object.assign(app, { station_enabled: true });
  store({ ...CURRENT, ...kept, basket: '{}', app: '{"station_enabled":true,"id_station":4}' });
  const calls = fakeServers(() => undefined); // a lost connection must not keep anybody logged in
  login.logout(true, true, true);
  expect({ ...localStorage }).toEqual({
    ...kept,
    app: '{"station_enabled":false,"id_station":4,"customer_enabled":false}',
  });
  login.logout(true);
  expect({ ...localStorage }).toEqual(kept);
  // The page may hear of an order before the next one is there.
  expect(app.station_enabled).toBe(false);

  store({ 'x-kesto-token1': 'of the next login' });
  await new Promise((answered) => setTimeout(answered));
  expect(vrel.cookie.get('x-kesto-token1')).toBe('of the next login');
  const asked = calls.map(({ url, headers }) => [url, headers['x-kesto-token1']]);
  expect(asked.filter(([url]) => !url.includes('ErrorHandler'))).toEqual([
    ['http://demo.vrelhaven.example/api/__TOKENIZER__/Logout', 'a'],
  ]);
  expect($('.popup-classic')).toHaveLength(0);
});

const LINKED = '?config=a&darida=1&las=2&s=3&lac=4&h=5&r=6&n=7&p=8';
test.each([
  [false, '?config=a#top'],
  [true, `${LINKED}#top`],
])('the address logs nobody in again, unless a login dialog follows: %s', (isFollowed, left) => {
  store(CURRENT);
  fakeServers(() => null);
  history.replaceState(null, '', `/${LINKED}#top`);
  login.logout(isFollowed);
  expect(location.search + location.hash).toBe(left);
  history.replaceState(null, '', '/');
});

test('silent servers keep nobody logged in, not even until a reload', () => {
  store(CURRENT);
  fakeServers(() => null);
  login.logout();
  expect(login.qk_auth_setted()).toBe(false);
});
