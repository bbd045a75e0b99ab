import { beforeEach, expect, test } from 'vitest';
import { noteLogin } from '../session/last-login';
import { chooseRoute } from './route';

const session = { 'x-kesto-token1': 'a', 'x-kesto-token2': 'b', appData: '{}' };

beforeEach(() => localStorage.clear());

test.each<[address: string, stored: Record<string, string>, route: string]>([
  ['', {}, 'anonymous'],
  ['', session, 'auth_skip'],
  ['?station', {}, 'station'],
  ['?station=0', {}, 'anonymous'],
  ['?station', session, 'auth_skip'],
  ['?preview', session, 'anonymous'],
  ['?preview&h=demo&r=12&n=Mia&p=x', session, 'station'],
  ['?las=1&s=desk', { username: 'Desk' }, 'auth_skip'],
  ['?las=1&s=Desk', { username: 'desk' }, 'modal.login'],
  ['?las=1', {}, 'modal.login'],
  ['?lac&n=Mia', { username: 'Mia' }, 'auth_skip'],
  ['?lac&n=Mia', { username: 'Ben' }, 'modal.login'],
  ['?station&darida=abc', { ...session, darida: 'abc' }, 'auth_skip'],
  ['?darida=abc', { darida: 'abc' }, 'station'],
])('"%s" with %o goes by %s', (address, stored, route) => {
  history.replaceState(null, '', `/${address}`);
  for (const [key, value] of Object.entries(stored)) vrel.cookie.set(key, value);
  expect(chooseRoute()).toBe(route);
});

const HOUR = 3600;
test.each([
  ['goes on', '12', HOUR, 'auth_skip'],
  ['goes on where they came by a code before', '13', HOUR, 'auth_skip'],
  ['logs in where they have moved', '14', HOUR, 'modal.login'],
  ['logs in where they stay on', '12', -HOUR, 'modal.login'],
])("a guest who opens their room's link %s", (_what, room, left, route) => {
  history.replaceState(null, '', `/?lac&h=demo&r=${room}&n=Mia&p=x`);
  const stay = {
    ...session,
    hotel: 'demo',
    room: '13',
    username: 'Mia',
    timeout: String(Math.floor(Date.now() / 1000) + left),
  };
  for (const [key, value] of Object.entries(stay)) vrel.cookie.set(key, value);
  noteLogin('demo', '12', 'Mia');
  expect(chooseRoute()).toBe(route);
});
