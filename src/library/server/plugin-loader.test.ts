import { beforeEach, expect, test, vi } from 'vitest';

beforeEach(() => {
  vi.useFakeTimers();
  Object.assign(app, { plugins: { js: ['plugins/shop/shop.js'] }, station_enabled: false });
  app.action.requireExternalScripts = (next, files) => next(false, files || []);
  return () => void vi.useRealTimers();
});

test('staff read that a plug-in is missing, until they have seen it', () => {
  app.station_enabled = app.init.finished = true;
  app.action.loadEach = async (files, ended) => ended(files);
  const notices = () => $('.kesto-toaster').text();
  vrel.plugins.init();
  expect(notices()).toBe('');
  vi.advanceTimersByTime(1000);
  vrel.toast.closeAll(); // whoever saves something does so
  vi.advanceTimersByTime(2000);
  expect(notices()).toContain('orders may not show');
  $('.kesto-toast-close').trigger('click');
  vi.advanceTimersByTime(60_000);
  expect(notices()).toBe('');
});

test('guests find in the bar at once what a late plug-in adds to it', () => {
  const slider = $('<div id="slider">').appendTo(document.body);
  vrel.play.header(slider);
  vrel.play.bar(slider);
  app.action.loadEach = async (_files, ended) => {
    kesto_extend_template('mobile', 'bars', 'shop', (bar) => bar.append('Basket'));
    ended([]);
  };
  vrel.plugins.init();
  vi.advanceTimersByTime(1000);
  expect(slider.children('.kesto-element-bars').text()).toContain('Basket');
  expect(slider.children()).toHaveLength(2);
});
