/*
 * Signs database clients in to a started service and checks which reads and writes get through.
 * Three clients try a table of paths in turn, and the uids that succeed are gathered and compared
 * with the table. The other tests cover what the table can't show: records that may be added but
 * not changed, an update that is refused as a whole, and a listener that loses its right while it
 * runs.
 */
import { signInWithCustomToken, signOut } from 'firebase/auth';
import { get, onValue, ref, set, update } from 'firebase/database';
import { expect, test } from 'vitest';
import { connectClient, startService } from '../../journeys/support/hosted-client';

const EVERYBODY = 'guest mira ana';
/**
 * The entry "old" occupies its path, so a write there is refused although statistics accept new
 * records.
 */
const STORED = {
  whitelabel: { app: 1 },
  user_data: { profiles: { mira: 1 }, qrcodes: { mira: 1 } },
  statistics: { app: { scannedViews: { 4: { old: 1 } } } },
};

/** Who may read and who may write: a guest without an account, and two registered customers. */
test.each([
  ['/', '', ''],
  ['whitelabel/app', EVERYBODY, ''],
  ['hotel_data/hkDemo01/settings', EVERYBODY, ''],
  ['group_data/otDemo03/settings', EVERYBODY, ''],
  ['hotel_sync/demo_localhost', EVERYBODY, ''],
  ['station_sync/demo_localhost/1', EVERYBODY, ''],
  ['user_data/profiles/mira/data', 'mira', 'mira'],
  ['user_data/qrcodes/mira', 'mira', ''],
  ['user_data/profiles', '', ''],
  ['temp_user_data/messages/mira', EVERYBODY, EVERYBODY],
  ['temp_user_data/messages', '', ''],
  ['testdata/a/b/c', EVERYBODY, EVERYBODY],
  ['testdata/a/b', '', ''],
  ['statistics/app/scannedViews/4/old', '', ''],
  ['statistics/app/scannedViews/4', '', ''],
  ['elsewhere', '', ''],
])('%s is read by [%s] and written by [%s]', async (path, readers, writers) => {
  const service = await startService();
  const allowed = { readers: [] as string[], writers: [] as string[] };
  for (const uid of EVERYBODY.split(' ')) {
    const { database, auth } = connectClient(service);
    if (uid !== 'guest') await signInWithCustomToken(auth, service.accounts.customToken(uid));
    // Stored anew for each client, since the write of the one before may have changed what lies at
    // the path.
    service.database.update(STORED);
    const place = ref(database, path);
    // An error other than a refusal fails the assertion in isRefusal, and with it the test.
    await get(place).then(() => allowed.readers.push(uid), isRefusal);
    await set(place, { by: uid }).then(() => allowed.writers.push(uid), isRefusal);
  }
  // Splitting '' gives [''], which the filter turns into an empty list.
  expect(allowed).toEqual({ readers: readers.split(' ').filter(Boolean), writers: writers.split(' ').filter(Boolean) });
});

function isRefusal(error: Error): void {
  expect(error.message).toMatch(/permission.denied/i);
}

test('statistics only grow', async () => {
  const service = await startService();
  const { database } = connectClient(service);
  const record = ref(database, 'statistics/app/scannedViews/4/new');
  await set(record, { ts: 1 });
  await expect(set(record, { ts: 2 })).rejects.toThrow();
  // The rule looks at the five keys of the record, not at the new key below it, so this is refused
  // as well.
  await expect(update(record, { more: 1 })).rejects.toThrow();
  expect(service.database.read('statistics')).toEqual({ app: { scannedViews: { 4: { new: { ts: 1 } } } } });
});

test('an update with one forbidden path changes nothing', async () => {
  const service = await startService();
  const { database } = connectClient(service);
  await expect(update(ref(database), { 'testdata/a/b/c': 1, 'whitelabel/app': 1 })).rejects.toThrow();
  expect(service.database.read('')).toBe(null);
});

test('a sign-out ends the listeners on private data', async () => {
  const service = await startService();
  const { database, auth } = connectClient(service);
  await signInWithCustomToken(auth, service.accounts.customToken('mira'));
  const seen: unknown[] = [];
  const tell = (value: unknown) => seen.push(value);
  onValue(
    ref(database, 'user_data/profiles/mira'),
    (snapshot) => tell(snapshot.val()),
    (error) => tell(error.message),
  );
  // The first value must be there before the sign-out, or the listener could be refused from the
  // start.
  await expect.poll(() => seen).toEqual([null]);
  await signOut(auth);
  await expect.poll(() => seen).toEqual([null, expect.stringMatching(/permission_denied/)]);
});
