import { beforeEach, expect, test, vi } from 'vitest';
import './offline_capability.js';

const QUEUE = 'offline-cap-tasks';
const put = (tasks: object[]) => new Promise((done) => vrel.forage.set(QUEUE, JSON.stringify(tasks), done));
const waiting = () => new Promise<any[]>((done) => vrel.forage.get(QUEUE, (text) => done(JSON.parse(text))));
const task = (name: string, values: object = {}) => ({ task: `cook.${name}`, arguments: values, created_date: 1 });

const names = async () => (await waiting()).map(({ arguments: { name } }) => name);
const dishes = (...given: string[]) => given.map((name) => task('dish', { name }));
const press = (inside: string, words: string) =>
  $(`${inside} .kesto-btn`)
    .get()
    .find((button) => button.textContent === words)
    ?.click();
const check = () => void kesto_call_function('offline_capability', 'tasks_check');

/** A dish ends as its name says. */
const played: string[] = [];
const cook = {
  dish_$_offline({ name, onSuccess, onError }: any) {
    played.push(name);
    if (name.startsWith('done')) onSuccess();
    else onError(name.startsWith('refused'), 'form');
  },
  dish_$_offline_inspect: ({ name, inspectContainer }: any) => inspectContainer.append(name),
};

beforeEach(() => {
  const kesto_is_offline = (_check: boolean, tell: (answer: boolean) => void) => tell(true);
  Object.assign(window, { cook, kesto_is_offline });
  played.length = 0;
});

test('tasks are sent one after another; those that fail hold up no other, and in the end wait for their owner', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  await put([task('unknown'), ...dishes('done 1', 'failed', 'refused', 'done 2')]);
  const timers = vi.spyOn(window, 'setTimeout');
  check();
  check();
  await expect.poll(names).toEqual([undefined, 'failed', 'refused']);
  expect((await waiting()).map((one) => one.arguments.sentForm)).toEqual([undefined, 'form', undefined]);
  expect(played).toEqual(['done 1', 'failed', 'refused', 'done 2']);
  const inAMinute = () => timers.mock.calls.filter(([, pause]) => pause === 60_000).map(([again]) => again as any);
  await expect.poll(inAMinute).toHaveLength(1);
  inAMinute()[0]();
  await expect.poll(async () => (await waiting())[1].failures).toBe(2);
  await expect.poll(async () => check() || (await waiting())[1].failures).toBe(3);
  await put([...(await waiting()), ...dishes('done 3')]);
  await expect.poll(async () => check() || (await names()).length).toBe(3);
  expect(played.slice(4)).toEqual(['failed', 'failed', 'done 3']);
});

test('what the last visit left behind goes out, until the line is cut', async () => {
  await put(dishes('done 1', 'failed', 'done 2'));
  vi.spyOn(window, 'kesto_is_offline').mockImplementation(((_check: true, tell: any) => tell(!played.length)) as any);
  for (const ready of window.$KESTO_REGISTER_CONTENT_READY ?? []) ready();
  const sent = task('dish', { name: 'failed', sentForm: 'form' });
  await expect.poll(waiting).toEqual([sent, ...dishes('done 2')]);
  expect(played).toEqual(['done 1', 'failed']);
});

test('a list shows what waits, and a refused task can be tried again or thrown away', async () => {
  await put(dishes('done 1', 'refused').map((one) => ({ ...one, failures: 3 })));
  kesto_call_function('offline_capability', 'tasks_counter');
  await expect.poll(() => $('.kesto-toaster').text()).toContain('Waiting to be sent: 2');
  $('.offline-waiting').trigger('click');
  await expect.poll(() => $('.offline-task').last().text()).toContain('Not acceptedrefused');

  press('.offline-task', 'Retry');
  await expect.poll(() => $('.offline-task').length).toBe(1);
  press('.offline-task', 'Delete');
  press('.popup-classic', 'Yes');
  await expect.poll(() => $('.offline-tasks').text()).toBe('Nothing is waiting any more.');
  expect([played, await waiting(), $('.offline-waiting').length]).toEqual([['done 1'], [], 0]);
});
