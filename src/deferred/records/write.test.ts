import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';

declare let localCache: Record<string, any>;

const OK = { validation: true, CHECK: true, id: 5 };
const GUEST = { type: 'join', join_to: 'guests', join_output: ['name', 'email', 'town'] };

beforeEach(() => {
  localCache = {
    visits: [{ 5: { name: 'Lunch', note: 90, town: 'Bern' }, 6: {} }, { note: { localize: 1 }, guest: GUEST }, 'c1'],
    guests: [{ 7: { name: 'Mira', email: 'm@example.com', town: 'Basel' } }, {}],
    articles: { 1: { menu_price: '5' } },
  };
  locales = { 90: { en: 'Old', de: 'Alt' }, 91: { en: 'Gone' } };
  localForms = {};
  window.$KESTO_REGISTER_FUNCTION = {};
  window.$KESTO_ELEMENT_TYPES = { articles: { articles_quick: {} } };
});

afterEach(() => {
  vrel.modal.closeAll();
  vrel.toast.closeAll();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  $('body').empty();
});

/** Saves, and waits until the servers have answered. */
async function save(reply: unknown, name: string, id: unknown, values: object, options = {}) {
  const calls = fakeServers(() => (reply ? [200, reply] : undefined));
  const [saved, close] = [vi.fn(), vi.fn()];
  loader.start();
  vrel.content.set(name, !!id, id, values, saved, { f: { close }, ...options });
  await vi.waitFor(() => expect(loader.isShown()).toBe(false));
  return { calls, saved, close };
}

test('an edit is sent in order, and reaches row, texts and copies of the joined row', async () => {
  const row = localCache.visits[0][5];
  const values = { name: 'Dinner', note: '<b>New</b>', guest: '7', empty: undefined };
  const { calls, saved, close } = await save(
    { ...OK, chk: { visits: 'c2' }, deleted_locales: [91] },
    'visits',
    5,
    values,
  );

  expect(calls[0].fields).toMatchObject({
    t: 'visits',
    i: '5',
    v: '[{"name":"Dinner"},{"note":"<b>New</b>"},{"guest":"7"},{"empty":""}]',
  });
  expect(row).toEqual({
    name: 'Dinner',
    note: 90,
    guest: '7',
    guests_name: 'Mira',
    guests_email: 'm@example.com',
    town: 'Basel',
  });
  expect([locales, localCache.visits[2]]).toEqual([{ 90: { en: '<b>New</b>', de: 'Alt' } }, 'c2']);
  expect([saved.mock.calls.length, close.mock.calls.length]).toEqual([1, 1]);
});

test('the copies come from the row whose column a join keeps, also those of a join inside it', async () => {
  const firm = { type: 'join', join_to: 'firms', join_output: ['title'] };
  const guest = { ...GUEST, join_alias: 'host', join_return_column: 'card', join_structure: { cols: { firm } } };
  localCache.visits[1].guest = guest;
  localCache.guests[0][8] = { name: 'Tom', card: 7, firms_title: 'Mill' };
  await save(OK, 'visits', 6, { guest: '7' });
  expect(localCache.visits[0][6]).toEqual({ guest: '7', host_name: 'Tom', firms_title: 'Mill' });
});

test('a join leaves the record its own name, also while no form of it was opened', async () => {
  localCache.visits[1].name = { type: 'text' };
  await save(OK, 'visits', 5, { guest: '7' });
  expect(localCache.visits[0][5]).toMatchObject({ name: 'Lunch', guests_name: 'Mira' });
});

test.each([
  [OK, ''],
  [{ ...OK, new_row: [{ 5: { name: 'Dinner', name_qable_export: 'DINNER' } }] }, 'DINNER'],
  [{ ...OK, new_row: [{ 5: { name: 'dinner', name_qable_export: 'DINNER' } }] }, 'DINNER'],
])('what servers have written for files goes with the value that it was made of: %j', async (reply, left) => {
  localCache.visits[1].name = { qable_export: 1 };
  localCache.visits[0][5].name_qable_export = 'LUNCH';
  await save(reply, 'visits', 5, { name: 'Dinner' });
  expect(localCache.visits[0][5]).toMatchObject({ name: 'Dinner', name_qable_export: left });
});

