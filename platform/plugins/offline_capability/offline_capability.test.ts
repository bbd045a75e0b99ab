import { beforeEach, expect, test, vi } from 'vitest';
import './offline_capability.js';

const QUEUE = 'offline-cap-tasks';
const put = (tasks: object[]) => new Promise((done) => vrel.forage.set(QUEUE, JSON.stringify(tasks), done));
const waiting = () => new Promise<any[]>(kesto_get_offline_tasks);
const task = (name: string, values: object = {}) => ({ task: `cook.${name}`, arguments: values, created_date: 1 });

/** A busy machine may take its time. */
const poll = <Value>(value: () => Value) => expect.poll(value, { timeout: 10_000 });
const names = async () => (await waiting()).map(({ arguments: { name } }) => name);
const dishes = (...given: string[]) => given.map((name) => task('dish', { name }));
const press = (inside: string, words: string) =>
  $(`${inside} .kesto-btn`)
    .get()
    .find((button) => button.textContent === words)
    ?.click();
const check = () => void kesto_call_function('offline_capability', 'tasks_check');
const showContent = () => {
  for (const ready of window.$KESTO_REGISTER_CONTENT_READY_PERSISTENT ?? []) ready();
};

/** A dish ends as its name says. */
const played: string[] = [];
const cook = {
  dish_$_offline({ name, onSend, onSuccess, onError }: any) {
    onSend('form', () => {
      played.push(name);
      if (name.startsWith('done')) onSuccess();
      else if (name !== 'endless') onError(name.startsWith('refused'), 'form', 'Sold <i>out</i>');
    });
  },
  /** The table stands in its name. */
  dish_$_offline_record: ({ name }: any) => /table \d/.exec(name)?.[0],
  dish_$_offline_inspect: ({ name, inspectContainer }: any) => inspectContainer.append(name),
};

beforeEach(() => {
  const kesto_is_offline = (_check?: boolean, tell?: (answer: boolean) => void) => tell?.(true) ?? true;
  Object.assign(window, { cook, kesto_is_offline });
  vrel.firebase.auth.login_check_done = true;
  played.length = 0;
});

test('tasks are sent one after another; those without an answer are tried again, and refused ones are not', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  await put([task('unknown'), ...dishes('done 1', 'failed', 'refused', 'done 2')]);
  const timers = vi.spyOn(window, 'setTimeout');
  check();
  check();
  await poll(names).toEqual([undefined, 'failed', 'refused']);
  expect((await waiting()).map((one) => one.arguments.sentForm)).toEqual([undefined, 'form', undefined]);
  expect(played).toEqual(['done 1', 'failed', 'refused', 'done 2']);
  const next = () => timers.mock.calls.find(([work]) => (work as () => void).name === 'checkTasks');
  for (const minutes of [1, 5, 5]) {
    await poll(() => next()?.[1]).toBe(minutes * 60_000);
    const [again] = next() as any;
    timers.mockClear();
    again();
  }
  await poll(next).toBeTruthy();
  expect(played.slice(4)).toEqual(['failed', 'failed', 'failed']);
});

test('a task overtakes a refused one for the same record, but none that has only failed', async () => {
  const name = 'done, table 1 of another app';
  const elsewhere = task('dish', { name, app: { uid: 'bakery' } });
  await put([...dishes('failed, table 1', 'done, table 1', 'refused, table 2', 'done, table 2'), elsewhere]);
  check();
  await poll(names).toEqual(['failed, table 1', 'done, table 1', 'refused, table 2']);
  expect(played).toEqual(['failed, table 1', 'refused, table 2', 'done, table 2', name]);
});

test('what the last visit left behind goes out, until the line is cut', async () => {
  await put(dishes('done 1', 'failed', 'done 2'));
  vi.spyOn(window, 'kesto_is_offline').mockImplementation(((_check: true, tell: any) => tell(!played.length)) as any);
  showContent();
  const sent = { ...task('dish', { name: 'failed', sentForm: 'form' }), attempts: 1 };
  await poll(waiting).toEqual([sent, ...dishes('done 2')]);
  expect(played).toEqual(['done 1', 'failed']);
});

