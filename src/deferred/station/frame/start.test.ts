import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import { fakeShell } from '../../../../journeys/support/unit/fake-shell';
import { requestsModule, startStation } from '../../../../journeys/support/unit/station-frame';

declare let localCache: Record<string, any>;

const { station } = vrel.platforms;
const HOSTILE = '<img src=x onerror=alert(1)>';
const leaves = () =>
  $('#kesto-sidebar .subtop')
    .get()
    .map((leaf) => leaf.textContent);
const plainView = () => ({ dashboard: [], sidebar_menu: { dashboard: { text: 'dashboard' } }, home: 'dashboard' });

afterEach(() => {
  station.views.default = plainView();
  app.station_perms = {};
  app.station_type = 'station';
  languages.activeLang = 'en';
});

test('a station without a module of orders starts, shows its name as text, and reads the app without a loader', () => {
  const { rerender } = startStation({}, { name: HOSTILE });
  expect(document.body.dataset).toMatchObject({ platform: 'station', stationView: 'default' });
  expect(vrel.active.page()).toBe('dashboard');
  expect([$('.station-header-profile b').text(), $('#kesto-sidebar .group-top').text()]).toEqual([HOSTILE, HOSTILE]);
  expect(vrel.app.isApp).toHaveBeenCalledWith(false, false, expect.objectContaining({ no_loader: true }));
  expect(rerender).toHaveBeenCalledOnce();
});

test.each([
  ['was taken away opens its orders', { rota: undefined }, 1],
  ['was never there opens nothing', {}, 0],
])('a station whose first page %s', (_what, sidebar_menu: any, opened) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  Object.assign(station.views.default, { home: 'rota', sidebar_menu });
  const requests = requestsModule();
  const { rerender } = startStation({ requests });
  expect([requests.init.mock.calls.length, rerender.mock.calls.length]).toEqual([opened, 1]);
});

test('a new stamp fetches orders and counters; the first delivery, which may hide an order, the counters alone', () => {
  const dashboardGetter = vi.fn();
  const { rerender, signal } = startStation({ requests: requestsModule({ dashboardGetter }) });
  const calls = [{ ts: 1 }, { ts: 2 }, { ts: 2 }, null, { ts: 3 }].map((value) => {
    signal(value);
    return `${rerender.mock.calls.length} ${dashboardGetter.mock.calls.length}`;
  });
  expect(calls).toEqual(['1 2', '2 3', '2 3', '2 3', '3 4']);
  app.station_enabled = false;
  signal({ ts: 4 });
  expect([rerender.mock.calls.length, app.station_sync_polled]).toEqual([3, 3]); // after the logout
});

test('Back closes what is open, one thing after the other, and leaves the views in a dialog to their module', async () => {
  startStation();
  station.init().init(); // a late plug-in
  history.pushState({ instanceId: 'earlier' }, '');
  history.pushState(null, '');
  document.body.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }));
  for (const title of ['Order', 'Answer']) vrel.modal.new(title, '', true);
  history.pushState({ instanceId: 'view' }, '');
  const [add, turn] = [vi.spyOn(history, 'pushState'), vi.fn()];
  addEventListener('popstate', turn);
  for (const left of ['OrderAnswer', 'Order', '']) {
    history.back();
    await vi.advanceTimersByTimeAsync(100);
    expect([$('.vrelModal h2').text(), turn.mock.calls.length]).toEqual([left, 1]);
  }
  expect(add).not.toHaveBeenCalled(); // browsers pass over entries that come without a press
  history.back(); // nothing is open any more
  await vi.advanceTimersByTimeAsync(100);
  expect([history.state, turn.mock.calls.length]).toEqual([{ instanceId: 'earlier' }, 2]);
});

test('Back and Forward turn the views of a module, also after a press in one of them', async () => {
  startStation();
  for (const instanceId of ['first', 'second']) {
    history.pushState({ instanceId }, '');
    document.body.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1 }));
    vi.advanceTimersByTime(100);
  }
  for (const [way, view] of [
    ['back', 'first'],
    ['forward', 'second'],
  ] as const) {
    history[way]();
    await vi.advanceTimersByTimeAsync(100);
    expect(history.state.instanceId).toBe(view);
  }
});

