import { beforeEach, expect, test, vi } from 'vitest';
import { useServers } from '../pure/server-bases';

beforeEach(() => {
  localStorage.clear();
  isDeviceApp = false;
  useServers('www.first.example');
});

test.each<[where: string, stored: Record<string, string>, host: string, expected: string]>([
  ['no cluster', {}, 'www.first.example', 'https://cdn.eu1.first.example/app/'],
  ['a cluster', { 'localUser.bestLocation': 'us1' }, 'www.first.example', 'https://cdn.us1.first.example/app/'],
  [
    'an address',
    { 'localUser.bestLocation': 'x.stranger.example/' },
    'www.first.example',
    'https://cdn.eu1.first.example/app/',
  ],
  ['beta', { 'localUser.beta': '1' }, 'beta.first.example', 'http://cdn.beta1.first.example/app/'],
])('a device with %s is delivered by its network', (_where, stored, host, expected) => {
  expect(options.uri.eu1()).toBe('/app/');
  isDeviceApp = true;
  useServers(host);
  for (const [key, value] of Object.entries(stored)) vrel.cookie.set(key, value);
  expect(options.uri.eu1()).toBe(expected);
  isDeviceApp = false;
});

test('the link to the station web logs its user in', () => {
  for (const [key, value] of [
    ['x-kesto-token1', 'a/b'],
    ['x-kesto-token2', 'c'],
    ['lang', 'de'],
  ])
    vrel.cookie.set(key, value);
  expect(options.uri.wp_iframe()).toBe('http://www.first.example/login/de-ch/?u=a%2Fb&u2=c');
  useServers('www.vrelhaven.example');
  vrel.cookie.set('lang', 'fr');
  expect(options.uri.wp_iframe('nav=5')).toBe('http://station.vrelhaven.example/login/en-us/?u=a%2Fb&u2=c&nav=5');
});

test.each([
  [{ stationHost: 'desk.first.example' }, 'https://desk.first.example/login/'],
  [{}, 'https://www.first.example/login/'],
  [{ registerDomain: 'www.vrelhaven.example' }, 'https://station.vrelhaven.example/login/'],
])('while the main servers name no station web, a page with %j looks for it at %s', async (named, start) => {
  globalThis.$ADDRESSES = { registerDomain: 'www.first.example', ...named };
  vi.resetModules();
  const { uri } = (await import('./options')).options;
  expect(uri.wp_iframe()).toContain(start);
  uri.wp2 = uri.wp;
  expect(uri.wp_iframe()).toContain(start);
});