test('what a guest has made at a member of a group goes out when they are there again', async () => {
  const hosts = ['member.example', 'group.example'];
  await put(hosts.map((host) => ({ ...task('dish', { name: `done at ${host}` }), owner: '', host })));
  for (const host of hosts.reverse()) {
    fqdn = host;
    showContent();
    await poll(() => played.at(-1)).toBe(`done at ${host}`);
  }
  expect(played).toHaveLength(2);
});

test('under a login that has ended nothing goes out, and nobody sees the work of others', async () => {
  const session = { 'x-kesto-token1': 'a', 'x-kesto-token2': 'b', appData: '{}', person: 'bar' };
  for (const [name, value] of Object.entries(session)) vrel.cookie.set(name, value);
  const [price, wine] = dishes('done, by the desk', 'done, by the bar');
  await put([
    { ...price, owner: 'desk' },
    { ...wine, owner: 'bar' },
  ]);
  let isValid = false;
  const { auth } = vrel.app.backend_user_types;
  const verify = vi.spyOn(auth, 'verifyToken').mockImplementation((_isLogin, verified) => {
    if (verified) verified({ auth: [{ id: 1 }, isValid] });
  });
  check();
  await poll(() => verify).toHaveBeenCalled();
  await poll(() => $('.offline-waiting').text()).toContain(': 1');
  expect(played).toEqual([]);
  isValid = true;
  await poll(async () => check() || (await names())).toEqual(['done, by the desk']);
  await poll(() => $('.offline-waiting').length).toBe(0);
  expect(played).toEqual(['done, by the bar']);
  vrel.cookie.clear();
});

test('a list shows what waits, and a refused task can be tried again or thrown away', async () => {
  languages.activeLang = 'zh_CN';
  await put(dishes('done 1', 'refused').map((one) => ({ ...one, failures: 3 })));
  kesto_call_function('offline_capability', 'tasks_counter');
  await poll(() => $('.kesto-toaster').text()).toContain('Waiting to be sent: 2');
  $('.offline-waiting').trigger('click');
  await poll(() => $('.offline-task').last().text()).toContain('Not acceptedrefused');

  press('.offline-task:last', 'Retry');
  await poll(() => $('.offline-task').last().text()).toContain('Not acceptedSold <i>out</i>refused');
  press('.offline-task', 'Retry');
  await poll(() => $('.offline-task').length).toBe(1);
  press('.offline-task', 'Delete');
  press('.popup-classic', 'Yes');
  await poll(() => $('.offline-tasks').text()).toBe('Nothing is waiting any more.');
  expect([played, await waiting(), $('.offline-waiting').length]).toEqual([['refused', 'done 1'], [], 0]);
});

test('what its owner agrees to keep when the line is back goes out at once', async () => {
  vi.spyOn(window, 'kesto_is_offline').mockImplementation(((_check?: true, tell?: any) => tell?.(true)) as any);
  await put(dishes('done'));
  kesto_call_function('offline_capability', 'tasks_counter');
  await poll(names).toEqual([]);
});

test('once a failed change is deleted, later ones of its record go out', async () => {
  await put(dishes('failed, table 1', 'done, table 1'));
  kesto_call_function('offline_capability', 'tasks_counter');
  await poll(() => $('.offline-waiting').length).toBe(1);
  $('.offline-waiting').trigger('click');
  check();
  await poll(() => $('.offline-task .kesto-btn').length > 0).toBe(true);
  press('.offline-task', 'Delete');
  press('.popup-classic', 'Yes');
  await poll(names).toEqual([]);
  expect(played).toEqual(['failed, table 1', 'done, table 1']);
});

test('before a task goes out its form is stored, so that a page that closes meanwhile leaves it behind', async () => {
  await put(dishes('endless'));
  check();
  await poll(() => played).toEqual(['endless']);
  expect((await waiting())[0].arguments.sentForm).toBe('form');
});
