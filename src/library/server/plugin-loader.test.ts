import { expect, test, vi } from 'vitest';

test('staff read that a plug-in is missing, until they have seen it', () => {
  vi.useFakeTimers();
  Object.assign(app, { station_enabled: true, plugins: { js: ['plugins/station/station.js'] } });
  app.init.finished = true;
  app.action.requireExternalScripts = (next, files) => next(false, files || []);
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
