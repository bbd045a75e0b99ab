import { expect, test } from 'vitest';

const { forage, cookie } = vrel;
const write = (key: string, value: unknown) => new Promise<void>((done) => forage.set(key, value, done));
const read = (key: string) => new Promise((done) => forage.get(key, done));

test('a value exists from the moment when it is written', async () => {
  const written = write('whitelabel', { uid: 'a' });
  expect(forage.exists('whitelabel')).toBe(false);
  await written;
  expect(forage.exists('whitelabel')).toBe(true);
  expect(await read('whitelabel')).toEqual({ uid: 'a' });
  await new Promise<void>((done) => forage.delete('whitelabel', done));
  expect(forage.exists('whitelabel')).toBe(false);
  expect(await read('whitelabel')).toBe(null);
});

test('a value that could not be written does not count as there, and the caller still goes on', async () => {
  await write('broken', () => 'functions cannot be stored');
  expect(forage.exists('broken')).toBe(false);
});

test('what a logout leaves behind is deleted at the next start, save for waiting work', async () => {
  for (const key of ['reply.1', 'offline-cap-tasks', 'upload-7', 'whitelabel']) await write(key, 1);
  cookie.clear();
  forage.sweep();
  await expect.poll(() => read('reply.1')).toBe(null);
  expect(await Promise.all(['offline-cap-tasks', 'upload-7', 'whitelabel'].map(read))).toEqual([1, 1, 1]);
  expect(forage.exists('offline-cap-tasks')).toBe(true);
});
