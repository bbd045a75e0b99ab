import { expect, onTestFinished, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { runningApp } from '../../../journeys/support/unit/running-app';
import { setOff } from '../../library/core/trip';

const reference = (id: string) => JSON.stringify({ offlineStoredId: id });
const read = (key: string) => new Promise((resolve) => vrel.forage.get(key, resolve));

test('parked files are uploaded once, and stay until the write is accepted', async () => {
  const uploaded: string[] = [];
  const task = (file: string) => ({
    on: (...given: any[]) => given[3](),
    snapshot: { ref: { getDownloadURL: async () => `https://f/${file}` } },
  });
  const putString = (file: string) => uploaded.push(file) && task(file);
  vi.spyOn(vrel.firebase, 'storage').mockReturnValue({ child: () => ({ putString }) } as any);
  for (const id of ['a', 'b'])
    await new Promise((kept) => vrel.forage.set(`upload-${id}`, { upload: { dataString: id } }, kept));
  const replies = [{ validation: false }, { validation: true, CHECK: true }];
  const calls = fakeServers(() => [200, replies.shift()]);
  const formData = {
    photo: reference('a'),
    files: JSON.stringify([{ link: reference('b') }, reference('lost')]),
    note: 'offlineStoredId is a word',
  };
  const replay = () =>
    new Promise((end) =>
      vrel.content.set_$_offline({
        name: 't',
        formData,
        onSuccess: () => end('accepted'),
        onError: () => end('failed'),
      }),
    );

  expect([await replay(), await replay(), uploaded]).toEqual(['failed', 'accepted', ['a', 'b']]);
  const sent = [{ photo: 'https://f/a' }, { files: '[{"link":"https://f/b"},"error"]' }, { note: formData.note }];
  expect(calls.map((call) => JSON.parse(call.fields.v))).toEqual([sent, sent]);
  expect($('.kesto-toaster').text()).toContain('is gone');
  await vi.waitFor(async () => expect(await read('upload-a')).toBe(null));
});

test('once its files have their addresses, a write whose answer is lost goes out as a repeat', async () => {
  await new Promise((kept) => vrel.forage.set('upload-c', { upload: {}, address: 'https://f/c' }, kept));
  const calls = fakeServers(() => (sent().length > 1 ? [200, { validation: true, CHECK: true }] : undefined));
  const sent = () => calls.filter(({ url }) => url.includes('Content/Set')).map(({ fields }) => fields);
  const replay = (sentForm: string) =>
    new Promise<any>((end) =>
      vrel.content.set_$_offline({
        name: 't',
        formData: { photo: reference('c') },
        args: { use_v4: true },
        sentForm,
        onSuccess: () => end('accepted'),
        onError: (_isFinal, form) => end(form),
      }),
    );

  const sentForm = await replay('v=offlineStoredId');
  expect(await replay(sentForm)).toBe('accepted');
  const [first, again] = sent();
  expect(first.v).toBe('[{"photo":"https://f/c"}]');
  expect(again).toEqual({ ...first, retryAmount: '0' });
});

test.each<[status: number, body: object, words?: string]>([
  [404, { error: 'This record doesn’t exist anymore' }, 'This record doesn’t exist anymore'],
  [403, { error: 'not_allowed_err' }, label('not_allowed_err')],
  [
    200,
    { validation: false, validation_details: { 'text:<b>Name</b> is missing': 1, day: 'required' } },
    'Name is missing. day Required',
  ],
  [200, { validation: true, errorMsg: ['unique_failed'] }, 'It must be unique'],
  [401, { error: 'Please log in' }],
  [503, { error: 'Busy' }],
])('whoever replays a write gets the words of its refusal: %i %j', async (status, body, words) => {
  fakeServers(() => [status, body]);
  const ended = new Promise((end) =>
    vrel.content.set_$_offline({ name: 't', args: { use_v4: true }, onError: (...given) => end(given) }),
  );
  const form = expect.stringContaining('t=t');
  expect(await ended).toEqual(words ? [true, undefined, expect.stringContaining(words)] : [false, form]);
  vrel.modal.closeAll();
});

test('what a plug-in has put around saving is not done once more', async () => {
  const set = vi.spyOn(vrel.content, 'set');
  onTestFinished(() => set.mockRestore());
  fakeServers(() => [200, { validation: true, CHECK: true }]);
  await new Promise<void>((onSuccess) => vrel.content.set_$_offline({ name: 't', onSuccess }));
  expect(set).not.toHaveBeenCalled();
});

test('what a guest of a group has written reaches its member, which has moved, while another one is open', async () => {
  runningApp();
  const open = (uid: string, store: number) => {
    Object.assign(globalThis, { fqdn: `${uid}.example`, pApi_fqdn: `${uid}.example`, pApi_serverToken: `of ${uid}` });
    Object.assign(globalThis, { pApi_uid: uid, loc: { cms_stores_id: store } });
  };
  const settings = vi.fn((path: string, _mode, _event, found) =>
    found('', path.endsWith('fqdn') ? 'new.example' : null),
  );
  vrel.firebase.database = class {
    expose = () => ({ get: settings });
  } as any;
  app.plugins = { installed: ['offline_capability'] };
  global_settings = { disable_offline_cap_tasks_question: 1 };
  localCache.wishes = [{}, {}];
  const calls = fakeServers(() => [200, { validation: true, CHECK: true, new_row: [{ 5: { id: 5 } }] }]);

  open('bakery', 3);
  vrel.active.override_hotel = 'harbour'; // it was tapped, but can't come yet
  setOff();
  kesto_we_are_offline();
  const options = { use_v4: true, offlineCapability: 'cache' };
  await new Promise<void>((offlineCallback) =>
    vrel.content.set('wishes', false, '', { wish: 'a cake' }, '', { ...options, offlineCallback }),
  );
  open('harbour', 4);
  kesto_we_are_online();
  const [task] = await new Promise<any[]>(kesto_get_offline_tasks);
  expect(kesto_is_own_task(task)).toBe(true);
  await new Promise<void>((onSuccess) => vrel.content.set_$_offline({ ...task.arguments, onSuccess }));

  expect(settings.mock.calls[0][0]).toBe('hotel_data/bakery/settings/fqdn');
  const [{ headers, fields }] = calls;
  expect([fields.$store, headers]).toEqual([
    '3',
    expect.objectContaining({
      'x-qk-active-hotel': '0',
      'x-qk-fqdn': 'new.example',
      'x-qk-fqdn-origin': 'new.example',
      'x-qk-servertoken': 'of bakery',
    }),
  ]);
  expect(localCache.wishes[0]).toEqual({});
});
