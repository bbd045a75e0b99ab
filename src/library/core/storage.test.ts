import { expect, test } from 'vitest';

const { storage, cookie } = vrel;

test('keeps texts by key', () => {
  expect(storage.get('lang')).toBe('');
  storage.set('lang', 1);
  expect(storage.get('lang')).toBe('1');
  storage.delete('lang');
  expect(storage.get('lang')).toBe('');
});

test('reads back JSON whose texts hold the end mark, and cuts any other text at it', () => {
  const basket = JSON.stringify({ comment: 'a //:://b' });
  storage.set('basket', basket);
  expect(JSON.parse(storage.get('basket'))).toEqual({ comment: 'a //:://b' });
  storage.set('old', 'value//:://1700000000');
  expect(storage.get('old')).toBe('value');
});

test('keeps keys of one cloud host apart from those of another', () => {
  fqdn = 'demo.localhost';
  storage.set('%fqdn%:seen', 1);
  expect(localStorage.getItem('demo.localhost:%fqdn%:seen')).toBe('1');
  fqdn = 'bakery.localhost';
  expect(storage.get('%fqdn%:seen')).toBe('');
});

test.each([
  ['{"a":{"x":1}}', { a: { x: 1, y: 2 } }],
  ['[]', { a: { y: 2 } }],
])('merges into the stored record %s', (stored, merged) => {
  storage.set('record', stored);
  storage.update('record', { a: { y: 2 } });
  expect(JSON.parse(storage.get('record'))).toEqual(merged);
});

test('a logout keeps the language, the device and waiting work', () => {
  const kept = ['lang', 'user_lang', 'localUser.beta', 'fbt.abc', 'offline-cap-tasks-forage', 'upload-1-forage'];
  for (const key of [...kept, 'x-kesto-token1', 'localCache']) storage.set(key, 1);
  storage.set('app', '{"station_enabled":true,"plugins":{"js":[]}}');
  cookie.clear(true);
  expect(Object.keys(localStorage).sort()).toEqual(expect.arrayContaining([...kept, 'app']));
  expect(storage.get('x-kesto-token1') + storage.get('localCache')).toBe('');
  expect(JSON.parse(storage.get('app'))).toEqual({
    customer_enabled: false,
    station_enabled: false,
    plugins: { js: [] },
  });
  cookie.clear();
  expect(storage.get('app')).toBe('');
});

test('a logout empties the tab only of a second session: without its marks a page may reload for ever', () => {
  sessionStorage.setItem('left-build-1', '1');
  cookie.clear();
  expect(Object.keys(sessionStorage)).toEqual(['left-build-1']);
  for (const key of ['x-kesto-token1', 'orders']) sessionStorage.setItem(key, '1');
  cookie.clear();
  expect(Object.keys(sessionStorage)).toEqual([]);
});
