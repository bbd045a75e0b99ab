import { beforeEach, expect, test, vi } from 'vitest';
import { chooseServers, useServers } from '../pure/server-bases';
import { applyReply, isWellFormed } from './white-label';

const DOMAIN = 'localUser.qk_register_domain';
const PUSH = 'localUser.onesignal_key_demo';

beforeEach(() => {
  localStorage.clear();
  useServers('www.first.example');
});

test.each<[domain: any, isBelieved: boolean]>([
  ['www.new.example', true],
  ['www.new.example:8100', true],
  ['www.new.example/path', false],
  ['user@new.example', false],
  ['', false],
  [{}, false],
])('the main servers move to %j: %s', (domain, isBelieved) => {
  applyReply({ data: { qk_register_domain: domain } }, 'demo');
  expect(options.uri.wp).toBe(`http://${isBelieved ? domain : 'www.first.example'}/`);
  expect(vrel.cookie.get(DOMAIN)).toBe(isBelieved ? domain : '');
});

test.each([
  ['www.vrelhaven.example', 'eu2.vrelhaven.example:8100', true],
  ['www.vrelhaven.example', 'www.eu2.vrelhaven.example', true],
  ['www.vrelhaven.example', 'www.strangervrelhaven.example', false],
  ['www.vrelhaven.example', 'vrelhaven.example.stranger.example', false],
  ['www.vrelhaven.example', 'stranger.example/www.vrelhaven.example', false],
  ['demo.localhost:8100', 'bakery.localhost:8200', true],
  ['localhost:8100', 'localhost:8100', true],
  ['192.168.1.5:8100', '192.168.1.5:8100', true],
  ['192.168.1.5:8100', '10.168.1.5', false],
])('beside %s, the stored register domain %s is believed: %s', (configured, stored, isBelieved) => {
  vi.stubGlobal('$QK_REGISTER_DOMAIN', configured);
  vrel.cookie.set(DOMAIN, stored);
  chooseServers();
  vi.unstubAllGlobals();
  expect(options.uri.wp).toBe(`http://${isBelieved ? stored : configured}/`);
});

test('a stored register domain serves only the app whose reply named it', () => {
  applyReply({ data: { qk_register_domain: 'www.vrelhaven.example' } }, 'demo');
  const servers = ['bakery', ''].map((switchedTo) => {
    vrel.cookie.set('localUser.bundle', switchedTo);
    useServers('www.first.example');
    chooseServers();
    return options.uri.wp;
  });
  expect(servers).toEqual(['http://www.first.example/', 'http://www.vrelhaven.example/']);
});

test("no link makes a guest's page that of a developer", () => {
  history.replaceState(null, '', '/Desktop/GIT?Desktop/GIT');
  chooseServers();
  history.replaceState(null, '', '/');
  expect(options.uri.wp).toBe('http://www.first.example/');
});

test('beta apps have servers of their own', () => {
  vrel.cookie.set('localUser.beta', 1);
  const data = { qk_register_domain: 'www.new.example', $links: { station: 'http://desk.other.example' } };
  applyReply({ data }, 'demo');
  expect([options.uri.wp, options.uri.wp2]).toEqual(['http://beta.new.example/', 'http://beta.other.example/']);
  expect(vrel.cookie.get(DOMAIN)).toBe('beta.new.example');
});

test("each app's push id is kept until the servers name none", () => {
  applyReply({ data: { qk_onesignal_app_id: 'push-1' } }, 'demo');
  expect([qk_options.oneSignal.KEY, vrel.cookie.get(PUSH)]).toEqual(['push-1', 'push-1']);
  applyReply({}, 'demo');
  expect([qk_options.oneSignal.KEY, vrel.cookie.get(PUSH)]).toEqual([qk_options.oneSignal.original_KEY, '']);
});

test.each<[reply: unknown, isTaken: boolean]>([
  [{}, true],
  [{ app_version: '8.1.414', plugins: null, data: [] }, true],
  [undefined, false],
  [null, false],
  [{ data: null }, true],
  [{ data: 'none' }, false],
  [{ app_version: 8 }, false],
  [{ plugins: 'none' }, false],
  [{ data: { $links: { station: 5 } } }, false],
])('the reply %j is taken: %s', (reply, isTaken) => {
  expect(isWellFormed(reply)).toBe(isTaken);
});

test('a stored record without plug-ins takes those of the reply', () => {
  localStorage.setItem('app', '{"plugins":null,"id_station":4}');
  vrel.cache.app.get();
  expect(applyReply({ plugins: { js: ['a.js'] } }, 'demo')).toBe(true);
  expect(app).toMatchObject({ id_station: 4, plugins: { js: ['a.js'] } });
});
