import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { runningApp } from '../../../journeys/support/unit/running-app';

let popups: ReturnType<typeof runningApp>;
beforeEach(() => {
  popups = runningApp();
  app.plugins = { installed: ['offline_capability'] };
  options.uri.wp = 'http://main.vrelhaven.example/';
  kesto_we_are_online();
  globalThis.$KESTO_OFFLINE_INTERVAL_RUNNING = true; // no test here waits for the connection to come back
  return () => {
    globalThis.$KESTO_OFFLINE_INTERVAL_RUNNING = false;
  };
});

/** A request of a table that is kept for offline use, and the replies that its caller got. */
function table(fields = {}): Promise<unknown> {
  return new Promise((answered) =>
    vrel.ask({
      to: 'main',
      target: 'Data/RFT/Get',
      fields: { t: 'orders', ...fields },
      offline: { method: 'cache', group: 'orders' },
      answered,
      failed: () => answered('failed'),
    }),
  );
}
const stored = (key: string) =>
  Object.keys(localStorage).filter(
    (name) => /orders\./.test(name) && name.endsWith(key) && vrel.storage.get(name) !== '0', // still being written
  );

test('a reply that was kept answers the same request without the servers', async () => {
  let isUp = true;
  const calls = fakeServers(() => (isUp ? [200, { rows: [1] }] : undefined));
  kesto_register_global_variable('GC-DATA', { step: 1 });
  expect(await table()).toEqual({ rows: [1] });
  await expect.poll(() => stored('-forage')).toHaveLength(1);
  isUp = false;
  kesto_register_global_variable('GC-DATA', { step: 2 });
  expect(await table()).toEqual({ rows: [1] });
  expect(kesto_is_offline()).toBe(true);

  calls.length = 0;
  expect(await table()).toEqual({ rows: [1] });
  expect(calls.filter(({ url }) => url.includes('Data'))).toEqual([]);
  expect(await table({ page: 2 })).toBe('failed');

  kesto_we_are_online();
  const answered = vi.fn();
  vrel.query('Data/RFT/Get', false, { t: 'orders' }, answered, '', true, '', '', '', 'cache', '', 'orders');
  await expect.poll(() => answered.mock.calls).toEqual([[{ rows: [1] }]]);
  expect(popups.no_internet).not.toHaveBeenCalled();
});

test('the next user of the device is not shown it', async () => {
  let isUp = true;
  fakeServers(() => (isUp ? [200, { rows: [2] }] : undefined));
  await table({ page: 4 });
  await expect.poll(() => stored('-forage')).toHaveLength(2);
  isUp = false;
  expect(await table({ page: 4 })).toEqual({ rows: [2] });
  vrel.cookie.clear();
  expect(await table({ page: 4 })).toBe('failed');
});

test('a failure inside the server reaches its caller, but is reported and not kept', async () => {
  localStorage.clear();
  const calls = fakeServers(({ url }) => [200, url.includes('Data') ? { pdo_error: 'deadlock' } : {}]);
  expect(await table({ page: 3 })).toEqual({ pdo_error: 'deadlock' });
  expect(calls.at(-1)?.fields.error_file).toBe('<strong>pdo_error</strong>');
  expect(stored('-offline-cap-cd')).toEqual([]);
});

test('a failure is reported once, shown never, and told to the caller without details', async () => {
  const calls = fakeServers(() => [500, { error: 'broken' }]);
  const failed = vi.fn();
  vrel.query('Content/Get', false, { pw: 'secret' }, '', failed, true);
  vrel.query('Content/Get', false, {}, '', '', true);
  await expect.poll(() => calls).toHaveLength(3);
  await new Promise((done) => setTimeout(done));
  expect(failed.mock.calls).toEqual([[]]);
  expect(calls[2].url).toBe(`${options.uri.wp}api/v4/ErrorHandler/Set`);
  expect(JSON.parse(calls[2].fields.error_message)).toMatchObject({ target: 'Content/Get', data: { pw: '***' } });
  expect(popups.unknown_error).not.toHaveBeenCalled();
  expect(calls).toHaveLength(3);
});

test.each([
  ['the servers can be reached', true],
  ['they seem gone, and no reply is kept', false],
])('what is sent again after a failure is the same request, marked as a repeat: %s', async (_case, isReachable) => {
  let step = 0;
  const calls = fakeServers(({ url, fields }) => {
    kesto_register_global_variable('GC-DATA', { step: ++step });
    const isAnswered = url.includes('ping') ? isReachable : !url.includes('Data') || 'retryAmount' in fields;
    return isAnswered ? [200, { id: 7 }] : undefined;
  });
  expect(await table({ page: `${isReachable}` })).toEqual({ id: 7 });
  const [first, ...repeats] = calls.filter(({ url }) => url.includes('Data')).map(({ fields }) => fields);
  expect(repeats).toEqual([{ ...first, retryAmount: '0' }]);
});

test('a marked request that is queued keeps its form, as an earlier press may have sent it', async () => {
  global_settings.disable_offline_cap_tasks_question = 1;
  kesto_we_are_offline();
  const method = { task: 'vrel.content.set', arguments: {} };
  const fields = { t: 'seats', _: 'mark' };
  await new Promise((answered) =>
    vrel.ask({ to: 'main', target: 'Content/Set', fields, offline: { method, answered } }),
  );
  const [{ arguments: kept }] = await new Promise<any[]>(kesto_get_offline_tasks);
  expect(kept.sentForm).toContain('t=seats&_=mark');
});

test('a plug-in can send past the offline state', async () => {
  fakeServers(() => [200, { rows: [3] }]);
  kesto_we_are_offline();
  const task = { task: 'vrel.content.set', arguments: {} };
  const reply = await new Promise((done) => vrel.fetch('Content/Set', '', done, '', '', '', task, '', true));
  expect(reply).toEqual({ rows: [3] });
});

test('a refusal is told at once in the servers’ words, which plug-ins’ callbacks don’t get', async () => {
  const calls = fakeServers(({ url }) => (url.includes('Data') ? [404, { error: 'Gone' }] : [200]));
  const [failed, plugin] = [vi.fn(), vi.fn()];
  const offline = { method: 'cache' as const };
  vrel.ask({ to: 'main', target: 'Data/Get', offline, failed });
  vrel.query('Data/Get', false, {}, '', plugin, true, '', '', '', 'cache');
  await expect.poll(() => plugin.mock.calls).toEqual([[]]);
  expect(failed.mock.calls).toMatchObject([[{ status: 404, responseJSON: { error: 'Gone' } }]]);
  expect(calls.filter(({ url }) => url.includes('Data'))).toHaveLength(2);
});

test('after silence the second attempt gets only a moment', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const calls = fakeServers(({ url }) => (url.includes('Data') ? null : [200]));
  const answer = table({ page: 5 });
  await vi.advanceTimersByTimeAsync(65_000);
  await vi.advanceTimersByTimeAsync(15_000);
  expect(await answer).toBe('failed');
  const [first, repeat] = calls.filter(({ url }) => url.includes('Data')).map(({ fields }) => fields);
  expect(repeat).toEqual({ ...first, retryAmount: '0' });
});
