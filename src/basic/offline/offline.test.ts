import { beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { runningApp, signIn } from '../../../journeys/support/unit/running-app';

let popups: ReturnType<typeof runningApp>;
beforeEach(() => {
  popups = runningApp();
  app.plugins = { installed: ['offline_capability'] };
  global_settings = {};
  kesto_we_are_online();
});

const read = (key: string) => new Promise<any>((done) => vrel.forage.get(key, done));
const write = (key: string, value: unknown) => new Promise((done) => vrel.forage.set(key, value, done));

test('the connection counts as back after four good pings in a row', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  // lost, three good ones, lost again, then back
  const answers = [0, 1, 1, 1, 0, 1, 1, 1, 1];
  const pauses = [0, 2000, 1500, 1500, 1500, 2000, 1500, 1500, 1500];
  const calls = fakeServers(({ url }) =>
    !url.includes('kesto-ping') || answers[pings().length - 1] ? [200] : undefined,
  );
  const pings = () => calls.filter(({ url }) => url.endsWith('/kesto-ping'));
  const replay = vi.fn();
  kesto_register_function('offline_capability', 'tasks_check', replay);
  kesto_we_are_offline();
  kesto_create_offline_interval();
  kesto_create_offline_interval();
  for (const [index, pause] of pauses.entries()) {
    expect(kesto_is_offline()).toBe(true);
    await vi.advanceTimersByTimeAsync(pause);
    expect(pings()).toHaveLength(index + 1);
  }
  expect(document.body.dataset.offline).toBe('0');
  expect(replay).toHaveBeenCalledTimes(1);
  expect(popups.no_internet).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(9000);
  expect(pings()).toHaveLength(answers.length);
  vi.useRealTimers();
});

const TASK = { task: 'vrel.content.set', arguments: {} };

test.each<[why: string, settings: object, method: unknown, isOn: boolean]>([
  ['replies', {}, 'cache', true],
  ['replies, switched off', { disable_offline_cap_cache: '1' }, 'cache', false],
  ['tasks while replies are off', { disable_offline_cap_cache: 1 }, TASK, true],
  ['tasks, switched off', { disable_offline_cap_tasks: 1 }, TASK, false],
  ['a function', { disable_offline_cap_tasks: 1 }, Math.max, true],
  ['anything, all switched off', { disable_offline_cap: 1 }, Math.max, false],
])('what may be done offline: %s', (_why, settings, method, isOn) => {
  global_settings = settings;
  expect(kesto_get_offline_capability(method)).toBe(isOn ? method : undefined);
  expect(kesto_get_offline_capability(method, () => false)).toBeUndefined();
  app.plugins = {};
  expect(kesto_get_offline_capability(method)).toBeUndefined();
});

test('tasks are queued one after the other, each when the user agrees', async () => {
  const [onOffline, queued, called] = [vi.fn(), vi.fn(), vi.fn()];
  const task = (id: number) => ({ task: 'vrel.content.set', arguments: { id, onOffline } });
  kesto_handle_offline('1', task(1), called, called, queued);
  kesto_handle_offline('2', task(2), called, called, queued);
  kesto_handle_offline('3', task(3), called, called, queued);
  const buttons = popups.classic.mock.calls.map(([, , , given]) => given);
  buttons[0][1].trigger('click');
  buttons[1][0].trigger('click'); // declined
  buttons[2][1].trigger('click');
  expect(queued).not.toHaveBeenCalled();
  await expect.poll(() => queued).toHaveBeenCalledTimes(2);
  expect(onOffline).toHaveBeenCalledTimes(2);
  const tasks = JSON.parse(await read('offline-cap-tasks'));
  expect(tasks.map((entry: any) => entry.arguments.id)).toEqual([1, 3]);
  expect(tasks[0].created_date).toBeGreaterThan(1e9);
  expect(called).not.toHaveBeenCalled();
});

test('a task that cannot be written down fails, and holds up no other', async () => {
  global_settings.disable_offline_cap_tasks_question = 1;
  await write('offline-cap-tasks', '[]');
  const [failed, queued] = [vi.fn(), vi.fn()];
  const circle: Record<string, unknown> = {};
  circle.self = circle;
  for (const given of [circle, { id: 2 }])
    kesto_handle_offline('1', { task: 'vrel.content.set', arguments: given }, '', failed, queued);
  expect(failed).toHaveBeenCalledTimes(1);
  await expect.poll(() => queued).toHaveBeenCalledTimes(1);
  expect(JSON.parse(await read('offline-cap-tasks'))).toMatchObject([{ arguments: { id: 2 } }]);
});

