import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { drawn } from '../../../journeys/support/unit/forms';
import { requestsModule, startStation } from '../../../journeys/support/unit/station-frame';
import type { Form } from '../forms/form';
import { holdTable, storeTable } from '../rows/cached-rows';
import type { WantedColumns } from './adapt';
import type { OpenOptions } from './open-record-form';

declare let localCache: Record<string, any>;

const struct = drawn({
  name: {},
  room: { type: 'localCache', localCache: 'rooms' },
  more: { type: 'json', jsonData: drawn({ a: {}, b: {} }) },
  secret: { type: 'hidden', hide: 1 },
});

beforeEach(() => {
  localCache = { visits: [{ 5: { name: 'Lunch', room: '2', more: '{"a":"1","b":"2"}' } }, {}] };
  localForms = {};
  window.$KESTO_REGISTER_FUNCTION = {};
});

afterEach(() => vrel.modal.closeAll());

function servers(opts = {}, replies: Record<string, any> = {}) {
  const all: Record<string, any> = {
    'Forms/Get': { struct, opts },
    'Content/Get': { rooms: [{ 2: { name: 'Terrace' } }, {}, '', ''] },
    'Content/Set': { validation: true, CHECK: true, id: 5 },
    ...replies,
  };
  const targetOf = (url: string): string => url.split('/').slice(-2).join('/');
  const calls = fakeServers(({ url }) => all[targetOf(url)] && [200, all[targetOf(url)]]);
  return { calls, asked: () => calls.map(({ url }) => targetOf(url)).filter((target) => target in all) };
}

const open = (options: OpenOptions = {}, only: WantedColumns = '', onSave = vi.fn(), id: unknown = 5): Promise<Form> =>
  new Promise((opened) => vrel.orm.new('visits', true, id, '', only, opened, onSave, options));

test('definition and lookup tables are loaded once, also for two clicks; the stored record is edited and saved', async () => {
  const { calls, asked } = servers({ title: '{"en":"Visit"}' });
  const [onSave, options] = [vi.fn(), { autoload_localCache: true, editData: { name: 'Dinner' } }];
  const form = await Promise.race([open(options, '', onSave), open(options)]);
  expect($('.vrelModal[data-orm-form="visits"][data-orm-id="5"]').text()).toMatch(/Visit.*Terrace/s);
  form.callback();
  await vi.waitFor(() => expect(onSave).toHaveBeenCalledOnce());
  expect(calls[2].fields.v).toBe('[{"name":"Dinner"}]');
  expect([form.popup, localCache.visits[0][5].name]).toEqual([null, 'Dinner']);

  await open(options);
  await open({ reloadORM: true });
  expect(asked()).toEqual(['Forms/Get', 'Content/Get', 'Content/Set', 'Forms/Get']);
  expect([localForms.visits.struct, Object.keys(options)]).toEqual([struct, ['autoload_localCache', 'editData']]);
});

test('what a plug-in puts around saving also gets the records of these forms', async () => {
  const { calls } = servers();
  const { set } = vrel.content;
  onTestFinished(() => void Object.assign(vrel.content, { set }));
  vrel.content.set = (name, isEdit, id, values, ...others) => set(name, isEdit, id, { ...values, desk: 1 }, ...others);
  (await open({ editData: { name: 'Dinner' } })).callback();
  await vi.waitFor(() => expect(calls.at(-1)?.fields.v).toBe('[{"name":"Dinner"},{"desk":1}]'));
});

test('of two records that were clicked the later one opens, whichever form comes first', async () => {
  const answers: ((reply: object) => void)[] = [];
  vi.spyOn($, 'ajax').mockImplementation((() => {
    const request = $.Deferred();
    answers.push(request.resolve);
    return request.promise();
  }) as any);
  onTestFinished(() => void vi.restoreAllMocks());
  for (const id of [5, 6]) void open({}, '', vi.fn(), id);
  for (const answer of answers.reverse()) answer({ struct, opts: {} });
  expect([$('[data-orm-form]').length, $('[data-orm-id="6"]').length]).toEqual([1, 1]);
});

