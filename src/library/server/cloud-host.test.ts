import { beforeEach, describe, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { runningApp, signIn } from '../../../journeys/support/unit/running-app';
import { showFailedRequest } from '../../pure/failed-request';

let popups: ReturnType<typeof runningApp>;
beforeEach(() => {
  vi.useFakeTimers();
  localStorage.clear();
  popups = runningApp();
  return () => vi.useRealTimers();
});
const settle = () => vi.advanceTimersByTimeAsync(0);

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
  expect(popups.no_internet).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(1);
  expect(popups.no_internet).toHaveBeenCalledTimes(1);

  vrel.query('Order/Send', false, fields);
  await settle();
  const orders = calls.filter(({ url }) => url.endsWith('Order/Send'));
  expect(orders.map((call) => call.fields.retryAmount)).toEqual([undefined, '2', '1', '0', undefined]);
});

test('a repeat goes to the app that was asked, also when another one is open by then', async () => {
  const calls = fakeServers(() => undefined);
  for (const to of ['cloud', 'main'] as const) vrel.ask({ to, target: 'Order/Send', retries: 1, failed() {} });
  Object.assign(globalThis, { fqdn: 'next.example', pApi_fqdn: 'next.example', pApi_serverToken: 'of the next' });
  await vi.advanceTimersByTimeAsync(3000);
  const asked = calls.filter(({ url }) => url.endsWith('Order/Send')).map(({ headers }) => headers);
  const app = ['x-qk-fqdn', 'x-qk-fqdn-origin', 'x-qk-servertoken'].map((name) => asked.map((sent) => sent[name]));
  expect(app).toEqual([
    Array(4).fill('member.vrelhaven.example'),
    Array(4).fill('demo.vrelhaven.example'),
    Array(4).fill('app-token'),
  ]);
});

test('servers can tell the repeat of a question from that of the same one before', async () => {
  const calls = fakeServers(() => undefined);
  for (const _ of [1, 2]) {
    vrel.ask({ target: 'Order/FetchLast/Fetch', retries: 1, failed() {} });
    await vi.advanceTimersByTimeAsync(3000);
  }
  const questions = calls.filter(({ url }) => url.endsWith('FetchLast/Fetch'));
  const [first, itsRepeat, second, ...others] = questions.map(({ fields }) => fields._);
  expect([itsRepeat, others]).toEqual([first, [second]]);
  expect(second).not.toBe(first);
});

test('a repeat that waits stays what it was, while its record is used for another request', async () => {
  const calls = fakeServers(() => undefined);
  const fields = { id: 1 };
  vrel.ask({ target: 'Order/Send', fields, retries: 1 });
  await settle();
  fields.id = 2;
  vrel.ask({ target: 'Order/Send', fields });
  await vi.advanceTimersByTimeAsync(3000);
  const orders = calls.filter(({ url }) => url.endsWith('Order/Send'));
  expect(orders.map(({ fields }) => [fields.id, fields.retryAmount])).toEqual([
    ['1', undefined],
    ['2', undefined],
    ['1', '0'],
  ]);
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
  expect($('.kesto-loader')).toHaveLength(1);
  await settle();
  expect(failed).toHaveBeenCalledWith({ pdo_error: 'deadlock', 'GC-DATA': { a: 1 } });
  expect(success).not.toHaveBeenCalled();
  expect(kesto_get_global_variable('GC-DATA')).toEqual({});
  expect($('.kesto-loader')).toHaveLength(0);
  expect(calls[1].fields).toMatchObject({
    error_type: 'MOBILE vrel.request',
    error_file: '<strong>pdo_error</strong>',
  });
  expect(calls[1].fields.error_message).not.toContain('secret');
});

test('without a server token a request fails like one without a connection', async () => {
  const calls = fakeServers(({ url }) => (url.includes('__TOKENIZER__') ? [200, {}] : undefined));
  signIn('mira');
  const failed = vi.fn();
  vrel.query('Order/Send', false, {}, '', failed);
  vrel.query('Order/Send', false, {}, '', failed, true);
  await settle();
  expect(failed).toHaveBeenCalledTimes(2);
  expect(failed).toHaveBeenCalledWith(expect.objectContaining({ status: 0 }), '', 'Error');
  expect(calls.filter(({ url }) => url.endsWith('Order/Send'))).toEqual([]);
});

