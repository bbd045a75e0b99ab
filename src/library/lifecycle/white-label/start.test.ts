import { beforeEach, expect, test, vi } from 'vitest';

/** A realtime database in small: values by path, and who listens. */
let database: Record<string, any>;
let listeners: Record<string, (key: string, value: any) => void>;
const showStartView = vi.fn();
const reads: string[] = [];

const settings = {
  fqdn: 'demo.localhost',
  force_reload: 1,
  global_settings: { mobile_color: '#123', __STORES__: { 3: { mobile_color: '#333' } } },
};

beforeEach(() => {
  localStorage.clear();
  reads.length = 0;
  listeners = {};
  database = {
    'whitelabel/com_vrelhaven_demo': { uid: 'hk', type: 1, qk_app_name: 'Harbour' },
    'hotel_data/hk/settings': structuredClone(settings),
  };
  const get = (path: string, mode: string, _event: string, answer: (key: string, value: any) => void): void => {
    if (mode === 'on') listeners[path] = answer;
    else reads.push(path);
    queueMicrotask(() => answer('', database[path] ?? null));
  };
  vrel.firebase.database = class {
    expose = () => ({ get });
  } as any;
  vrel.public.set_pApi_settings = vi.fn();
  vrel.platforms.mobile.modules.app_view.getActiveAppView = showStartView;
  Object.assign(vrel.app, { not_whitelabel: false, initPlatform: vi.fn(), platformIsRunning: vi.fn() });
  globalThis.sidebar = { set: vi.fn(), clear: vi.fn() } as any;
  globalThis.whitelabel = { data: { settings: {} } };
  globalThis.global_settings = {};
  globalThis.loc = {};
  ImgCache.ready = undefined;
  vi.clearAllMocks();
});

const start = (args = {}) => vrel.app.isApp(false, false, { dont_throw_error: true, ...args });

test('a first start reads record and settings, and shows the start view once', async () => {
  start();
  await expect.poll(() => showStartView.mock.calls).toEqual([['hk']]);
  expect(reads).toEqual(['whitelabel/com_vrelhaven_demo', 'hotel_data/hk/settings']);
  expect([document.title, fqdn, global_settings.mobile_color]).toEqual(['Harbour', 'demo.localhost', '#123']);
});

test('the next start needs no network, and one as another app forgets the copy', async () => {
  start();
  await expect.poll(() => vrel.forage.exists('whitelabel')).toBe(true);
  reads.length = 0;
  globalThis.whitelabel = {};
  start();
  await expect.poll(() => showStartView.mock.calls.length).toBe(2);
  expect(reads).toEqual([]);

  database['whitelabel/com_vrelhaven_other'] = { uid: 'ot', type: 1 };
  database['hotel_data/ot/settings'] = settings;
  vrel.app.getApp('com.vrelhaven.other', {});
  await expect.poll(() => showStartView.mock.lastCall).toEqual(['ot']);
});

test.each([
  ['demo', ['whitelabel/com_vrelhaven_demo']],
  ['a/b', []], // no key of the database
])('an unknown app "%s" says so to whoever started it', async (host, asked) => {
  database = {};
  globalThis.$OP = host;
  vrel.appflow.put('whitelabel');
  const errorCallback = vi.fn();
  start({ errorCallback });
  await expect.poll(() => errorCallback.mock.calls.length).toBe(1);
  expect([vrel.app.isApp(true), vrel.appflow.flags.whitelabel]).toEqual([false, true]);
  expect(reads).toEqual(asked);
  globalThis.$OP = null;
});

test('an app without settings says so', async () => {
  const failed = vi.spyOn(vrel.popup, 'unknown_error_with_reload').mockReturnValue();
  delete database['hotel_data/hk/settings'];
  start();
  await expect.poll(() => failed.mock.lastCall).toEqual(['No Settings found']);
  expect([showStartView.mock.calls.length, $('.kesto-loader').length]).toEqual([0, 0]);
  failed.mockRestore();
});

test('a look of its own is applied once in a page', () => {
  const listen = vi.spyOn(document, 'addEventListener');
  globalThis.$OP = 'lakeside';
  for (const _run of [1, 2, 3]) vrel.app.specialApps();
  expect(listen.mock.calls.filter(([event]) => event === 'scroll')).toHaveLength(1);
  globalThis.$OP = null;
  listen.mockRestore();
});

test("a store's settings cover the app's own only while it is shown", async () => {
  globalThis.loc = { cms_stores_id: 3 };
  start();
  await expect.poll(() => global_settings.mobile_color).toBe('#333');
  await expect.poll(() => listeners['hotel_data/hk/settings']).toBeDefined();
  globalThis.loc = { cms_stores_id: 1 };
  listeners['hotel_data/hk/settings']('', structuredClone(settings));
  expect(global_settings.mobile_color).toBe('#123');
  expect(whitelabel.data.settings.global_settings.mobile_color).toBe('#123');
});

test('the settings of a visited app count for nothing once the guest is back in their own', async () => {
  start();
  await expect.poll(() => vrel.forage.exists('whitelabel')).toBe(true);
  let bringSettings = () => {};
  const get = (_path: string, mode: string, _event: string, answer: any): void => {
    if (mode === 'once') bringSettings = () => answer('', { fqdn: 'member.localhost' });
  };
  vrel.firebase.database = class {
    expose = () => ({ get });
  } as any;
  globalThis.whitelabel = { data: {}, connect: { type: 1, uid: 'member', public: true } };
  vrel.app.initApp();
  start();
  await expect.poll(() => showStartView.mock.calls).toEqual([['hk'], ['hk']]);
  bringSettings();
  expect([fqdn, whitelabel.data.settings.fqdn]).toEqual(['demo.localhost', 'demo.localhost']);
});

test('a database that stays silent leaves the guest with a way on', () => {
  vi.useFakeTimers();
  database = new Proxy({}, { get: () => undefined });
  vrel.firebase.database = class {
    expose = () => ({ get: () => {} });
  } as any;
  start();
  vi.advanceTimersByTime(15_000);
  expect($('.popup-classic .btns').text()).toContain(label('reload'));
  vi.useRealTimers();
});

test.each([
  ['stays silent', () => {}],
  ['has no settings', (path: string, _mode: string, _event: string, answer: any) => answer('', database[path] ?? null)],
])('behind a session on the screen, a database that %s disturbs nobody', (_name, get) => {
  vi.useFakeTimers();
  $('.popup-classic').remove();
  delete database['hotel_data/hk/settings'];
  vrel.firebase.database = class {
    expose = () => ({ get });
  } as any;
  const [started, stopped] = [vi.spyOn(loader, 'start'), vi.spyOn(loader, 'stop')];
  start({ no_loader: true, callback: () => {} });
  vi.advanceTimersByTime(60_000);
  expect([started.mock.calls, stopped.mock.calls, $('.popup-classic, .vrelModal').length]).toEqual([[], [], 0]);
  vi.useRealTimers();
});
