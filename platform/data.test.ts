import { expect, test } from 'vitest';
import { startServers } from '../journeys/support/ask-servers';
import { EVERY_ROW } from '../src/pure/every-row';
import { findRows } from './business/find-rows';

const { get, post, logIn, signIn, beGuest, database, storage } = await startServers();

const MIRA = 'uMira7f3kQ2xLp9sVb4nT8w';

/** Asks for a page of a table. */
async function rows(table: string, query: object, fields: object = {}, headers = {}) {
  const { body } = await post('api/Data/RFT/Get', { A: table, F: JSON.stringify(query), ...fields }, headers);
  return { ids: body[table]?.[4], table: body[table], count: body.count, error: body.error };
}

test('a table comes in pages, with the total and the revenue of all of them', async () => {
  const kitchen = await logIn('kitchen');
  const query = { sb: 'created_date', st: 'DESC', p: 3, search: '', filters: {}, date: {} };
  const { ids, table, count } = await rows('sales', query, { I: 20 }, kitchen);
  expect(ids).toEqual([41, 42, 43, 44, 45]);
  expect(Object.keys(table[0])).toHaveLength(5);
  expect(table.slice(1)).toEqual([expect.objectContaining({ amount: expect.anything() }), expect.any(String), '', ids]);
  expect(count).toEqual({ result: 45, revenue: expect.closeTo(1724.3) });
  const all = await rows('sales', { ...query, all: EVERY_ROW }, { I: 20, no_results: 1 }, kitchen);
  expect([all.ids.length, all.count]).toEqual([45, { revenue: expect.closeTo(1724.3) }]);
  expect((await rows('sales', query, {}, await beGuest())).error).toBe('Please log in');
});

test.each<[string, object, number[]]>([
  ['a text in any case', { search: 'CALL BACK' }, [8]],
  ['the words for a value', { search: 'canceled', filters: { customer: 'Mira Keller' } }, [3, 40]],
  ['several values', { filters: { status: 'new,finished', id: '2,3,4' } }, [2, 4]],
  ['a column with the name of its table', { filters: { 'orders_groups.id_order_group': 5001 } }, [2, 3, 14, 16, 18]],
  ['a column that the table doesn’t have', { filters: { 'x.cms_stores_id': 3, id: 4 } }, [4]],
  ['a day', { date: { start: '14.01.2026', end: '14.01.2026' }, filters: { paid: 0 } }, [8, 10, 17]],
  ['hours of a day', { date: { start: '14.01.2026 12:10', end: '14.01.2026 12:30' } }, [19, 20]],
  [
    'a range of days',
    { filters: { invoice_date: 1768431600, invoice_date_end: 1768431600, $dateFilters: ['invoice_date'] } },
    [7],
  ],
  ['an order by amount', { sb: 'amount', st: 'DESC', filters: { id: '6,7,45' } }, [7, 45, 6]],
])('finds rows by %s', async (_, query, ids) => {
  expect((await rows('sales', query, {}, await logIn('kitchen'))).ids).toEqual(ids);
});

test('moments that are stored as texts are in the order of time', () => {
  const rows = { 1: { day: '05.03.2024 12:00' }, 2: { day: '04.05.2024 08:00' }, 3: { day: '31.12.2023 10:00' } };
  const table = { columns: { day: { type: 'datetime' } }, rows };
  const query = { search: '', filters: {}, date: {}, sort: 'day', isDescending: false };
  expect(findRows({ settings: {}, content: {} } as any, table as any, query)).toEqual(['3', '1', '2']);
});

test('tables that others name are sent by name, also the unknown ones', async () => {
  const { body } = await post('api/v4/Content/Get', { data: ['guests', 'articles', 'nothing'] });
  expect(body.guests).toEqual([expect.objectContaining({ 7: expect.anything() }), expect.anything(), 'g1', '', [7, 8]]);
  expect(body.articles[0][501]).toMatchObject({ menu_price: '9.50' });
  expect(body.nothing).toEqual([{}, {}, '', '', []]);
  expect((await post('api/Content/Get', { data: ['sales'] })).status).toBe(401);
});

test('forms come from the registry, or are made of the editable columns of a table', async () => {
  const form = async (t: string) => (await post('api/ORM/Forms/Get', { t })).body;
  expect((await form('guest_visit')).groups.general.collection).toContain('name');
  expect(Object.keys((await form('sales')).struct)).toEqual(['paid', 'note']);
  expect(await form('nothing')).toEqual({ not_exists: true });
  const record = await post('api/ORM/Forms/GetData', { t: 'articles', id: 501 });
  expect(record.body.result).toMatchObject({ id_menu: 501 });
});

/** Saves a record as the client does. */
async function save(t: string, values: object, i = '', headers = {}, el = 'en') {
  const list = Object.entries(values).map(([name, value]) => ({ [name]: value }));
  return (await post('api/v4/Content/Set', { t, v: JSON.stringify(list), i, el, $active_cms_store: '' }, headers)).body;
}

