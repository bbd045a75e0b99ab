import { beforeEach, expect, test, vi } from 'vitest';
import { servePage } from '../../../journeys/support/unit/hosted-page';

const service = await servePage();
const { data } = vrel.firebase;
const PLACE = 'testdata/a/b/c';

beforeEach(() => service.reset());

/** What the operation calls back with. */
const answer = <T extends any[]>(operate: (done: (...values: T) => void) => unknown): Promise<T> =>
  new Promise((resolve) => operate((...values) => resolve(values)));

test('each operation must be exposed first, and locks again even when the client refuses it', async () => {
  const database = new vrel.firebase.database();
  const locked = 'FireBase is protected!';
  expect(() => database.update(PLACE, { a: 1 })).toThrow(locked);
  await answer((done) => database.expose().create(PLACE, { size: 1 }, done));
  const operations = [
    () => database.get(PLACE, 'once'),
    () => database.get(PLACE, 'on'),
    () => database.push(PLACE, 1),
    () => database.multiUpdate({}),
    () => database.getWithLimitations(PLACE, 'sort', 0, 1, () => {}),
    () => database.remove(`${PLACE}/other`),
  ];
  for (const operation of operations) {
    database.expose();
    operation();
    expect(operation).toThrow(locked);
  }
  expect(() => database.expose().create('bad.path', 1)).toThrow('Paths must be non-empty');
  expect(() => database.create(PLACE, 2)).toThrow(locked);
  expect(service.database.read(PLACE).size).toBe(1);
});

test('writes values without their gaps, and tells the key and what was stored', async () => {
  const values = { count: 0, gone: undefined, fn() {}, deep: { gone: undefined, kept: false }, list: [1, undefined] };
  const stored = { count: 0, gone: null, fn: null, deep: { gone: null, kept: false }, list: [1, null] };
  const database = new vrel.firebase.database();
  expect(await answer((done) => database.expose().create(PLACE, values, done))).toEqual(['c', stored]);
  expect(service.database.read(PLACE)).toEqual({ count: 0, deep: { kept: false }, list: [1] });

  database.setRef(PLACE);
  let reference: any;
  const [key] = await answer((done) => {
    reference = database.expose().push('', 'note', done);
  });
  expect([reference.key, data.lastID]).toEqual([key, key]);
  expect(service.database.read(`${PLACE}/${key}`)).toBe('note');

  await answer((done) => database.expose().update(PLACE, { count: 1, deep: undefined }, done));
  await answer((done) => database.expose().multiUpdate({ [`${PLACE}/list/0`]: 2, 'testdata/a/b/d': 1 }, done));
  await answer((done) => database.expose().remove('testdata/a/b/d', () => done()));
  expect(service.database.read('testdata/a/b')).toEqual({ c: { count: 1, list: [2], [String(key)]: 'note' } });
});

test('a write that the service refuses reaches only who asks for it', async () => {
  const database = new vrel.firebase.database();
  const done = vi.fn();
  const [error] = await answer<[Error]>((failed) => database.expose().create('whitelabel/demo', 1, done, failed));
  expect(error.message).toMatch(/permission_denied/i);
  database.expose().update('whitelabel/demo', { a: 1 }, done);
  await answer((failed) => database.expose().push('whitelabel/demo', 1, done, failed));
  expect(done).not.toHaveBeenCalled();
});

test('a path has one listener, whoever asks, and never calls back inside the call', async () => {
  const [first, second] = [vi.fn(), vi.fn()];
  service.database.write(PLACE, 1);
  const database = new vrel.firebase.database();
  database.expose().get(PLACE, 'on', 'value', first);
  await expect.poll(() => first.mock.calls.length).toBe(1);
  new vrel.firebase.database().expose().get(PLACE, 'on', '', second);
  service.database.write(PLACE, 2);
  await expect.poll(() => second.mock.lastCall?.slice(0, 2)).toEqual(['c', 2]);
  expect(first).toHaveBeenCalledTimes(1);

  const own = vi.fn();
  database.setRef(PLACE);
  database.on('value', (snapshot) => own(snapshot.val()));
  await answer((done) => {
    database.expose().create(PLACE, 3, done);
    expect(own).not.toHaveBeenCalled();
  });
  expect(own.mock.lastCall).toEqual([3]);

  expect(Object.keys(data.listeners)).toEqual([PLACE]);
  database.off(PLACE);
  database.off(PLACE);
  expect(data.listeners).toEqual({});
  expect(() => new vrel.firebase.database().on('value', own)).toThrow('REF NOT SET!');
});

test('a single read survives that somebody stops listening there', async () => {
  service.database.write(PLACE, 5);
  const database = new vrel.firebase.database();
  database.expose().get(PLACE, 'on');
  const read = answer((done) => database.expose().get(PLACE, 'once', null, done));
  database.off(PLACE);
  expect((await read)[1]).toBe(5);
  const exists = (path: string) =>
    answer((done) =>
      database.expose().exists(
        path,
        () => done(true),
        () => done(false),
      ),
    );
  expect([await exists(PLACE), await exists(`${PLACE}/none`)]).toEqual([[true], [false]]);
});

test('a long list is read window by window, also where rows share their place in the order', async () => {
  const sorts = { e: 1, a: 2, d: 2, b: 2, c: 2.5, f: 10 };
  service.database.write(PLACE, Object.fromEntries(Object.entries(sorts).map(([key, sort]) => [key, { sort }])));
  const database = new vrel.firebase.database();
  const windows: string[] = [];
  for (let start: any = 0; start !== 'zero'; ) {
    const [, rows, , next] = await answer<any[]>((done) =>
      database.expose().getWithLimitations(PLACE, 'sort', start, 2, done),
    );
    windows.push(rows.map((row: any) => row._key).join(''));
    // Stored pages go on from their last row.
    start = next === 'zero' ? next : JSON.parse(JSON.stringify(next));
  }
  expect(windows).toEqual(['ea', 'bd', 'cf', '']);
});
