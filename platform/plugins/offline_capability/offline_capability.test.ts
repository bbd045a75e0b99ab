import { beforeEach, expect, test, vi } from 'vitest';
import './offline_capability.js';

const QUEUE = 'offline-cap-tasks';
const put = (tasks: object[]) => new Promise((done) => vrel.forage.set(QUEUE, JSON.stringify(tasks), done));
const waiting = () => new Promise<any[]>((done) => vrel.forage.get(QUEUE, (text) => done(JSON.parse(text))));
const task = (name: string, values: object = {}) => ({ task: `cook.${name}`, arguments: values, created_date: 1 });

/** How each dish ends: "done", "failed" or, when it never says, anything else. */
const played: string[] = [];
const cook = {
  dish_$_offline({ name, onSuccess, onError }: any) {
    played.push(name);
    if (name.startsWith('done')) onSuccess();
    if (name.startsWith('failed')) onError();
  },
};

beforeEach(() => {
  Object.assign(window, { cook });
  played.length = 0;
});

test('waiting tasks are sent one after another, and only those that succeed leave the queue', async () => {
  const names = ['done 1', 'failed 1', 'done 2'];
  await put([task('unknown'), ...names.map((name) => task('dish', { name }))]);
  kesto_call_function('offline_capability', 'tasks_check');
  kesto_call_function('offline_capability', 'tasks_check');
  await expect
    .poll(async () => (await waiting()).map(({ arguments: { name } }) => name))
    .toEqual([undefined, 'failed 1']);
  expect(played).toEqual(names);
  kesto_call_function('offline_capability', 'tasks_check');
  await expect.poll(() => played).toEqual([...names, 'failed 1']);
});

test('what the last visit left behind goes out once the servers answer', async () => {
  let tell = (_isReachable: boolean) => {};
  const ask = vi.fn((_check, callback) => {
    tell = callback;
  });
  Object.assign(window, { kesto_is_offline: ask });
  await put([task('dish', { name: 'done 3' })]);
  for (const ready of window.$KESTO_REGISTER_CONTENT_READY ?? []) ready();
  await expect.poll(() => ask).toHaveBeenCalledWith(true, expect.any(Function), true);
  expect(played).toEqual([]);
  tell(true);
  await expect.poll(waiting).toEqual([]);
});

test('the user learns how much is waiting', async () => {
  await put([task('dish'), task('dish')]);
  kesto_call_function('offline_capability', 'tasks_counter');
  await expect.poll(() => $('.kesto-toaster').text()).toContain('Waiting to be sent: 2');
});