test('staff changes the menu, and everybody sees it', async () => {
  const desk = await logIn('desk');
  const shown = () => database.read('hotel_data/hkDemo01/public_views/31').ContentUploaderV2;
  const picture = '/media/demo/cake.svg';
  const reply = await save('articles', { menu_name: 'Tart', menu_price: '7.5', menu_pic: picture }, '', desk);
  const row = reply.new_row[0][reply.id];
  expect(reply).toMatchObject({ validation: true, CHECK: true, new_locales: { [row.menu_name]: 'Tart' } });
  expect(JSON.parse(shown().a[reply.id])).toMatchObject({ menu_price: '7.5', disabled: 0 });
  expect(shown().pics[row.menu_pics]).toBe(picture);
  await save('articles', { menu_name: 'Torte' }, reply.id, desk, 'de');
  expect(JSON.parse(shown().locales[row.menu_name])).toEqual({ en: 'Tart', de: 'Torte' });
  expect(await save('articles', { deleted: 1 }, reply.id, desk)).toMatchObject({
    deleted: { articles: { [reply.id]: 1 } },
  });
  expect(JSON.parse(shown().a[reply.id]).deleted).toBe(1);
  expect(await save('articles', { menu_price: '1' }, '501', await logIn('kitchen'))).toHaveProperty('error');
});

test('staff reworks a picture under its id', async () => {
  const values = { pic_url: '/media/demo/cake.svg' };
  expect(await save('pics_edit', values, '15')).toHaveProperty('error');
  expect(await save('pics_edit', values, '15', await logIn('desk'))).toMatchObject({ new_row: [{ 15: values }] });
  expect(database.read('hotel_data/hkDemo01/public_views/31').ContentUploaderV2.pics[15]).toBe(values.pic_url);
});

test('a record that lacks something is refused with the reason', async () => {
  const desk = await logIn('desk');
  expect(await save('articles', { menu_name: '', menu_price: 'much' }, '', desk)).toEqual({
    validation: false,
    validation_details: { menu_name: 'required_languages:en', 'text:Price must be a number': 1 },
  });
  expect(await save('guest_visit', { email: 'x' })).toHaveProperty(['validation_details', 'text:Guest is missing']);
  expect(await save('guest_visit', { name: 'Ann', photo: '{"offlineStoredId":1}' })).toHaveProperty('error');
  expect(await save('sales', { note: 'x' }, '99', desk)).toHaveProperty('error');
});

test('a table takes its editable columns only', async () => {
  const kitchen = await logIn('kitchen');
  const reply = await save('sales', { note: 'paid by card', amount: 0 }, '4', kitchen);
  expect(reply.new_row[0][4]).toMatchObject({ note: 'paid by card', amount: 9.5 });
  expect((await rows('sales', {}, {}, kitchen)).table[2]).toBe(reply.chk.sales);
  await save('sales', { deleted: 1 }, '4', kitchen);
  expect((await rows('sales', {}, {}, kitchen)).count.result).toBe(44);
});

test('each person keeps an arrangement of the tables', async () => {
  const [kitchen, desk] = [await logIn('kitchen'), await logIn('desk')];
  const layouts = async (who: object) => (await post('api/User/Meta/Get', {}, who as any)).body;
  await post('api/User/Meta/CustomizedRFTs/Set', { data: '{"sales":{}}' }, kitchen);
  expect([await layouts(kitchen), await layouts(desk)]).toEqual([
    { 'Kesto-Customized-RFTs': '{"sales":{}}' },
    { 'Kesto-Customized-RFTs': '{}' },
  ]);
  expect((await post('api/Icons/Get', { group: 'fontawesome' })).body.result).toContain('fa fa-rocket');
});

const modules = async (module: number, headers = {}) =>
  (await post('api/v4/custom_modules/Modules/Get', { module, getAllModulesOfProject: 1 }, headers)).body;

test('modules come all at once, to those who may open them', async () => {
  const { result, sys } = await modules(3);
  expect([31 in result, 98 in result, Object.keys(sys)]).toEqual([true, false, ['today']]);
  expect(JSON.parse(result[3]).views).toHaveProperty('12');
  expect(await modules(98, await beGuest())).toEqual({ auth_required: true });
  expect((await modules(98, await signIn(MIRA))).result).toHaveProperty('98');
  expect(await modules(99, await signIn(MIRA))).toEqual({ insufficient_perms: true });
});

test('the rows of a module have a table for each view', async () => {
  const view = await rows('GC-M3V12', { filters: { _custom_module_3_status: 'open' } });
  expect([view.ids, view.table[5].slice(0, 2)]).toEqual([
    [17, 18],
    ['id', '_custom_module_3_title'],
  ]);
  expect((await rows('GC-M31V13', {})).table[0][17]).toMatchObject({ id: '17', _custom_module_31_name: 'Room Alpine' });
  const source = { module: 3, viewModule: 3, view: 20, dataSource: 'ds1' };
  const page = async (fields: object) =>
    (await post('api/v4/custom_modules/Views/DataSources/Get', { ...source, ...fields })).body;
  const { id, result } = await page({ page: 1, filters: { search: 'facial' } });
  expect([id, result[4]]).toEqual(['GC-M3V20Dds1', [19]]);
  expect((await page({ page: 2 })).result[0]).toEqual({});
});

