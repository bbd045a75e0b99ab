/*
 * Drives the official database client against a real service, one started for each test. Writes
 * come from a client or straight from the service, and listeners gather each snapshot in an array
 * that the expectations poll. The tests wait for the first snapshot before they write, because
 * later expectations count snapshots by position.
 */
import {
  endBefore,
  equalTo,
  get,
  increment,
  limitToFirst,
  limitToLast,
  onValue,
  orderByChild,
  orderByKey,
  orderByValue,
  push,
  type QueryConstraint,
  query,
  ref,
  remove,
  serverTimestamp,
  set,
  startAfter,
  startAt,
  update,
} from 'firebase/database';
import { expect, test } from 'vitest';
import { connectClient, startService } from '../../journeys/support/hosted-client';

const EXCHANGE = 'testdata/a/b/c';

test('two clients see the same data', async () => {
  const service = await startService();
  const [writer, reader] = [connectClient(service), connectClient(service)];
  const at = (path = '') => ref(writer.database, `${EXCHANGE}/${path}`);
  const seen: unknown[] = [];
  onValue(ref(reader.database, EXCHANGE), (snapshot) => seen.push(snapshot.val()));
  await expect.poll(() => seen).toEqual([null]);

  // The empty object and the null are not stored, so the first snapshot holds only size and tags.
  await set(at('cup'), { size: 2, tags: ['hot', 'sweet'], empty: {}, none: null });
  const { key } = await push(at('orders'), 'tea');
  await update(at('cup'), { size: 3 });
  // One update is one snapshot: size goes from 3 to 5 and the new key is stored, while the null
  // for a missing child changes nothing.
  await update(at(), { 'cup/size': increment(2), 'orders/last': key, 'orders/gone': null });
  await set(at('cup/size'), 5); // equal values are no change
  await remove(at('orders'));
  const cup = { size: 2, tags: ['hot', 'sweet'] };
  const orders = { [String(key)]: 'tea' };
  // Six writes give five snapshots, as setting size to the 5 it already has tells nobody.
  await expect
    .poll(() => seen.slice(1))
    .toEqual([
      { cup },
      { cup, orders },
      { cup: { ...cup, size: 3 }, orders },
      { cup: { ...cup, size: 5 }, orders: { ...orders, last: key } },
      { cup: { ...cup, size: 5 } },
    ]);

  service.database.update({ [`${EXCHANGE}/cup`]: null, [`${EXCHANGE}/note`]: 'by the platform' });
  await expect.poll(() => seen.at(-1)).toEqual({ note: 'by the platform' });
  expect((await get(at('note'))).val()).toBe('by the platform');
  expect((await get(at('nothing'))).exists()).toBe(false);
  service.reset();
  await expect.poll(() => seen.at(-1)).toBe(null);
});

test('a write reaches its own listeners once, however long it is', async () => {
  const { database } = connectClient(await startService());
  const seen: unknown[] = [];
  onValue(ref(database, EXCHANGE), (snapshot) => seen.push(snapshot.val()));
  await expect.poll(() => seen).toEqual([null]);
  const picture = 'é'.repeat(100_000);
  await set(ref(database, EXCHANGE), picture);
  // No polling here: the client raises the event itself before the write resolves, and the
  // service's echo must not add a second one.
  expect(seen).toEqual([null, picture]);
  await set(ref(database, EXCHANGE), serverTimestamp());
  expect(Math.abs(Number(seen.at(-1)) - Date.now())).toBeLessThan(1000);
});

const ROWS = {
  10: { sort: 3 },
  9: { sort: 'a' },
  b: { sort: 1 },
  a: { sort: 3 },
  c: { sort: false },
  d: { other: 1 },
  e: { sort: { deep: 1 } },
};

// By "sort", d has no value and comes first, then false (c), numbers (b with 1, 10 and a with 3),
// text (9) and the object (e). The tie at 3 goes by key, whole numbers first. So starting at 0
// skips d and c, and a limit of two leaves "b 10".
test.each<[keys: string, ...QueryConstraint[]]>([
  ['9 10 a b c d e', orderByKey()],
  ['10 a b', orderByKey(), startAt('10'), endBefore('c')],
  ['d c b 10 a 9 e', orderByChild('sort')],
  ['b 10', orderByChild('sort'), startAt(0), limitToFirst(2)],
  ['10 a', orderByChild('sort'), equalTo(3)],
  ['a 9 e', orderByChild('sort'), startAfter(3, '10')],
  ['9 e', orderByChild('sort'), limitToLast(2)],
  ['e', orderByChild('sort/deep'), startAt(1)],
  ['e', orderByValue(), limitToLast(1)],
])('a page of children: %s', async (keys, ...constraints) => {
  const service = await startService();
  service.database.write(EXCHANGE, ROWS);
  const page = query(ref(connectClient(service).database, EXCHANGE), ...constraints);
  const found: (string | null)[] = [];
  // Rows are visited in query order, whereas the keys of a plain object would put whole numbers
  // first.
  (await get(page)).forEach((row) => void found.push(row.key));
  expect(found.join(' ')).toBe(keys);

  // A live page keeps its size: what leaves it makes room for the next one.
  const live: string[] = [];
  onValue(page, (snapshot) => void live.push(Object.keys(snapshot.val() ?? {}).join(' ')));
  await expect.poll(() => live.length).toBe(1);
  // For "b 10", losing b lets a move up, which gives "10 a". A page without a limit just shrinks,
  // and an emptied one is null, hence the fallback above.
  service.database.write(`${EXCHANGE}/${found[0]}`, null);
  await expect.poll(() => live.length).toBe(2);
  expect(live[1].split(' ')).not.toContain(found[0]);
});
