import { beforeEach, expect, test } from 'vitest';
import { fakeServers } from '../../journeys/support/unit/fake-servers';
import { runningApp } from '../../journeys/support/unit/running-app';

beforeEach(() => {
  runningApp();
  vrel.whitelabel.active = true;
  for (const key of ['x-kesto-token1', 'x-kesto-token2', 'appData']) vrel.cookie.set(key, key);
  hotel = 'member';
});

test('the headers of all sessions go along, and the caller gets the pending request', async () => {
  const calls = fakeServers(() => [200, { a: 1 }]);
  const pending = ajax_qk({ R: 'getContent', S: true }, 1, { 'x-qk-lang': 'fr' });
  expect(await pending).toEqual({ a: 1 });
  expect(calls[0]).toMatchObject({ method: 'GET', url: 'http://demo.vrelhaven.example/qkApi', timeout: 65000 });
  expect(calls[0].fields).toMatchObject({ R: 'getContent', S: 'true' });
  expect(calls[0].headers).toMatchObject({
    'x-kesto-token1': 'x-kesto-token1',
    'qk-auth': '',
    'qk-mail': '',
    'x-qk-lang': 'fr',
  });
  expect(calls[0].fields).not.toHaveProperty('$store');
});

test('a guest who is checked in at the shown member of a group app asks that member', async () => {
  const calls = fakeServers();
  whitelabel.connect = { type: 2 };
  await ajax_qk({});
  hotel = 'other';
  await ajax_qk({});
  expect(calls.map(({ method, url }) => `${method} ${new URL(url).host}`)).toEqual([
    'POST member.vrelhaven.example',
    'POST demo.vrelhaven.example',
  ]);
});