/** Has the servers do a step of a workflow on row 17 of module 3, for staff unless somebody else is named. */
async function play(workflowId: number, flowId: number, context: object = {}, headers?: Record<string, string>) {
  const clicked = { 12: { DataSources: { id: '17', $moduleId: '3' } } };
  const fields = { viewId: 12, workflowId, flowId, 'GC-DATA': JSON.stringify({ ...clicked, ...context }) };
  const { body } = await post('api/v4/custom_modules/WorkflowGateway/Go', fields, headers ?? (await logIn('desk')));
  return body['GC-DATA']?.[workflowId][flowId] ?? body;
}

test('only staff read who has booked a treatment, and change a booking', async () => {
  const [guest, desk] = [await beGuest(), await logIn('desk')];
  const seen = async (who: Record<string, string>) => [
    (await rows('GC-M3V12', { search: 'keller' }, {}, who)).ids,
    ...(
      await Promise.all([
        post('api/Content/Get', { data: ['_custom_module_3'] }, who),
        post('api/ORM/Forms/GetData', { t: 'GC-M3F5', id: 17 }, who),
        post('api/v4/custom_modules/Views/DataSources/Get', { viewModule: 3, view: 20, dataSource: 'ds1' }, who),
      ])
    ).map(({ body }) => JSON.stringify(body).includes('Mira Keller')),
  ];
  expect([await seen(guest), await seen(desk)]).toEqual([
    [[], false, false, false],
    [[17], true, true, true],
  ]);
  expect(await save('GC-M3F5', { _custom_module_3_price: 1 }, '17', guest)).toHaveProperty('error');
  for (const [workflow, flow] of [
    [44, 442],
    [53, 531],
    [54, 541],
    [52, 521],
  ])
    expect(await play(workflow, flow, {}, guest)).toHaveProperty('error');
});

test('a workflow works on the records of its module', async () => {
  expect(await play(42, 421)).toEqual({ count: 2 });
  expect(await play(44, 442)).toEqual({ _custom_module_3_status: 'done' });
  const booking = { _custom_module_3_title: 'Foot massage', _custom_module_3_price: '45' };
  expect(await save('GC-M3F5', booking)).toMatchObject({
    id: '20',
    forLocalCache: { _custom_module_3: { 20: { ...booking, _custom_module_3_status: 'open' } } },
  });
  expect(await play(54, 541)).toMatchObject({ _custom_module_3_title: 'Hot stone massage' });
  const { id } = await play(55, 551);
  expect(await play(55, 552, { 55: { 551: { id } } })).toMatchObject({ _custom_module_3_title: 'Walk-in' });
  expect(await play(53, 531)).toEqual({ $ids: ['18', '20', id], _custom_module_3_status: 'done' });
  await play(52, 521);
  expect((await rows('GC-M3V12', {})).ids).toEqual([18, 19, 20, Number(id)]);
  expect(await play(44, 442)).toHaveProperty('error');
  expect(JSON.parse((await play(58, 581)).moduleData.result).views).toHaveProperty('13');
});

test('a workflow makes documents and sends mails', async () => {
  expect(await play(47, 471)).toHaveProperty('styles', ['.t{color:#06796f}']);
  const signature = 'data:image/png;base64,AAAA';
  const { file } = await play(47, 471, { 47: { 471: { signature } } });
  const name = decodeURIComponent(new URL(file).pathname.split('/o/')[1]);
  expect(storage.get(name)?.content.toString()).toContain(`<img src="${signature}"`);
  await play(48, 482, { 48: { 482: { email: 'ann@example.com' } } });
  expect((await get('__mails')).body.at(-1)).toMatchObject({ to: 'ann@example.com' });
});

test('a translation is the text with the language before it', async () => {
  const text = { source: 'en', target: 'de', format: 'html' };
  const translations = [{ translatedText: '<p><b>[de] Soup</b></p>' }];
  const q = '<p><b>Soup</b></p>';
  expect((await post('api/v4/deepl/Translate', { ...text, q })).body).toEqual({ data: { translations } });
  const many = await post('api/HtmlGenerator/BulkTranslator', { ...text, q: JSON.stringify({ a: q }) });
  expect(many.body).toEqual({ result: { a: { data: { translations } } } });
});

test.each([
  ['data/2.5/weather?q=Zurich', { main: { temp: 21.4 } }],
  ['maps/api/geocode/json?latlng=1,2', { status: 'OK' }],
  ['customsearch/v1?q=soup', { items: [] }],
  ['youtube/v3/playlistItems?playlistId=x', { items: [{ id: 'x' }] }],
])('plays the outside service %s', async (path, reply) => {
  expect((await get(path)).body).toMatchObject(reply);
  expect((await post('geolocation/v1/geolocate?key=x')).body).toEqual({ location: { lat: 47.37, lng: 8.54 } });
});