test('after a second start one clock ticks in the time of the owner, and one check asks for orders that are due', () => {
  const { rerender } = startStation({ requests: requestsModule() });
  timezone = 'Europe/Zurich';
  vi.setSystemTime('2026-01-05T13:00:00Z');
  station.init().init();
  rerender.mockClear();
  app.station_gotOrders = time.timestamp.UTC();
  vi.advanceTimersByTime(5000);
  expect($('.station-header-time').text()).toBe('14:00:05Europe/Zurich');
  vi.advanceTimersByTime(54_000);
  expect(rerender).not.toHaveBeenCalled();
  vi.advanceTimersByTime(16_000);
  expect(rerender).toHaveBeenCalledTimes(2);
});

test("the station keeps the resources of its offers, and of its own categories' articles", () => {
  const resource = (id_menu_cart: number, deleted = 0) => ({ id_menu_cart, deleted });
  app.station_perms = { buildings: '1,3' };
  localCache = {
    offers: { 12: { deleted: '0' }, 13: { deleted: 0 }, 14: { deleted: 1 } },
    cats: { 7: { id_station: '4,3' }, 8: { id_station: '33', parent_id: 7 } },
    articles: { 1: { id_category: 7, resources: '2,4' }, 2: { id_category: 8, resources: '3' } },
    resources: { 1: resource(12), 2: resource(13), 3: resource(13), 4: resource(12, 1), 5: resource(14) },
  };
  startStation({ requests: requestsModule({ helpers: { isMyOffer: (id: string) => id !== '13' } }) });
  expect(station.helpers.getListeners()).toEqual(['12:offer:1;3', '7:cat:1;3']);
  expect(Object.keys(localCache.resources)).toEqual(['1', '2']);
});

test('a station starts although parts of its plug-ins fail, also the module that was open last', () => {
  const fail = () => {
    throw new Error('Broken');
  };
  vi.spyOn(console, 'error').mockImplementation(() => {});
  Object.assign(station.views.default, { play_default_header: true, header: fail });
  station.views.default.sidebar_menu.rota = { text: 'Rota', condition: fail };
  globalThis.$sidebar_onload = fail;
  onTestFinished(() => void delete globalThis.$sidebar_onload);
  const { rerender } = startStation({ requests: requestsModule({ customInit: true, init: fail }) });
  expect(leaves()).toContain('Dashboard');
  expect(rerender).toHaveBeenCalledOnce();
});

test('a view that nobody brought gets one reload, and then a way out', () => {
  const { rerender } = startStation({}, { view: HOSTILE });
  expect([vrel.storage.get('platformNotExisting'), $('.vrelModal').length]).toEqual(['1', 0]);
  station.init().init();
  expect($('.vrelModal .alert b').text()).toBe(HOSTILE);
  expect($('#kesto-header, #kesto-sidebar')).toHaveLength(0);
  expect(rerender).not.toHaveBeenCalled();
});

test.each([
  [undefined, 0],
  [true, 1],
])("a view's own header, with play_default_header %s", (play_default_header, usual) => {
  const found: number[] = [];
  Object.assign(station.views.default, { play_default_header, header: () => found.push($('#kesto-header').length) });
  startStation();
  expect(found).toEqual([usual]);
});

test('the side menu holds the items of the view, the permitted links, language and logout, in the spoken language', () => {
  app.station_perms = { perms: '{"perm_statistics":"1","perm_linkless":1,"perm_sendPushs":0}', perm_editOffers: 1 };
  kesto_register_station_sidebar_link('perm_linkless', { icon: '' } as any);
  Object.assign(station.views.default.sidebar_menu, {
    rota: { text: { en: 'Rota', de: 'Dienstplan' } },
    secret: { text: 'Secret', condition: () => false },
  });
  startStation({ requests: requestsModule() });
  expect(leaves()).toEqual(['Dashboard', 'Rota', 'Customize', 'Statistics', 'Change language', 'Logout']);

  languages.activeLang = 'de';
  language.renewWords();
  expect(leaves().slice(1, 3)).toEqual(['Dienstplan', label('perm_editOffers')]);
  expect([vrel.active.page(), $('.station-head-btn.active').text()]).toEqual(['dashboard', label('requests')]);

  const open = vi.spyOn(window, 'open').mockReturnValue(null);
  station.helpers.clickModule('perm_statistics');
  expect(open.mock.lastCall?.[0]).toMatch(/&nav=statistics-app-clicks$/);
  expect($('#zurich-1')).toHaveLength(1);
});

