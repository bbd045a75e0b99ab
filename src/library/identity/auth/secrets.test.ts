import { createStore, values } from 'idb-keyval';
import { expect, test, vi } from 'vitest';

const { secrets } = vrel.firebase.auth;

/** Another window of the app: the same store, a memory of its own. */
async function openWindow(): Promise<typeof secrets> {
  vi.resetModules();
  const { secrets } = await import('./secrets');
  await loaded(secrets);
  return secrets;
}
const loaded = (of: typeof secrets) => new Promise<void>((done) => of.load(done));

test('secrets are there at once, and for the next window; the store holds no readable one', async () => {
  secrets.set('fbt.mia', 'first');
  secrets.set('fbt.mia', 'token-of-mia');
  secrets.set('localUser.fb_temp', 'ben');
  expect(secrets.get('fbt.mia')).toBe('token-of-mia');
  await loaded(secrets);
  const other = await openWindow();
  expect([other.get('fbt.mia'), other.get('fbt.ben')]).toEqual(['token-of-mia', '']);

  other.set('fbt.ben', 'token-of-ben');
  await loaded(other);
  await loaded(secrets);
  expect(secrets.get('fbt.ben')).toBe('token-of-ben');

  const [lock, ...stored] = await values(createStore('vrel-secrets', 'secrets'));
  await expect(crypto.subtle.exportKey('raw', lock)).rejects.toThrow();
  expect(stored.map(({ text }) => new TextDecoder().decode(text)).join()).not.toMatch(/token|ben/);
  expect(JSON.stringify(localStorage)).not.toMatch(/token|fb_temp/);
});

test('what is forgotten is gone from memory and store', async () => {
  await new Promise<void>((done) => secrets.forget(['fbt.'], done));
  const other = await openWindow();
  for (const each of [secrets, other])
    expect(['fbt.mia', 'fbt.ben', 'localUser.fb_temp'].map(each.get)).toEqual(['', '', 'ben']);
});

test('without a database secrets last as long as the page', async () => {
  vi.spyOn(indexedDB, 'open').mockImplementation(() => {
    throw new Error('refused');
  });
  const other = await openWindow();
  other.set('fbt.mia', 'kept');
  await loaded(other);
  expect(other.get('fbt.mia')).toBe('kept');
});