test('a task for which the device has no room counts as failed', async () => {
  global_settings.disable_offline_cap_tasks_question = 1;
  vi.spyOn(vrel.forage, 'set').mockImplementationOnce((_key, _value, done) => done && done(false));
  const [onOffline, failed, queued] = [vi.fn(), vi.fn(), vi.fn()];
  kesto_handle_offline('1', { task: 'vrel.content.set', arguments: { onOffline } }, '', failed, queued);
  expect(loader.isShown()).toBe(true);
  await expect.poll(() => failed).toHaveBeenCalledTimes(1);
  expect([onOffline.mock.calls, queued.mock.calls, loader.isShown()]).toEqual([[], [], false]);
});

test('a task belongs to whoever was there when it was made; one that names nobody belongs to everybody', async () => {
  global_settings.disable_offline_cap_tasks_question = 1;
  const people: Record<string, () => void> = {
    guest: () => runningApp(),
    mira: () => signIn('mira'),
    desk() {
      vrel.cookie.set('x-kesto-token1', 'a');
      vrel.cookie.set('person', 'desk');
    },
    bar: () => vrel.cookie.set('person', 'bar'),
  };
  await write('offline-cap-tasks', '[{"task":"of an earlier build","arguments":{}}]');
  for (const [name, arrive] of Object.entries(people)) {
    arrive();
    await new Promise<void>((queued) =>
      kesto_handle_offline('1', { task: name, arguments: {} }, '', '', () => queued()),
    );
  }
  const tasks = await new Promise<any[]>(kesto_get_offline_tasks);
  const seen = () => tasks.filter(kesto_is_own_task).map(({ task }) => task);
  const [old, guest, mira, desk, bar] = tasks.map(({ task }) => task);
  expect(seen()).toEqual([old, bar]);
  people.desk();
  expect(seen()).toEqual([old, desk]);
  vrel.cookie.clear();
  expect(seen()).toEqual([old, guest, mira]);
  signIn('tom');
  expect(seen()).toEqual([old, guest]);
  pApi_fqdn = 'next-member.vrelhaven.example';
  expect(seen()).toEqual([old]);
});

test('a file is parked on the device until it can be uploaded', async () => {
  const upload = { type: 'file' as const, file: new Blob(['menu']), fb_folder: 'uploads', file_extension: '.txt' };
  await new Promise<void>((parked) => kesto_handle_offline('77', { upload }, parked));
  const image = $('<img>');
  const record = await new Promise<any>((done) => kesto_get_offline_upload('77', image, done));
  expect(record.upload).toMatchObject({ fb_folder: 'uploads', isDownloadedToLocalDevice: false });
  expect(image.attr('src')).toBe(record.upload.dataString);
  expect(atob(record.upload.dataString.split(',')[1])).toBe('menu');
  expect(await new Promise((done) => kesto_get_offline_upload('78', image, done))).toBeUndefined();
});

test('an edit changes the stored replies of its own group only', async () => {
  await write('5.1', '{"rows":1}');
  await write('15.1', '{"rows":1}');
  kesto_update_offline_cache(5, (reply, save) => save({ rows: reply.rows + 1 }));
  await expect.poll(() => read('5.1')).toBe('{"rows":2}');
  expect(await read('15.1')).toBe('{"rows":1}');
});

test.each([
  ['[1]', [1]],
  ['{}', '{}'],
  ['plain words', 'plain words'],
])('the stored reply %s comes back as %j', async (stored, expected) => {
  await write('ungrouped.9', stored);
  expect(await new Promise((done) => kesto_handle_offline('9', 'cache', done))).toEqual(expected);
});

test('after a logout nobody is shown the replies of the last user', async () => {
  await write('ungrouped.9', '[1]');
  vrel.cookie.clear();
  const [success, error] = [vi.fn(), vi.fn()];
  kesto_handle_offline('9', 'cache', success, error);
  expect(error).toHaveBeenCalledTimes(1);
  expect(success).not.toHaveBeenCalled();
});

test('the connectivity test shows line by line how far the connection reaches', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const calls = fakeServers(({ url }) => (url.includes('pixel') ? undefined : [200]));
  const container = $('<div>');
  kesto_connectivity_test(container);
  const results = () =>
    container
      .children()
      .get()
      .map((row) => $(row).find('a').attr('class')?.replace('kesto-btn ', ''));
  expect(results()).toEqual(Array(4).fill(undefined));
  await vi.advanceTimersByTimeAsync(3000);
  expect(results()).toEqual(['button-green', 'button-green', undefined, undefined]);
  await vi.advanceTimersByTimeAsync(3000);
  expect(results()).toEqual(['button-green', 'button-green', 'button-green', 'button-red']);
  expect(calls[3].url).toContain('/public%2Fpixel.png');
  vi.useRealTimers();
});