/** A guest's second page, to go back from. */
function openPages(): void {
  vi.useFakeTimers();
  vi.spyOn(Element.prototype, 'clientWidth', 'get').mockReturnValue(390);
  onTestFinished(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });
  vrel.play.temp.header_instance = { setState() {} } as any;
  whitelabel = {};
  document.body.innerHTML = '<div id="slider" class="swiper"><div class="swiper-wrapper"></div></div>';
  const { swiper } = vrel.plugins;
  swiper.noSwiperAnimation = true;
  swiper.ele(true);
  for (const name of ['menu', 'spa']) swiper.new({ 'data-name': name });
}

function openSideMenu(): void {
  const { sidebar_menu } = vrel.platforms.station.views.default;
  sidebar_menu.rota = { text: 'Rota', click() {} };
  onTestFinished(() => void delete sidebar_menu.rota);
  startStation({ requests: requestsModule() });
}

test.each([
  ['asks for another one', openPages, () => vrel.orm.new('guests')],
  ['goes back a page', openPages, () => mySwiper?.slidePrev(0)],
  ['opens the page of a plug-in', openSideMenu, () => $('[data-kesto-id="rota"]').first().trigger('click')],
])('a form that comes late stays closed when somebody %s meanwhile', async (_what, prepare, goOn) => {
  prepare();
  fakeServers(({ fields }) => [200, { struct, opts: {} }, fields.t === 'visits' ? 800 : 5]);
  vrel.orm.new('visits');
  goOn();
  await vi.advanceTimersByTimeAsync(2000);
  expect($('[data-orm-form="visits"]')).toHaveLength(0);
});

test('the tables that columns inside a value name are loaded too', async () => {
  const more = { type: 'json', new: 1, edit: 1, jsonData: { room: struct.room } };
  const { asked } = servers({}, { 'Forms/Get': { struct: { more } } });
  await open({ autoload_localCache: true });
  expect(asked()).toEqual(['Forms/Get', 'Content/Get']);
});

test.each([
  ['nothing else', {}, ['more']],
  ['the tables of other columns', { room: struct.room }, ['room', 'more']],
])('a form that needs %s opens also when the tables inside a value fail', async (_what, others, shown) => {
  const house = { type: 'localCache', localCache: 'houses', new: 1, edit: 1 };
  const columns = { ...others, more: { type: 'json', new: 1, edit: 1, jsonData: { house } } };
  const rooms = [{ 2: { name: 'Terrace' } }, {}, '', ''];
  fakeServers(({ url, fields }) => {
    if (url.endsWith('Forms/Get')) return [200, { struct: columns, opts: {} }];
    return Object.values(fields).includes('houses') ? [200, { pdo_error: 1 }] : [200, { rooms }];
  });
  const form = await open({ autoload_localCache: true });
  expect([Object.keys(form.cols), loader.isShown(), $('.popup-classic').length]).toEqual([shown, false, 0]);
});

test.each([
  [{ 'Forms/Get': { not_exists: true } }, label('unknown_error')],
  [{ 'Forms/Get': undefined }, 'No connection'],
  [{ 'Content/Get': undefined }, 'No connection'],
  [{ 'Content/Get': { pdo_error: 1 } }, label('unknown_error')],
])('with %j no form opens, and nothing waits', async (replies, words) => {
  servers({}, replies);
  void open({ use_v4: true, autoload_localCache: true });
  await vi.waitFor(() => expect($('.vrelModal').text()).toContain(words));
  expect([$('[data-orm-form]').length, loader.isShown()]).toEqual([0, false]);
});

test.each([
  ['a search', () => storeTable('rooms', [{ 9: { name: 'Loft' } }, {}, 'c', ''])],
  ['a table on the page', () => onTestFinished(holdTable('rooms', [{ 9: { name: 'Loft' } }, {}, 'c', '']))],
  ['a table that has gone', () => holdTable('rooms', [{ 9: { name: 'Loft' } }, {}, 'c', ''])()],
])('the few rows that %s has brought are not taken for all choices', async (_what, bringRows) => {
  const { asked } = servers({});
  bringRows();
  for (const _opening of [1, 2]) {
    const form = await open({ autoload_localCache: true });
    expect(form.helpers.easyCollect('room')).toBe('2');
  }
  expect(asked()).toEqual(['Forms/Get', 'Content/Get']);
});

