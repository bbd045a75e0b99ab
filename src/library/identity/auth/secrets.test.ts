/*
 * Runs the secrets against a real store, through several windows of the app, with a database that
 * is late and with one that refuses to open. The tests build on each other: what one leaves in the
 * store or in the note of things to forget is where the next begins.
 */
import { createStore, values } from 'idb-keyval';
import { expect, test, vi } from 'vitest';
import { holdDatabase } from '../../../../journeys/support/unit/slow-database';

const { secrets } = vrel.firebase.auth;

/** Another window of the app: the same store, a memory of its own. */
async function openWindow(): Promise<typeof secrets> {
  // A fresh copy of the module starts with an empty memory and queue, so whatever it knows after
  // loading came from the store.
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
  // Loading queues behind the writes, so they are stored before the other window reads.
  await loaded(secrets);
  const other = await openWindow();
  expect([other.get('fbt.mia'), other.get('fbt.ben')]).toEqual(['token-of-mia', '']);

  other.set('fbt.ben', 'token-of-ben');
  await loaded(other);
  await loaded(secrets);
  expect(secrets.get('fbt.ben')).toBe('token-of-ben');

  // The lock has a number as its key, and IndexedDB sorts numbers before texts, so it comes first.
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

test.each([
  ['holds a guest keeps that one', [], 'ben', 0],
  ['was to forget its guest takes the new one', ['localUser.fb_temp'], 'mia', 1],
])('a slow database that %s', async (_name, forgotten, stored, timesKept) => {
  const { release, runOutOfTime } = await holdDatabase('vrel-secrets', 'secrets');
  vi.resetModules();
  const { secrets: late } = await import('./secrets');
  const first = loaded(late);
  await runOutOfTime();
  await first;
  // With the database held, this only leaves a note; "ben" is still stored.
  await new Promise<void>((done) => late.forget(forgotten, done));
  const kept = vi.fn();
  late.add({ 'localUser.fb_temp': 'mia' }, kept);
  // Queued behind `add`, so once another window finds this secret, the choice between "ben" and
  // "mia" has been made. In the first case `add` finds "ben" and writes nothing; in the second the
  // note has removed "ben" beforehand, so "mia" is written and `kept` runs.
  late.set('fbt.late', stored);

  release();
  await expect.poll(async () => (await openWindow()).get('fbt.late')).toBe(stored);
  expect([late.get('localUser.fb_temp'), (await openWindow()).get('localUser.fb_temp')]).toEqual(['mia', stored]);
  expect(kept).toHaveBeenCalledTimes(timesKept);
});

test('what a page without a database was to forget is forgotten at the next start', async () => {
  const refusal = vi.spyOn(indexedDB, 'open').mockImplementation(() => {
    throw new Error('refused');
  });
  (await openWindow()).forget(['localUser.fb_temp']);
  // A start that fails as well must leave the note in place, as it is deleted only after the
  // database has done its work.
  await openWindow();
  refusal.mockRestore();
  expect((await openWindow()).get('localUser.fb_temp')).toBe('');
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
