import { expect, test } from 'vitest';
import { holdDatabase } from '../../../journeys/support/unit/slow-database';

const { forage, cookie } = vrel;
const write = (key: string, value: unknown) => new Promise((done) => forage.set(key, value, done));
const read = (key: string) => new Promise((done) => forage.get(key, done));

test('a value exists from the moment when it is written until it is deleted', async () => {
  const written = write('whitelabel', { uid: 'a' });
  expect(forage.exists('whitelabel')).toBe(false);
  await written;
  expect(forage.exists('whitelabel')).toBe(true);
  expect(await read('whitelabel')).toEqual({ uid: 'a' });
  const deleted = new Promise<void>((done) => forage.delete('whitelabel', done));
  expect(forage.exists('whitelabel')).toBe(true);
  await deleted;
  expect(forage.exists('whitelabel')).toBe(false);
  expect(await read('whitelabel')).toBe(null);
});

test('a value that is written while an older one is being deleted stays', async () => {
  await write('reply.1', 'old');
  forage.delete('reply.1');
  await write('reply.1', 'new');
  expect([forage.exists('reply.1'), await read('reply.1')]).toEqual([true, 'new']);
});

test('a value that could not be written does not count as there, and the caller still goes on', async () => {
  expect(await write('broken', () => 'functions cannot be stored')).toBe(false);
  expect(forage.exists('broken')).toBe(false);
});

test('what a logout leaves behind is deleted at the next start, save for waiting work', async () => {
  for (const key of ['reply.1', 'offline-cap-tasks', 'upload-7', 'whitelabel']) await write(key, 1);
  const late = write('reply.2', 1);
  cookie.clear();
  await late;
  expect(forage.exists('reply.2')).toBe(false);
  forage.sweep();
  await expect.poll(() => Promise.all(['reply.1', 'reply.2'].map(read))).toEqual([null, null]);
  expect(await Promise.all(['offline-cap-tasks', 'upload-7', 'whitelabel'].map(read))).toEqual([1, 1, 1]);
  expect(forage.exists('offline-cap-tasks')).toBe(true);
});

test('values of a host are not taken for left over while the host is unknown', async () => {
  fqdn = 'demo.localhost';
  const keys = ['%fqdn%:tips', 'vrel.design', 'left-over'];
  for (const key of keys) await write(key, 1);
  vrel.storage.delete('left-over-forage');
  fqdn = '';
  forage.sweep();
  await expect.poll(() => Promise.all(keys.map(read))).toEqual([1, 1, null]);
});

test('a slow database is waited for once, and keeps what it holds', async () => {
  const QUEUE = 'offline-cap-tasks';
  for (const key of [QUEUE, 'whitelabel']) await write(key, 'old');
  const { release, runOutOfTime } = await holdDatabase('keyval-store', 'keyval');
  const first = read(QUEUE);
  await runOutOfTime();
  expect(await first).toBeUndefined();
  expect(await write('whitelabel', 'new')).toBe(false);
  await new Promise<void>((done) => forage.delete('whitelabel', done));

  release();
  await expect.poll(() => read('whitelabel')).toBe('old');
  expect(forage.exists('whitelabel')).toBe(true);
  expect(await write(QUEUE, 'of somebody who took it for empty')).toBe(false);
  expect([await read(QUEUE), await write(QUEUE, 'old and new')]).toEqual(['old', true]);
});
