import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';

beforeEach(() => {
  localStorage.clear();
  // The next test file gets the same document, and would hear the device's back button twice.
  const listen = vi.spyOn(document, 'addEventListener').mockReturnValue();
  return () => listen.mockRestore();
});

test('a link to a view is followed only when the page has started again without the stored session', () => {
  const goOn = vi.spyOn(vrel.firebase.auth.secrets, 'load').mockReturnValue();
  const calls = fakeServers(() => null);
  history.replaceState(null, '', '/?pub=hkDemo01:::31');
  const session = { 'x-kesto-token1': 'a', 'x-kesto-token2': 'b', appData: '{}', fqdn: 'demo.localhost' };
  for (const [key, value] of Object.entries(session)) vrel.cookie.set(key, value);

  vrel.app.loadCallBack();
  // Silent servers don't keep the guest waiting.
  expect(calls).toMatchObject([{ url: 'http://demo.localhost/api/__TOKENIZER__/Logout', timeout: 2000 }]);
  expect([login.qk_auth_setted(), goOn.mock.calls.length]).toEqual([false, 0]);
  vrel.app.loadCallBack();
  expect(goOn).toHaveBeenCalledOnce();
});

test.each([
  ['', true],
  ['station', true],
  ['12', false],
])('with the stored room "%s" the stored record of a station counts: %s', (room, counts) => {
  vi.spyOn(vrel.firebase.auth.secrets, 'load').mockReturnValue();
  history.replaceState(null, '', '/');
  const session = { 'x-kesto-token1': 'a', 'x-kesto-token2': 'b', appData: '{}', room };
  for (const [key, value] of Object.entries(session)) vrel.cookie.set(key, value);
  app.station_enabled = true;
  vrel.app.loadCallBack();
  expect(app.station_enabled).toBe(counts);
});

test.each([
  ['?preview&h=demo&r=12&n=Ana&p=x&lang=de', '?lang=de'],
  ['?las=code&s=kitchen&r=7', ''],
  ['?r=7&n=summer&s=3', '?r=7&n=summer&s=3'],
])('where nobody is logged in, the way back to "%s" leads to "%s"', (address, left) => {
  vi.spyOn(vrel.firebase.auth.secrets, 'load').mockReturnValue();
  history.replaceState(null, '', '/');
  vrel.app.loadCallBack();
  history.replaceState(null, '', `/${address}`);
  dispatchEvent(new PopStateEvent('popstate'));
  expect(location.search).toBe(left);
});
