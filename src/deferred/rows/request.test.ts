import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { runningApp } from '../../../journeys/support/unit/running-app';
import { askForRows, fetchReferences, missingReferences } from './request';

declare let localCache: Record<string, any>;

beforeEach(() => {
  vi.useFakeTimers();
  runningApp();
  return () => vi.useRealTimers();
});
const settle = () => vi.advanceTimersByTimeAsync(0);

test('further fields may replace the usual ones, and "no rows" arrives as a record', async () => {
  const calls = fakeServers(() => [200, { sales: [[], { note: {} }], count: { result: 0 } }]);
  const answered = vi.fn();
  askForRows({ table: 'sales', query: { search: 'tea' }, fields: { I: 5, A: 'other' }, answered });
  await settle();
  expect(calls[0].url).toBe('http://demo.vrelhaven.example/api/Data/RFT/Get');
  expect(calls[0].fields).toMatchObject({ A: 'other', F: '{"search":"tea"}', I: '5' });
  expect(answered).toHaveBeenCalledWith([{}, { note: {} }], { result: 0 });
});

test.each([
  ['a lost connection', false, undefined],
  ["the server's refusal", false, [403, { error: 'Not for you' }]],
  ["its database's error", false, [200, { pdo_error: 1 }]],
  ["that of the main servers' database", {}, [200, { pdo_error: 1 }]],
  ['silent main servers', {}, undefined],
] as const)('%s is shown, and the caller hears of it once', async (_, main, reply) => {
  fakeServers(({ url }) => (url.includes('RFT') ? reply && [...reply] : [200, {}]));
  const [answered, failed] = [vi.fn(), vi.fn()];
  askForRows({ table: 'sales', query: {}, main, answered, failed });
  await settle();
  expect([answered.mock.calls.length, failed.mock.calls.length]).toEqual([0, 1]);
  expect($('.vrelModal, .popup-classic')).toHaveLength(1);
});

test('references are asked for once each, and their caller goes on without those that fail', async () => {
  localCache.known = [{}, {}];
  const columns = {
    guest: { type: 'localCache', localCache: 'guests' },
    tags: { type: 'grid', values: 'localCache', localCache: 'tags' },
    other: { type: 'localCache', localCache: 'known' },
    plain: { type: 'grid', values: {}, localCache: 'unused' },
  };
  expect(missingReferences(columns, { again: columns.guest })).toEqual(['guests', 'tags']);

  let reply: [number, object] = [500, {}];
  fakeServers(() => reply);
  const done = vi.fn();
  fetchReferences(['guests', 'tags'], done);
  await settle();
  reply = [200, { guests: [[], {}] }];
  fetchReferences(['guests', 'tags'], done);
  await settle();
  expect(done).toHaveBeenCalledTimes(2);
  expect(localCache.guests).toEqual([{}, {}]);
  expect(missingReferences(columns)).toEqual(['tags']);
});
