import { beforeEach, expect, test, vi } from 'vitest';
import { fakeApp } from '../../../journeys/support/fake-app';
import { fakeServers } from '../../../journeys/support/fake-servers';

let page: ReturnType<typeof fakeApp>;
beforeEach(() => {
  vi.useFakeTimers();
  localStorage.clear();
  page = fakeApp();
  return () => vi.useRealTimers();
});
const settle = () => vi.advanceTimersByTimeAsync(0);

const GUEST = { uid: 'guest1', email: 'temporaryuser.abc@guests.example' };
const MIRA = { uid: 'mira', email: 'mira@example.com' };

test('targets: the cloud host, an endpoint of a plug-in, the main servers', async () => {
  const calls = fakeServers();
  vrel.query('Order/Send');
  vrel.query('payments/AppUser/Get', true);
  vrel.query('payments/AppUser/Get', true, {}, '', '', true);
  await settle();
  expect(calls.map(({ url }) => url)).toEqual([
    'http://demo.vrelhaven.example/api/Order/Send',
    'http://demo.vrelhaven.example/api/kestoin/payments/cloud/AppUser/Get',
    `${options.uri.wp}api/v4/payments/AppUser/Get`,
  ]);
});

test('a reply changes the globals before its caller sees it, and nothing else', async () => {
  const reply = JSON.parse('{"GC-DATA":{"b":2,"__proto__":{"bad":1}},"other":{"x":1},"constructor":{"bad":1}}');
  fakeServers(() => [200, reply]);
  kesto_register_global_variable('GC-DATA', { a: 1 });
  const seen = vi.fn(() => ({ ...kesto_get_global_variable('GC-DATA') }));
  vrel.query('Order/Send', false, {}, seen);
  await settle();
  expect(seen).toHaveBeenCalledWith(reply);
  expect(seen).toHaveReturnedWith({ a: 1, b: 2 });
  expect(Object.keys(window.$KESTO_GLOBALS ?? {})).toEqual(['GC-DATA']);
  expect({}).not.toHaveProperty('bad');
});

test('a failure is shown only when it is final, and a new request is never taken for a repeat', async () => {
  const calls = fakeServers(() => undefined);
  const fields = { id: 1 };
  vrel.query('Order/Send', false, fields, '', '', false, '', true);
  await vi.advanceTimersByTimeAsync(8999);
  expect(page.popup.no_internet).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(page.popup.no_internet).toHaveBeenCalledTimes(1);

  vrel.query('Order/Send', false, fields);
  await settle();
  const orders = calls.filter(({ url }) => url.endsWith('Order/Send'));
  expect(orders.map((call) => call.fields.retryAmount)).toEqual([undefined, '2', '1', '0', undefined]);
});

test.each([
  [undefined, 65000],
  [true, 15000],
  ['', 0],
  [500, 500],
] as const)('time limit %s', async (given, used) => {
  const calls = fakeServers();
  vrel.query('Order/Send', false, {}, '', '', false, given);
  await settle();
  expect(calls[0].timeout).toBe(used);
});

test('a failure inside the server is a failure, whatever the transport says', async () => {
  const calls = fakeServers(({ url }) => [
    200,
    url.includes('Order') && { pdo_error: 'deadlock', 'GC-DATA': { a: 1 } },
  ]);
  const [success, failed] = [vi.fn(), vi.fn()];
  kesto_register_global_variable('GC-DATA');
  vrel.request('Order/Send', { password: 'secret' }, '', success, failed, true, '', true);
  await settle();
  expect(failed).toHaveBeenCalledWith({ pdo_error: 'deadlock', 'GC-DATA': { a: 1 } });
  expect(success).not.toHaveBeenCalled();
  expect(kesto_get_global_variable('GC-DATA')).toEqual({});
  expect(loader.stop).toHaveBeenCalled();
  expect(calls[1].fields).toMatchObject({
    error_type: 'MOBILE vrel.request',
    error_file: '<strong>pdo_error</strong>',
  });
  expect(calls[1].fields.error_message).not.toContain('secret');
});

test('without a server token a request fails like one without a connection', () => {
  const calls = fakeServers();
  page.auth.user = GUEST;
  page.auth.getToken.mockImplementation((_callback, failed) => failed?.('no'));
  const failed = vi.fn();
  vrel.query('Order/Send', false, {}, '', failed);
  vrel.query('Order/Send', false, {}, '', failed, true);
  expect(failed).toHaveBeenCalledTimes(2);
  expect(failed).toHaveBeenCalledWith(expect.objectContaining({ status: 0 }), '', 'Error');
  expect(calls.filter(({ url }) => url.endsWith('Order/Send'))).toEqual([]);
});

test('a refused server token is exchanged once; when that does not help, the failure shows', async () => {
  const calls = fakeServers(({ headers }) => [headers.Authorization === 'Bearer token-b' ? 200 : 401, { error: 'x' }]);
  const sent = () => calls.splice(0).filter(({ url }) => url.endsWith('AppUser/Insert'));
  page.auth.user = MIRA;
  page.auth.renewToken.mockImplementation((callback) => callback('token-b'));
  const success = vi.fn();
  vrel.query('AppUser/Insert', false, {}, success);
  await settle();
  expect(success).toHaveBeenCalled();
  expect(sent().map(({ headers }) => [headers['x-qk-uid'], headers.Authorization])).toEqual([
    ['mira', 'Bearer token-a'],
    ['mira', 'Bearer token-b'],
  ]);
  page.auth.renewToken.mockImplementation((_callback, failed) => failed('a temporary guest'));
  vrel.query('AppUser/Insert');
  await settle();
  expect(page.popup.unknown_error.mock.calls).toEqual([['x', true]]);
  expect(sent()).toHaveLength(2);
});

test('headers tell the page, but no login code of its address, and keep to letters that can be sent', async () => {
  const calls = fakeServers();
  history.replaceState(null, '', '/?lac=1&h=demo&p=pass&n=Mira#top');
  page.auth.user = { uid: 'm', email: 'mira@łąka.example' };
  vrel.cookie.set('qk_auth', 'a');
  vrel.query('Order/Send');
  await settle();
  expect(calls[0].headers).toMatchObject({
    'x-kesto-ref': 'http://demo.localhost:8100/?lac=&h=demo&p=&n=Mira',
    'x-kesto-bp': expect.stringMatching(/^\w{8}-\w{8}-\w{8}$/),
    'qk-mail': 'mira@%C5%82%C4%85ka.example',
  });
});
