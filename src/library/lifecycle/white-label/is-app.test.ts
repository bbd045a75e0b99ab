import { afterEach, expect, test } from 'vitest';

afterEach(() => {
  localStorage.clear();
  history.replaceState(null, '', '/');
  Object.assign(globalThis, { $OP: null, isDeviceApp: false });
  vrel.app.not_whitelabel = false;
});

interface Where {
  address?: string;
  host?: string;
  shell?: string;
  switchedTo?: string;
  isUnknown?: boolean;
}

test.each<[where: Where, id: string, status: string | false]>([
  [{ host: 'abc' }, 'com.vrelhaven.abc', 'whitelabel'],
  [{ host: 'abc', isUnknown: true }, 'com.vrelhaven.abc', false],
  [{ host: 'abc-darida' }, 'com.vrelhaven.abc', 'whitelabel'],
  [{ host: 'lakeside-pilot' }, 'com.vrelhaven.lakeside', 'whitelabel'],
  [{ host: 'abc', address: '?config=com.vrelhaven.bakery' }, 'com.vrelhaven.bakery', 'whitelabel'],
  [{ address: '?config=com.kestova.preview' }, 'com.kestova.preview', false],
  [{ address: '?config=com.kestova.preview', switchedTo: 'bakery' }, 'com.vrelhaven.bakery', 'whitelabel'],
  [{ shell: 'com.brevlo.abc' }, 'com.vrelhaven.abc', 'whitelabel'],
  [{ shell: 'com.brevlo.preview' }, 'com.vrelhaven.preview', false],
])('%o runs the app %s', ({ address = '/', host = '', shell, switchedTo, isUnknown = false }, id, status) => {
  history.replaceState(null, '', address);
  Object.assign(globalThis, { $OP: host || null, isDeviceApp: !!shell, BuildInfo: { packageName: shell } });
  if (switchedTo) vrel.cookie.set('localUser.bundle', switchedTo);
  vrel.app.not_whitelabel = isUnknown;
  expect([vrel.app.isApp(false, true), vrel.app.isApp(true)]).toEqual([id, status]);
});