test('a module from the side menu gets the page, the options of this view, its periods and a redraw', () => {
  const rota = { init: vi.fn(), getOrders: true, pollingTimer: 5000, opts: { default: { week: 1 } } };
  station.views.default.sidebar_menu['ro"ta'] = { text: 'Rota' };
  const { rerender, poll } = startStation({ requests: requestsModule(), 'ro"ta': rota });
  station.settings.put('module_opts_ro"ta', { default: { team: 'bar' } });
  station.helpers.clickModule('ro"ta');
  expect($('.zurich-block').get()).toEqual([station.containers['ro"ta'][0]]);
  expect($('#kesto-header').hasClass('kesto-header-hide')).toBe(false);
  expect(rota.init).toHaveBeenCalledExactlyOnceWith(station.containers['ro"ta'], { week: 1, team: 'bar' });
  expect(rerender).toHaveBeenCalledTimes(2);
  vi.advanceTimersByTime(10_000);
  expect(poll).toHaveBeenCalledTimes(2);

  vrel.app.helpers.reload();
  expect(rota.init).toHaveBeenCalledTimes(2);
  station.helpers.clickModule('dashboard');
  vi.advanceTimersByTime(59_000);
  expect(poll).toHaveBeenCalledTimes(2);
});

test('a module that is opened again keeps what it was given', () => {
  const given: unknown[] = [];
  station.views.default.sidebar_menu.rota = {};
  startStation({ requests: requestsModule(), rota: { init: () => given.push(globalThis.$SidebarParameters) } });
  vrel.sidebar.click('rota', '', false, '', { week: 7 });
  station.helpers.reloadActiveModule();
  expect(given).toEqual([{ week: 7 }, { week: 7 }]);
});

test('a module that fills the page goes on fetching after a logout that was called off', () => {
  const rota = { init() {}, getOrders: vi.fn() };
  Object.assign(station.views.default, { sidebar_menu: { rota: {} }, home: 'rota' });
  app.station_type = 'till';
  startStation({ till: {}, rota }).rerender.mockRestore();
  $('#kesto-sidebar .subtop').last().trigger('click');
  vrel.station.rerender();
  expect(rota.getOrders).toHaveBeenCalledOnce();
});

test.each([
  ['as text', '{"zero":0,"returned":"0","off":"false"}'],
  ['as the list that servers write for none', []],
])('an option holds at once, and the server is told, when the others come %s', (_how, options) => {
  const calls = fakeServers(() => null);
  app.station_opts = options as any;
  const done = vi.fn();
  station.helpers.setOption('columns', 3, done);
  expect(done).toHaveBeenCalled();
  const unset = ['zero', 'returned', 'off', 'constructor'];
  expect(['columns', ...unset].map(station.helpers.getOption)).toEqual([3, ...unset.map(() => false)]);
  expect(JSON.parse(localStorage.app).station_opts.columns).toBe(3);
  const heldByPlugin = app.station_opts;
  station.helpers.setOption('columns', 4);
  expect(heldByPlugin.columns).toBe(4);
  expect(calls[0].fields).toMatchObject({ key: 'columns', val: '3' });
});

test.each([
  ['Mozilla/5.0 (Windows NT 10.0)', '', 1],
  ['Mozilla/5.0 (Macintosh; Intel Mac OS X)', '', 1],
  ['Mozilla/5.0 (Windows NT 10.0)', '?no-banner=1', 0],
  ['Mozilla/5.0 (iPhone; like Mac OS X)', '', 0],
])('%s%s is offered the whole screen %i times, also after a second start', (agent, query, offers) => {
  vrel.toast.closeAll();
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent);
  history.replaceState(null, '', `/${query}`);
  startStation();
  station.init().init();
  expect($('.kesto-toaster')).toHaveLength(offers);
});

test("the installed app lets the tablet turn, and opens the administration in the shell's browser", () => {
  fakeShell();
  const [unlock, open] = [vi.fn(), vi.fn()];
  vi.stubGlobal('screen', { orientation: { unlock } });
  vi.stubGlobal('cordova', { InAppBrowser: { open } });
  onTestFinished(() => void vi.unstubAllGlobals());
  app.station_perms = { perm_statistics: 1 };
  startStation();
  station.init().init();
  station.helpers.clickModule('perm_statistics');
  expect(unlock).toHaveBeenCalledOnce();
  expect(open.mock.lastCall?.[0]).toMatch(/&nav=statistics-app-clicks$/);
});
