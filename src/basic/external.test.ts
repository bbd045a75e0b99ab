/*
 * Drives `external` along each of its routes: a window in a browser, then for the installed app a
 * browser tab, the shell's view, the system or a frame. `window.open` and the shell's view are
 * spies that all tests share. Before each test their calls are forgotten and the app counts as one
 * on iOS without plug-ins, so a test sets only what its route depends on.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const LINK = 'https://harbour.example/menu';
const asWindow = (url = LINK) => [url, '_blank', 'location=no,noopener'];
const openWindow = vi.spyOn(window, 'open').mockReturnValue(null);
const openView = vi.fn();

beforeEach(() => {
  localStorage.clear();
  vi.clearAllMocks();
  isDeviceApp = true;
  platform = 'IOS';
  globalThis.cordova = { InAppBrowser: { open: openView } };
});
afterEach(() => {
  isDeviceApp = false;
  platform = null;
  Reflect.deleteProperty(globalThis, 'cordova');
});

test('a browser opens a window that does not reach the app', () => {
  isDeviceApp = false;
  external(LINK);
  expect(openWindow).toHaveBeenCalledWith(...asWindow());
});

test('addresses that run code are refused, those of other apps are not', () => {
  // Four of these contain `http`, so a check that merely looks for that text would let them
  // through. The second hides its scheme behind a blank and a line break, which browsers drop when
  // they read an address.
  for (const url of ['javascript:alert("http")', ' java\nscript:0//http', 'data:text/html,http', 'file:///http', ''])
    external(url, false, true);
  expect(openView).not.toHaveBeenCalled();
  external('twint://pay?http');
  expect(openView).toHaveBeenCalledWith('twint://pay?http', '_blank', 'location=no');
});

test('the installed app prefers a browser tab, then its own view, then a window', () => {
  const tab = { isAvailable: vi.fn(), openUrl: vi.fn() };
  cordova.plugins = { browsertab: tab };
  tab.isAvailable.mockImplementationOnce((answer) => answer(true));
  external(LINK);
  expect(tab.openUrl).toHaveBeenCalledWith(LINK, expect.any(Function));
  tab.isAvailable.mockImplementationOnce((answer) => answer(false));
  external(LINK);
  // The one call comes from the second link, since the first went to the tab.
  expect(openView).toHaveBeenCalledTimes(1);
  openView.mockImplementationOnce(() => {
    throw new Error('no view');
  });
  // Without `browsertab` the link goes straight to the view, whose error is caught and leads to
  // the window.
  cordova.plugins = {};
  external(LINK);
  expect(openWindow).toHaveBeenCalledWith(...asWindow());
});

test('a tab that does not open says so', () => {
  cordova.plugins = {
    browsertab: { isAvailable: (answer) => answer(true), openUrl: (_url, failed) => failed() },
  };
  external(LINK);
  expect($('.kesto-toaster').text()).toBe('failed to launch browser tab');
});

test.each(['HTTP://old.example', 'mailto:desk@harbour.example', 'tel:+41440000000'])(
  'Android hands %s to the system, even when it is meant for a frame',
  (url) => {
    platform = 'ANDROID';
    // The third argument asks for a frame, but the checks for calls, messages and unencrypted
    // pages come before it.
    external(url, false, true);
    expect(openView).toHaveBeenCalledWith(url, '_system', 'location=no');
  },
);

test('a frame gets a page of its own and a style sheet that leaves with it', () => {
  vi.useFakeTimers();
  globalThis.container = $('<div>');
  // `getActive` reads this variable anew at each call, so assigning another page later acts as
  // leaving the frame's page.
  let active = $('<div>').append(container);
  const swiper = { new: vi.fn(), delete_all_from_here: vi.fn(), getActive: () => active };
  Object.assign(vrel.plugins, { swiper });
  external(LINK, false, true);
  expect(swiper.new).toHaveBeenCalledWith({ 'data-external-iframe': 1, 'data-delete-on-swipe-back': 1 });
  expect(container.find('iframe').attr('src')).toBe(LINK);
  vi.advanceTimersByTime(1000);
  expect($('#external-iframe-css')).toHaveLength(1);
  // The new page holds no frame, so the condition handed to `vrel.css.new` turns false and the
  // style has to go.
  active = $('<div>');
  vi.advanceTimersByTime(300);
  expect($('#external-iframe-css')).toHaveLength(0);
  vi.useRealTimers();
});

test.each([
  ['allowed', 3, undefined, 0, '_blank'],
  ['not asked yet, then denied', 0, 2, 1, '_system'],
  ['not asked yet, then allowed', 0, 3, 1, '_blank'],
])('tracking is asked for once: %s', async (_case, trackingPermission, answer, questions, target) => {
  // A permission of 3 is neither open nor denied, so no question follows. With 0 the question is
  // put, and an answer of 2 is remembered as denied, which turns the target from `_blank` to
  // `_system`.
  const idfa = {
    TRACKING_PERMISSION_NOT_DETERMINED: 0,
    TRACKING_PERMISSION_DENIED: 2,
    getInfo: vi.fn(async () => ({ trackingLimited: false, trackingPermission })),
    requestPermission: vi.fn(async () => answer as number),
  };
  cordova.plugins = { idfa };
  external(LINK, true);
  // The link opens only after the promises of the question have settled, hence the polling.
  await expect.poll(() => openView.mock.calls).toEqual([[LINK, target, 'location=no']]);
  // By now the question is marked as asked, so this call opens the link synchronously and the
  // counts can be checked at once.
  external(LINK, true);
  expect(openView).toHaveBeenCalledTimes(2);
  expect(idfa.getInfo).toHaveBeenCalledTimes(1);
  expect(idfa.requestPermission).toHaveBeenCalledTimes(questions);
});

test('a phone that knows no such question opens the link all the same', async () => {
  // Even `getInfo` rejects here. The error is logged, and the link opens in the step after it.
  const refuse = () => Promise.reject(new Error('too old'));
  cordova.plugins = {
    idfa: {
      TRACKING_PERMISSION_NOT_DETERMINED: 0,
      TRACKING_PERMISSION_DENIED: 2,
      getInfo: refuse,
      requestPermission: refuse,
    },
  };
  external(LINK, true);
  await expect.poll(() => openView.mock.calls.length).toBe(1);
});
