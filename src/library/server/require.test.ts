import { createHash } from 'node:crypto';
import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { fakeShell } from '../../../journeys/support/unit/fake-shell';
import { runningApp } from '../../../journeys/support/unit/running-app';

/** The delivered files by address; what is missing answers 404. */
let files: Record<string, string>;
/** What a device keeps by itself. */
let copies: Record<string, string> = {};
let asked: string[];
let popups: ReturnType<typeof runningApp>;

const digest = (text: string) => `sha256-${createHash('sha256').update(text).digest('base64')}`;
const PAD = 'globalThis.pad = () => "drawn";';
const digests = {
  'app/script/custom2/pad.js': digest(PAD),
  'app/script/plugins/chart.js': digest('globalThis.chart = 1'),
};

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  popups = runningApp();
  $basedir = '/app/';
  isDeviceApp = false;
  Object.assign(globalThis, { pad: undefined, chart: undefined });
  asked = [];
  fakeServers(({ url, fields }) => {
    if (url.includes('integrity.json')) return [200, { files: digests }];
    asked.push(`${url}?${Object.keys(fields)}`);
    const content = files[url] ?? copies[url.replace('file:///', '')];
    return content ? [200, content] : [404];
  });
  return () => {
    vi.useRealTimers();
  };
});

/** Lets downloads and digests end, and the pauses between tries pass. */
async function pass(rounds: number) {
  for (let i = 0; i < rounds; i++) {
    await new Promise((done) => setImmediate(done));
    vi.advanceTimersByTime(100);
  }
}

test('a script is loaded when it is first needed', async () => {
  files = { '/app/script/custom2/pad.js': PAD };
  const ready = vi.fn();
  vrel.require('pad', ready);
  expect($('.kesto-loader')).toHaveLength(1);
  await vi.waitFor(() => expect(ready).toHaveBeenCalledTimes(1));
  expect(asked).toEqual(['/app/script/custom2/pad.js?8.1.413']);
  expect($('.kesto-loader')).toHaveLength(0);
  Object.assign(globalThis, { pad: () => 'drawn' }); // the page of a unit test doesn't see what a script defines
  vrel.require('pad', ready);
  expect(ready).toHaveBeenCalledTimes(2);
  expect(asked).toHaveLength(1);
});

test('callers of the same custom file share one download', async () => {
  files = { '/app/script/plugins/chart.js': 'globalThis.chart = 1' };
  const [one, two] = [vi.fn(), vi.fn()];
  vrel.require('chart', one, 'plugins/chart.js');
  vrel.require('chart', two, 'plugins/chart.js');
  expect(vrel.requiring).toEqual({ 'plugins/chart.js': true });
  await vi.waitFor(() => expect(two).toHaveBeenCalledTimes(1));
  expect(one).toHaveBeenCalledTimes(1);
  expect(asked).toHaveLength(1);
  expect(vrel.requiring).toEqual({});
});

test('a changed file never runs: three tries, then a word to the user', async () => {
  files = { '/app/script/custom2/pad.js': `${PAD} stolen()` };
  const ready = vi.fn();
  vrel.require('pad', ready);
  await vi.waitFor(async () => {
    await pass(10);
    expect(popups.classic).toHaveBeenCalledTimes(1);
  });
  expect(asked).toEqual(Array(3).fill('/app/script/custom2/pad.js?8.1.413'));
  expect(ready).not.toHaveBeenCalled();
  expect(vrel.require_error_counter).toBe(1);
});

test('an installed app whose packed file is outdated keeps the newer one, also for when the line is gone', async () => {
  const shell = fakeShell();
  copies = shell.files;
  $basedir = '';
  files = { 'script/custom2/pad.js': 'globalThis.pad = () => "old";' };
  shell.network[`${options.uri.eu1()}script/custom2/pad.js`] = PAD;
  const ready = vi.fn();
  for (const times of [1, 2]) {
    vrel.require('pad', ready);
    await vi.waitFor(() => expect(ready).toHaveBeenCalledTimes(times));
    shell.network = {};
  }
  expect(shell.downloads).toHaveLength(1);
});

test('loads that fail at the same time have three tries each', async () => {
  files = {};
  vrel.require('pad', () => {});
  vrel.require('chart', () => {}, 'plugins/chart.js');
  await vi.waitFor(async () => {
    await pass(10);
    expect(popups.classic).toHaveBeenCalledTimes(2);
  });
  expect(asked).toHaveLength(6);
});

test('a page that is older than the build of the servers is loaded anew, though the browser keeps the old list', async () => {
  const reload = vi.fn();
  vi.stubGlobal('location', { ...location, reload });
  files = { '/app/script/plugins/chart.js': 'globalThis.chart = 2' };
  const now = { 'app/script/plugins/chart.js': digest(files['/app/script/plugins/chart.js']) };
  vi.stubGlobal('fetch', async () => Response.json({ files: now }));
  vrel.require('chart', () => {}, 'plugins/chart.js');
  await vi.waitFor(async () => {
    await pass(10);
    expect(popups.classic).toHaveBeenCalledTimes(1);
  });
  $('.popup-classic').remove();
  await vi.waitFor(() => expect(reload).toHaveBeenCalledTimes(1), 5000);
  vi.unstubAllGlobals();
});