test('a new row reaches the copy of the active store, and a deleted one leaves those of all', async () => {
  vi.stubGlobal('$localCache', { 1: { articles: { 1: {} } }, 2: { articles: { 1: {} } }, 3: {} });
  vi.stubGlobal('$active_cms_store', 2);
  const { calls } = await save({ ...OK, new_row: [{ 2: { sort: 3 } }] }, 'articles_quick', '', {});
  await save(OK, 'articles_quick', 1, { deleted: 1 });
  localCache.articles[2].sort = 4;
  expect(calls[0].fields.$active_cms_store).toBe('2');
  expect($localCache).toEqual({ 1: { articles: {} }, 2: { articles: { 2: { sort: 3 } } }, 3: {} });
});

test('a new record joins the table of its element type, with its texts in all languages', async () => {
  qk_languages = 'en,de';
  const reply = {
    ...OK,
    new_row: [{ 2: { menu_name: 92 } }],
    new_locales: { 92: 'Soup' },
    forLocalCache: { articles_quick: { 2: { sort: 3 } }, missing: { 1: { a: 1 } } },
  };
  const { calls } = await save(reply, 'articles_quick', '', { menu_name: 'Soup' });
  expect(calls[0].fields.i).toBe('');
  expect([localCache.articles[2], locales[92]]).toEqual([
    { menu_name: 92, sort: 3 },
    { en: 'Soup', de: '' },
  ]);
  expect(localCache.missing).toBeUndefined();
});

test.each([
  [{}, '', { name: 'Lunch' }],
  [{ use_v4: true }, '', { name: 'Lunch' }],
  [{}, 5, { deleted: 1 }],
])(
  'with %j, the repeat of a write to the record "%s" of %j that got no answer bears its mark',
  async (options, id, values) => {
    const marks: string[] = [];
    for (const reply of [undefined, undefined, OK, OK]) {
      const { calls } = await save(reply, 'visits', id, values, { ...options, errorCallback: () => {} });
      expect(calls[0].fields.retryAmount).toBe('0'); // the browser may repeat it by itself
      marks.push(calls[0].fields._);
    }
    const { calls } = await save(OK, 'visits', '', { name: 'Dinner' }, options);
    expect(marks).toEqual([marks[0], marks[0], marks[0], expect.not.stringMatching(marks[0])]);
    expect(marks).not.toContain(calls[0].fields._);
  },
);

test.each([
  [{ pdo_error: 'Busy' }, 200],
  [{ error: 'Not on Sundays' }, 403],
])('a new record that was answered with %j is asked for anew', async (reply, status) => {
  const calls = fakeServers(() => [status, reply]);
  for (const use_v4 of [true, true, false, false])
    await new Promise<void>((ended) =>
      vrel.content.set('visits', false, '', { use_v4 }, () => {}, { use_v4, errorCallback: () => ended() }),
    );
  const marks = calls.flatMap(({ url, fields }) => (url.endsWith('Content/Set') ? fields._ : []));
  expect(new Set(marks).size).toBe(4);
});

test('a new record whose answer was lost is repeated too when nobody wanted it to wait on the device', async () => {
  vi.spyOn(vrel.plugins, 'hasPlugin').mockReturnValue(true);
  let isOffline = false;
  vi.spyOn(window, 'kesto_is_offline').mockImplementation((_check?: true, tell?: (isReachable: boolean) => void) => {
    if (tell) isOffline = true;
    tell?.(false);
    return isOffline;
  });
  const calls = fakeServers(() => undefined);
  const sent = () => calls.filter(({ url }) => url.endsWith('Content/Set'));
  for (const times of [1, 2]) {
    isOffline = false;
    vrel.content.set('visits', false, '', { name: 'Brunch' }, '', { use_v4: true, offlineCapability: 'cache' });
    await vi.waitFor(() => expect($('.popup-classic')).toHaveLength(1));
    $('.popup-classic .kesto-btn').first().trigger('click');
    await vi.waitFor(() => expect($('.popup-classic')).toHaveLength(0));
    expect(sent()).toHaveLength(times);
  }
  expect(sent()[1].fields._).toBe(sent()[0].fields._);
});

test('equal records that are made at once are no repeats of each other', () => {
  const calls = fakeServers(() => null);
  for (const _record of [1, 2]) vrel.content.set('seats', false, '', { row: 'A' });
  expect(calls[0].fields._).not.toBe(calls[1].fields._);
});

