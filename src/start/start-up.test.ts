import { afterEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../journeys/support/unit/fake-servers';
import { bringUpdate, chooseVersion, startUp } from './start-up';

const NOTED = 'localUser.code_version';
afterEach(() => {
  isDeviceApp = false;
});

interface Versions {
  build: string;
  noted?: string;
  offered?: string;
}
test.each<[why: string, versions: Versions, runs: string]>([
  ['what is offered, at its first start', { build: '8.1.413', offered: '8.1.412' }, '8.1.412'],
  ['a newer version', { build: '8.1.413', noted: '8.1.413', offered: '8.1.414' }, '8.1.414'],
  [
    'its own version after an update of the shell',
    { build: '8.1.415', noted: '8.1.414', offered: '8.1.414' },
    '8.1.415',
  ],
  ['what it has, when nothing is offered', { build: '8.1.413', noted: '8.1.414' }, '8.1.414'],
  ['by the digits: 8.2.1 is the older one', { build: '8.1.413', noted: '8.1.413', offered: '8.2.1' }, '8.1.413'],
])('a device loads %s', (_why, { build, noted = '', offered }, runs) => {
  isDeviceApp = true;
  options.version = build;
  vrel.cookie.set(NOTED, noted);
  chooseVersion(offered);
  expect([options.version, vrel.cookie.get(NOTED)]).toEqual([runs, noted]);
});

test('a browser runs the code of its page, and notes the newest version', () => {
  options.version = '8.1.413';
  vrel.cookie.remove(NOTED);
  chooseVersion('8.1.414');
  expect([options.version, vrel.cookie.get(NOTED)]).toEqual(['8.1.413', '8.1.414']);
});

test('an update that a device has no room for costs its guest little data', async () => {
  vi.useFakeTimers();
  isDeviceApp = true;
  options.version = '8.1.413';
  vrel.cookie.set(NOTED, '8.1.413');
  const keepUpdate = vi.spyOn(app.action, 'keepUpdate').mockResolvedValue(false);
  bringUpdate('8.1.414');
  await vi.advanceTimersByTimeAsync(12 * 60 * 60_000);
  vi.useRealTimers();
  expect(keepUpdate).toHaveBeenCalledTimes(10);
});

/** Starts the page, and tells what the app proper is given. */
function start(): Promise<unknown> {
  const given = new Promise((started) => vi.spyOn(vrel.app, 'loadCallBack').mockImplementation(started));
  startUp();
  return given;
}

test.each([
  ['asks nothing', 'www.vrelhaven.example', 0],
  ['asks anew when the servers have moved to another domain', 'www.moved.example', 1],
])('the start after a login to a member of a group %s', async (_what, domain, questions) => {
  const calls = fakeServers(() => [200, { data: { qk_register_domain: domain } }]);
  vrel.cookie.set('localUser.qk_register_domain', domain);
  vrel.cookie.set('skip-build-check', 1);
  await start();
  expect([calls.length, options.uri.wp]).toEqual([questions, `http://${domain}/`]);
});

test('the app proper starts with a record, also when the servers send null', async () => {
  fakeServers(() => [200, { data: null }]);
  expect(await start()).toEqual({ data: {} });
});

test('a list of plug-ins that has gaps, and comes as a record, is read as a list', async () => {
  fakeServers(() => [200, { plugins: { js: { 0: 'bars.js', 2: 'basket.js' }, css: [] } }]);
  expect(await app.action.loadExternalScripts()).toEqual({ plugins: { js: ['bars.js', 'basket.js'], css: [] } });
});
