import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';

const SHOP = 'plugins/shop/shop.js';
const wait = (ms: number) => vi.advanceTimersByTimeAsync(ms);
let published: string;

beforeEach(() => {
  vi.useFakeTimers();
  published = 'sha256-old';
  fakeServers(() => [200, { plugins: { integrity: { [SHOP]: published } } }]);
  Object.assign(app, { plugins: { js: [SHOP], integrity: { [SHOP]: published } }, station_enabled: false });
  app.action.requireExternalScripts = (next, files) => next(false, files || []);
  return () => void vi.useRealTimers();
});

test('a plug-in that has made room for one of another name has the page start anew', async () => {
  const reload = vi.fn();
  vi.stubGlobal('location', { ...location, reload });
  vi.stubGlobal('fetch', async () => new Response()); // the servers answer, so nobody is told to change the connection
  const listed = { js: [SHOP] };
  fakeServers(() => [200, { plugins: listed }]);
  app.action.loadEach = async (files, ended) => ended(files);
  vrel.plugins.init();
  await wait(5000);
  expect(reload).not.toHaveBeenCalled();
  listed.js = ['plugins/shop/shop-2.js'];
  await wait(10_000);
  expect(reload).toHaveBeenCalledOnce();
  vi.unstubAllGlobals();
});

test('a station shows what a late plug-in brings as soon as nothing is open, also when it has just started anew', async () => {
  app.station_enabled = app.init.finished = true;
  sessionStorage.setItem('restarted-for-plugins', String(Date.now()));
  const draw = vi.spyOn(vrel.app.backend_user_types.station, 'init').mockReturnValue();
  app.action.loadEach = async (_files, ended) => ended([]);
  vrel.modal.new('Order 12');
  vrel.plugins.init();
  await wait(10_000);
  expect(draw).not.toHaveBeenCalled();
  vrel.modal.closeAll();
  await wait(10_000);
  expect(draw).toHaveBeenCalledOnce();
});

test('staff read that a plug-in is missing, until they have seen it', async () => {
  app.station_enabled = app.init.finished = true;
  app.action.loadEach = async (files, ended) => ended(files);
  const notices = () => $('.kesto-toaster').text();
  vrel.plugins.init();
  expect(notices()).toBe('');
  await wait(1000);
  vrel.toast.closeAll(); // whoever saves something does so
  await wait(2000);
  expect(notices()).toContain('orders may not show');
  expect(disturbing()).toBe(false); // a reload that the servers order may not wait for them
  $('.kesto-toast-close').trigger('click');
  await wait(60_000);
  expect(notices()).toBe('');
});

test('guests read that a filter keeps a plug-in away, until it comes', async () => {
  app.init.finished = true;
  let isThere = false;
  app.action.loadEach = async (files, ended) => ended(isThere ? [] : files);
  const toldWhen = async (plugin: number, page: number) => {
    vi.stubGlobal('fetch', async (address: string) => {
      const status = address === '/' ? page : plugin;
      if (!status) throw new TypeError('Failed to fetch');
      return new Response('', { status });
    });
    await wait(60_000);
    return $('.kesto-toaster').text();
  };
  vrel.plugins.init();
  expect([await toldWhen(404, 200), await toldWhen(0, 0)]).toEqual(['', '']);
  expect(await toldWhen(0, 200)).toContain('ad blocker');
  isThere = true;
  expect(await toldWhen(200, 200)).toBe('');
  vi.unstubAllGlobals();
});

test('guests find in the bar at once what a late plug-in adds to it', async () => {
  const slider = $('<div id="slider">').appendTo(document.body);
  vrel.play.header(slider);
  vrel.play.bar(slider);
  app.action.loadEach = async (_files, ended) => {
    kesto_extend_template('mobile', 'bars', 'shop', (bar) => bar.append('Basket'));
    ended([]);
  };
  vrel.plugins.init();
  await wait(1000);
  expect(slider.children('.kesto-element-bars').text()).toContain('Basket');
  expect(slider.children()).toHaveLength(2);
});

test('a plug-in that is replaced while the page starts is asked for by its new digest', async () => {
  const arrived = vi.fn();
  app.action.loadEach = async (files, ended) => {
    if (app.plugins.integrity?.[SHOP] !== 'sha256-new') return ended(files);
    arrived();
    ended([]);
  };
  vrel.plugins.init();
  await wait(2000);
  expect(arrived).not.toHaveBeenCalled();
  published = 'sha256-new';
  await wait(5000);
  expect(arrived).toHaveBeenCalledOnce();
});