test('a lookup table that does not come counts as empty', async () => {
  const { asked } = servers({}, { 'Content/Get': {} });
  await open({ autoload_localCache: true });
  expect(asked()).toEqual(['Forms/Get', 'Content/Get']);
});

test('columns are picked, attached and set as wished, and only marked attached ones are handed on', async () => {
  const cols = drawn({
    tip: { insertAfter: 'more' },
    first: { insertBefore: 'more', pass_to_backend: true },
    lost: { insertAfter: 'room' },
    last: {},
  });
  servers({ attach: { cols } });
  const customCallback = vi.fn();
  const form_settings = { name: { name: 'Who' }, 'more:b': { label: 'Bee' }, absent: { label: 'No' } };
  const options = { customCallback, form_settings, joins_are_text_fields: true };
  const form = await open(options, ['more:b', 'name', 'secret', 'absent']);

  expect(Object.keys(form.cols)).toEqual(['first', 'more', 'tip', 'name', 'secret', 'last']);
  expect(form.cols).toMatchObject({
    name: { label: 'Who' },
    secret: { type: 'text' },
    more: { jsonData: { a: { hide: 1 }, b: { hide: 0, label: 'Bee' } } },
  });
  form.callback();
  form.onDelete();
  expect(customCallback.mock.calls.map(([values]) => Object.keys(values))).toEqual([
    ['first', 'more', 'name', 'secret'],
    ['deleted'],
  ]);
  expect(JSON.parse(customCallback.mock.calls[0][0].more)).toEqual({ a: '1', b: '2' });
});

test('plug-ins change the form before it is made, and code of the definition gets the id as a value', async () => {
  const heard: unknown[] = [];
  const top_buttons = {
    print: { label: 'print', click: 'args.heard.push("print $$id$$")' },
    never: { label: 'Never', condition: '!isEdit' },
  };
  servers({ top_buttons, onCreateOnInsert: 'args.heard.push("new")', onCreate: 'args.heard.push(form.data.name)' });
  kesto_register_orm_before_function('visits', 'plugin', (...given) => ({
    formEditData: { name: `${given[4].name}!` },
  }));
  kesto_register_orm_before_function('visits', 'store_meta_changer', () => ({ formEditData: { name: 'Store' } }));

  const id = '");alert(1);("';
  const form = await open({ heard, top_buttons: [vrel.ele.btn('', 'Mine')] }, '', vi.fn(), id);
  expect(form.popup?.find('.vrel-modal-top-buttons').children().trigger('click')).toHaveLength(1);
  expect(heard).toEqual(['Store!', `print ${id}`]);
});

test('a deleted record leaves the cache and the tiles of open forms, whatever its opener’s hook does', async () => {
  servers();
  const tiles = $('<div class="vrel-form-block" data-col="visits">').appendTo('body');
  tiles.append('<i class="grid-entry" data-value="5">', '<i class="grid-entry" data-value="6">');
  const onDelete = vi.fn();
  vi.spyOn(console, 'error').mockReturnValueOnce();
  const beforeDelete = (): void => {
    throw new Error('Broken');
  };
  (await open({ beforeDelete, onDelete })).onDelete();
  await vi.waitFor(() => expect(onDelete).toHaveBeenCalled());
  expect([localCache.visits[0], tiles.remove().children().length, $('[data-orm-form]').length]).toEqual([{}, 1, 0]);
});

test('a record that is read makes its table, and may keep what its row holds', async () => {
  servers({}, { 'Forms/GetData': { result: { name: 'Mira', stays: 0 } } });
  await new Promise((done) => vrel.orm.getEditData('guests', 7, done));
  vrel.orm.registerData('guests', 7, { name: 'Other', stays: 2 }, true);
  expect(kesto_get_localCache('guests', 7)).toEqual({ name: 'Mira', stays: 2 });
});

test("a new record that can't be saved stays in its form, also when edits show early", async () => {
  const { calls } = servers({}, { 'Content/Set': { validation: false } });
  const form = await new Promise<Form>((opened) =>
    vrel.orm.new('visits', false, '', '', 'name', opened, '', { simulate_save: 1 }),
  );
  form.callback();
  await vi.waitFor(() => expect([calls.length, $('.vrelModal').text()]).toEqual([2, expect.stringContaining('valid')]));
  expect(form.popup).not.toBeNull();
});