test('a refused server token is exchanged once; when that does not help, the failure shows', async () => {
  let accepted = 'Bearer new';
  const calls = fakeServers(({ url, headers }) => {
    if (url.includes('__TOKENIZER__')) return [200, { token: 'new' }];
    return [headers.Authorization === accepted ? 200 : 401, { error: 'Please sign in again' }];
  });
  const sent = () => calls.splice(0).filter(({ url }) => url.endsWith('AppUser/Insert'));
  signIn('ben');
  vrel.firebase.auth.secrets.set('fbt.ben', 'old');
  const success = vi.fn();
  vrel.query('AppUser/Insert', false, {}, success);
  await settle();
  expect(success).toHaveBeenCalled();
  expect(sent().map(({ headers }) => [headers['x-qk-uid'], headers.Authorization])).toEqual([
    ['ben', 'Bearer old'],
    ['ben', 'Bearer new'],
  ]);
  accepted = 'none';
  vrel.query('AppUser/Insert');
  await settle();
  expect(popups.unknown_error.mock.calls).toEqual([['Please sign in again', true]]);
  expect(sent()).toHaveLength(2);
});

test('headers tell the page, but no login code of its address, and keep to letters that can be sent', async () => {
  const calls = fakeServers();
  history.replaceState(null, '', '/?lac=1&h=demo&p=pass&n=Mira&token=T#top');
  signIn('mira', 'mira@łąka.example');
  vrel.cookie.set('qk_auth', 'a');
  vrel.query('Order/Send');
  await settle();
  expect(calls[0].headers).toMatchObject({
    'x-kesto-ref': 'http://demo.localhost:8100/?lac=&h=demo&p=&n=Mira&token=',
    'x-kesto-bp': expect.stringMatching(/^\w{8}-\w{8}-\w{8}$/),
    'qk-mail': 'mira@%C5%82%C4%85ka.example',
  });
});

test("a session goes along when its app moves; other members of a group don't know that of a room's guest", async () => {
  const calls = fakeServers();
  for (const key of ['x-kesto-token1', 'x-kesto-token2']) vrel.cookie.set(key, 'a');
  vrel.cookie.set('fqdn', 'demo.older.example');
  const tokenAt = async (host: string, connect: object, question = {}): Promise<unknown> => {
    fqdn = host;
    whitelabel = { data: {}, connect };
    vrel.ask({ target: 'Order/Send', ...question });
    await settle();
    return calls.pop()?.headers['x-kesto-token1'];
  };
  const visit = { type: 1, uid: 'bakery', public: true };
  expect(await tokenAt('www.harbour.example', { ...visit, packageName: 'com.vrelhaven.demo' })).toBe('a');
  expect(await tokenAt('demo.vrelhaven.example', visit)).toBe('a');
  expect(await tokenAt('bakery.vrelhaven.example', visit)).toBeUndefined();
  // What has waited since is the session's all the same.
  expect(await tokenAt('bakery.vrelhaven.example', visit, { to: 'main', replayed: {} })).toBe('a');
});

test("other members of a group don't get the older keys of a room's guest either", async () => {
  const calls = fakeServers();
  vrel.cookie.set('qk_auth', 'a');
  vrel.cookie.set('qk_auth2', 'demo.vrelhaven.example:b');
  login.setVars();
  whitelabel = { data: {}, connect: { type: 1, uid: 'bakery', public: true } };
  const keys = [];
  for (const host of ['demo.vrelhaven.example', 'bakery.vrelhaven.example']) {
    fqdn = host;
    vrel.ask({ target: 'Order/Send' });
    await settle();
    keys.push(calls.pop()?.headers['qk-auth']);
  }
  expect(keys).toEqual(['a', undefined]);
});

test('what one customer has sent is never repeated in the name of the next', async () => {
  const { secrets } = vrel.firebase.auth;
  const calls = fakeServers(({ url, headers }) => {
    if (url.includes('__TOKENIZER__')) return [200, { token: 'of tom' }];
    if (headers['x-qk-uid'] === 'mira') return undefined;
    return [headers.Authorization === 'Bearer of tom' ? 200 : 401, {}];
  });
  signIn('mira');
  secrets.set('fbt.mira', 'of mira');
  const failed = vi.fn();
  vrel.ask({ target: 'AppUser/Update', fields: { data: { city: 'Bern' } }, retries: 3, failed });
  signIn('tom');
  await vi.advanceTimersByTimeAsync(10_000);
  const sent = calls.filter(({ url }) => url.endsWith('AppUser/Update'));
  expect([sent.map(({ headers }) => headers['x-qk-uid']), failed.mock.calls.length]).toEqual([['mira'], 1]);
});

