import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import { isLastLogin, noteLogin } from '../session/last-login';

beforeEach(() => {
  localStorage.clear();
  // The next test file gets the same document, and would hear the device's back button twice.
  const listen = vi.spyOn(document, 'addEventListener').mockReturnValue();
  return () => listen.mockRestore();
});

/** The device keeps a session, and whatever else is given. */
function store(more: Record<string, string>): void {
  const session = { 'x-kesto-token1': 'a', 'x-kesto-token2': 'b', appData: '{}', ...more };
  for (const [key, value] of Object.entries(session)) vrel.cookie.set(key, value);
}

test("a link to a view is followed only when the page has started again without the guest's session, with their tray", () => {
  const goOn = vi.spyOn(vrel.firebase.auth.secrets, 'load').mockReturnValue();
  const calls = fakeServers(() => null);
  history.replaceState(null, '', '/?pub=hkDemo01:::31');
  store({ fqdn: 'demo.localhost', hotel: 'demo', room: '12', basket: '{"5":{}}' });
  const redeem = vi.fn();
  kesto_register_uri_parameter('voucher', 'ANY', redeem);

  vrel.app.loadCallBack();
  // Silent servers don't keep the guest waiting.
  expect(calls).toMatchObject([{ url: 'http://demo.localhost/api/__TOKENIZER__/Logout', timeout: 2000 }]);
  expect([login.qk_auth_setted(), vrel.storage.get('basket'), goOn.mock.calls.length]).toEqual([false, '{"5":{}}', 0]);
  vrel.app.loadCallBack();
  expect(goOn).toHaveBeenCalledOnce();
  expect(redeem).toHaveBeenCalledOnce();
});

test('in a group the tray waits for its own business, and the next login can tell whose it is', () => {
  fakeServers(() => null);
  history.replaceState(null, '', '/?pub=hkDemo01:::31');
  store({ fqdn: 'bakery.localhost', hotel: 'bakery', room: '12', basket: '{"5":{}}' });
  noteLogin('bakery', '12', 'Ana');
  vrel.app.loadCallBack();
  expect(['basket', 'order.basket.bakery.localhost'].map(vrel.storage.get)).toEqual(['', '{"5":{}}']);
  expect([isLastLogin('bakery', '12', 'Ana'), isLastLogin('bakery', '12', 'Ben')]).toEqual([true, false]);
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

test.each([
  ['?lac&h=demo&r=12&n=Ana&p=x&lang=de', '?lang=de'],
  ['?las=code&s=ana', ''],
  ['?lac&h=demo&r=12&n=Ben&p=x', '?lac&h=demo&r=12&n=Ben&p=x'],
])('where Ana is logged in, a start at "%s" leaves "%s"', (address, left) => {
  vi.spyOn(vrel.firebase.auth.secrets, 'load').mockReturnValue();
  store({ room: '12', username: 'Ana' });
  history.replaceState(null, '', `/${address}`);
  vrel.app.loadCallBack();
  expect(location.search).toBe(left);
});

test.each([
  ['?pub=hkDemo01:::31', 'kitchen', true],
  ['?websimulator', 'kitchen', true],
  ['?lac&h=demo&r=12&n=Ana&p=x', 'kitchen', true],
  ['?las=code', 'kitchen', true],
  ['?darida=token', 'kitchen', true],
  ['?preview&h=demo&r=station&n=Kitchen&p=x', 'kitchen', false],
  ['?preview&h=demo&r=station&n=bar&p=x', 'kitchen', true],
  ['?preview&h=demo&r=station&n=bar&p=x', '', false],
  ['?station', 'kitchen', false],
])('whether "%s" asks the staff of a station that "%s" has opened: %s', (address, name, isAsked) => {
  const goOn = vi.spyOn(vrel.firebase.auth.secrets, 'load').mockReset().mockReturnValue();
  store({ room: 'station' });
  if (name) noteLogin('demo', 'station', name);
  history.replaceState(null, '', `/${address}`);
  vrel.app.loadCallBack();
  expect([$('.popup-classic').length, goOn.mock.calls.length]).toEqual(isAsked ? [1, 0] : [0, 1]);
  expect(login.qk_auth_setted()).toBe(true);
  $('.popup-classic, .plainmodal-overlay').remove();
});