test('a delete removes its row and those that the server names; hooks run in order, also after one that fails', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const heard: unknown[] = [];
  kesto_register_content_set_onEdit_function('visits', 'a', (...given) => heard.push(given));
  kesto_register_content_set_success_function('b', 'visits', () => heard.push('of the type'));
  kesto_register_content_set_success_function('c', '', () => {
    heard.push('of all');
    throw new Error('Broken');
  });
  const say = (word: string, condition?: string) => ({ condition, exec: `args.heard.push('${word} $$id$$')` });
  const onSave = {
    onDelete: say('deleted', 'false'),
    onEdit: say('edited', 'reply.id === 5'),
    onInsert: say('made'),
    broken: { exec: 'nothing()' },
    never: say('never', '!isEdit'),
    always: say('saved'),
  };
  localForms.visits = { struct: {}, opts: { onSave } };
  $('body').append('<div class="kesto-element-articles" data-id="1">');
  await save({ ...OK, deleted: { articles: { 1: 1 } } }, 'visits', 5, { deleted: 1 }, { heard });

  expect(heard).toEqual([[5, 'deleted', 1], 'of all', 'of the type', 'saved 5', 'edited 5', 'deleted 5']);
  expect([localCache.visits[0], localCache.articles, $('.kesto-element-articles').length]).toEqual([{ 6: {} }, {}, 0]);
});

test.each([
  [{ validation_details: { name: 'required_languages:de,en' } }, 'Guest Required languages: German English'],
  [{ validation: false, validation_details: { other: 'required' } }, 'other Required'],
  [{ validation_details: { 'text:<b>Full</b><img src=x onerror=alert(1)>': 1 } }, 'inaccurate data:Full'],
  [{ ...OK, errorMsg: ['unique_failed'] }, 'It must be unique'],
  [{ validation: true, errorMsg: '<img src=x onerror=alert(1)>' }, 'text_<img'],
  [undefined, 'No connection'],
])('the reply %j leaves form and row as they are, and says "%s"', async (reply, words) => {
  localForms.visits = { struct: { name: { label: '{"en":"Guest"}' } } };
  vrel.modal.templates.please_wait();
  const onRefused = vi.fn();
  const { saved, close } = await save(reply, 'visits', 5, { name: 'Dinner' }, { use_v4: true, onRefused });
  await vi.waitFor(() => expect($('.vrelModal').text()).toContain(words));
  expect([$('[onerror]').length, saved.mock.calls, close.mock.calls]).toEqual([0, [], []]);
  expect([localCache.visits[0][5].name, onRefused.mock.calls.length]).toEqual(['Lunch', reply ? 1 : 0]);
  if (!reply) expect($('[vrel-modal-please-wait-loader]:not([data-success])')).toHaveLength(0);
});

test.each([[undefined], [{ validation: false }]])('a simulated save that ends in %j says so', async (reply) => {
  const { close } = await save(reply, 'visits', 5, { name: 'Dinner' }, { simulate_saving: true });
  expect($('.kesto-toaster').text()).toBe('Your change has not been saved.');
  expect([localCache.visits[0][5].name, close.mock.calls.length]).toEqual(['Dinner', 1]);
});

test('without a connection an edit is queued, shows at once, also in kept replies, and closes its form', async () => {
  vi.spyOn(vrel.plugins, 'hasPlugin').mockReturnValue(true);
  vi.spyOn(window, 'kesto_is_offline').mockImplementation(() => true);
  global_settings.disable_offline_cap_tasks_question = 1;
  const kept = (key: string): Promise<any> =>
    new Promise((done) => vrel.forage.get(key, (text) => done(JSON.parse(text))));
  await new Promise<unknown>((done) =>
    vrel.forage.set('visits.1', JSON.stringify({ visits: [{ 5: { name: 'Lunch' } }] }), done),
  );

  const offlineCallback = vi.fn();
  const options = { use_v4: true, offlineCapability: 'cache', offlineCallback };
  const { calls, saved, close } = await save(OK, 'visits', 5, { name: 'Dinner' }, options);
  expect([calls, saved.mock.calls, close.mock.calls.length, offlineCallback.mock.calls.length]).toEqual([[], [], 1, 1]);
  expect(localCache.visits[0][5].name).toBe('Dinner');
  await vi.waitFor(async () => expect((await kept('visits.1')).visits[0][5].name).toBe('Dinner'));
  expect(await kept('offline-cap-tasks')).toMatchObject([
    {
      task: 'vrel.content.set',
      arguments: { name: 'visits', isEdit: true, edit_id: 5, formData: { name: 'Dinner' }, args: { use_v4: true } },
    },
  ]);
});