describe('an outcome is only for whoever has asked', () => {
  const logIn = (token: string, name: string) => {
    for (const [key, value] of Object.entries({
      'x-kesto-token1': token,
      hotel: 'demo',
      room: 'station',
      username: name,
    })) {
      vrel.cookie.set(key, value);
      if (key in globalThis) Object.assign(globalThis, { [key]: value });
    }
    vrel.app.polling.session = token;
  };
  const temporary = (uid: string) => signIn(uid, `temporaryuser.${uid}@guest.example`);
  const enter = {
    bar: () => logIn('a', 'Bar'),
    'a preview beside the bar'() {
      logIn('a', 'Bar');
      vrel.app.polling.session = '';
    },
    mira: () => signIn('mira'),
    guest: () => temporary('guest'),
    nobody() {},
  };
  const leave = {
    'logs out': () => vrel.cookie.clear(),
    'makes room for the next login': () => logIn('b', 'Kitchen'),
    'has opened the same login in another tab': () => vrel.cookie.set('x-kesto-token1', 'b'),
    'signs out': () => Object.assign(vrel.firebase.auth, { user: null }),
    'is followed by another customer': () => signIn('tom'),
    'is followed by another guest': () => temporary('other'),
    'signs in': () => signIn('mira'),
  };

  test.each<[who: keyof typeof enter, does: keyof typeof leave, hears: string, more?: object]>([
    ['bar', 'logs out', ''],
    ['bar', 'makes room for the next login', 'abort'],
    ['a preview beside the bar', 'logs out', 'abort'],
    ['bar', 'has opened the same login in another tab', 'answer'],
    ['bar', 'logs out', 'answer', { outlivesLogin: true }],
    ['bar', 'logs out', 'answer', { to: 'main', replayed: {} }],
    ['mira', 'signs out', 'abort'],
    ['mira', 'is followed by another customer', 'abort'],
    ['mira', 'signs out', 'answer', { outlivesLogin: true }],
    ['guest', 'is followed by another guest', 'abort'],
    ['guest', 'signs in', 'answer'],
    ['nobody', 'signs in', 'answer'],
  ])('%s %s: %j %j', async (who, does, hears, more) => {
    const statuses = [200, 500];
    const heard: string[] = [];
    fakeServers(({ url }) =>
      url.includes('AppUser/Get') ? [statuses.shift() ?? 0, { error: 'Not now', 'GC-DATA': { of: who } }] : [200, {}],
    );
    for (const uid of ['mira', 'guest']) vrel.firebase.auth.secrets.set(`fbt.${uid}`, 'token');
    const answered = () => void heard.push('answer');
    const failed = ({ statusText }: any) => void heard.push(statusText === 'abort' ? 'abort' : 'answer');
    while (statuses.length) {
      localStorage.clear();
      enter[who]();
      kesto_register_global_variable('GC-DATA', {});
      vrel.ask({ target: 'AppUser/Get', answered, failed, ...more } as any);
      leave[does]();
      await settle();
    }
    expect(heard).toEqual(hears ? [hears, hears] : []);
    expect(kesto_get_global_variable('GC-DATA')).toEqual(hears === 'answer' ? { of: who } : {});
    expect(popups.unknown_error).not.toHaveBeenCalled();
  });

  test('the next customer is shown nothing of it, and no loader', async () => {
    fakeServers(() => [500, { error: 'Not now' }]);
    for (const isHandled of [false, true]) {
      signIn('mira');
      vrel.firebase.auth.secrets.set('fbt.mira', 'token');
      loader.start();
      vrel.ask({ target: 'AppUser/Get', failed: isHandled ? showFailedRequest : undefined });
      signIn('tom');
      await settle();
      expect([$('.popup-classic').length, loader.isShown()]).toEqual([0, false]);
    }
  });
});
