import { expect, test } from 'vitest';
import { startServers } from '../journeys/support/ask-servers';

const { ask, get, post, logIn, database, host, hostedPort } = await startServers();

test('the log masks secrets', async () => {
  await ask('DELETE', '__log');
  const headers = { 'x-kesto-token1': 'abc', 'x-kesto-ref': `http://${host}/?darida=abc`, 'x-qk-lang': 'en' };
  const rules = { p: { table: { no: '12' }, pay_card: { number: '4111 1111 1111 1111', cvc: '123' } }, in_out: 'out' };
  await post(
    'api/Order/Send?_=1',
    { pass: 'abc', ruleAuthObject: JSON.stringify(rules), note: 'card 4111111111111111' },
    headers,
  );
  const { body } = await get('__log');
  expect(body).toMatchObject([
    {
      host,
      method: 'POST',
      path: 'api/Order/Send',
      headers: { 'x-kesto-token1': '***', 'x-kesto-ref': `http://${host}/`, 'x-qk-lang': 'en' },
      fields: {
        pass: '***',
        note: 'card ***',
        ruleAuthObject: '{"p":{"table":{"no":"12"},"pay_card":"***"},"in_out":"out"}',
      },
    },
  ]);
});

test('requests fail, answer late or stay unanswered as ordered', async () => {
  const ping = () =>
    get('kesto-ping').then(
      ({ status, body }) => [status, body],
      () => 'closed',
    );
  const normal = [200, { result: true }];
  await post('__fault', { path: 'kesto-ping', times: 2, status: 503, body: { error: 'x' } });
  expect([await ping(), await ping(), await ping()]).toEqual([[503, { error: 'x' }], [503, { error: 'x' }], normal]);
  await post('__fault', { path: 'kesto', body: { await: true } });
  expect(await ping()).toEqual([200, { await: true }]);
  await post('__fault', { path: 'kesto', delay: 80 });
  const started = Date.now();
  expect(await ping()).toEqual(normal);
  expect(Date.now() - started).toBeGreaterThan(75);
  await post('__fault', { path: 'kesto', drop: 'before' });
  expect(await ping()).toBe('closed');
  await post('__fault', { down: true });
  expect([await ping(), (await get('__log')).status]).toEqual(['closed', 200]);
  await post('__fault', { down: false });
  expect(await ping()).toEqual(normal);
});

test('the hosted service can be down alone', async () => {
  const read = () =>
    fetch(`http://127.0.0.1:${hostedPort}/whitelabel.json`).then(
      ({ status }) => status,
      () => 'closed',
    );
  await post('__fault', { down: true, port: 8101 });
  expect([await read(), (await get('kesto-ping')).status]).toEqual(['closed', 200]);
  await post('__fault', { down: false, port: hostedPort });
  await post('__fault', { path: 'whitelabel', status: 500 });
  expect([await read(), await read()]).toEqual([500, 200]);
});

test('a repeated request whose answer was lost does nothing twice', async () => {
  const device = { 'x-kesto-bp': 'a-b-c' };
  const username = `temporaryuser.x@guests.example.com.vrelhaven.demo`;
  const create = (more = {}) => post('api/AppUser/CreateTemporaryUser', { username, pw: 'x', ...more }, device);
  await post('__fault', { path: 'api/AppUser', drop: 'after' });
  await expect(create()).rejects.toThrow();
  const { body } = await create({ retryAmount: 2 });
  expect((await create({ retryAmount: 1 })).body).toEqual(body);
  expect((await create()).body).not.toEqual(body);
});

test('a login that has ended saves nothing and hears no earlier answer; the next one of that device does', async () => {
  const [target, fields] = ['api/v4/Content/Set', { t: 'guest_visit', v: '[{"name":"Ann"}]', i: '' }];
  const save = async (login: object, more = {}) => {
    const { status, body } = await post(target, { ...fields, ...more }, { 'x-kesto-bp': 'a-b-c', ...login });
    return [status, body.id ?? body.error];
  };
  const bar = await logIn('bar');
  const first = await save(bar);
  await post('__expire', { username: 'bar' });
  const refused = [401, 'Please log in'];
  expect([first[0], await save(bar), await save(bar, { retryAmount: 0 })]).toEqual([200, refused, refused]);
  const workflow = 'api/v4/custom_modules/WorkflowGateway/Go';
  expect(await post(workflow, { workflowId: 42, flowId: 421 }, bar)).toMatchObject({ status: 401 });
  expect(await save(await logIn('bar'), { retryAmount: 0 })).toEqual(first);
  expect((await save({}))[0]).toBe(200);
});

test('a changed row reaches views, downloads and polls', async () => {
  const login = (await post('api/token/get', { darida: 'demo-station-token' })).body;
  const headers = { 'x-kesto-token1': login.Token1, 'x-kesto-token2': login.Token2 };
  const version = async () => (await post('api/Polling/Poll', { clientVersion: '7' }, headers)).body;
  const view = () => database.read('hotel_data/hkDemo01/public_views/31');
  const { ts } = view();
  await post('__content', { app: 'demo', table: 'articles', id: 501, values: { menu_price: '10.00' } });
  await post('__content', { app: 'demo', table: 'locales', id: 3501, values: { en: 'Soup' } });
  await post('__content', { app: 'demo', table: 'articles', id: 510, values: { menu_name: 3501, menu_price: '1.00' } });
  expect(view().ts).toBeGreaterThan(ts);
  expect(JSON.parse(view().ContentUploaderV2.a[501])).toMatchObject({ menu_price: '10.00', menu_name: 3501 });
  expect((await get('qkApi?R=getContent', headers)).body).toMatchObject({
    a: { 510: { id_menu: 510, article_name: 3501, disabled: 0 } },
    locales: { 3501: { en: 'Soup', de: 'Fischsuppe' } },
  });
  expect(await version()).toMatchObject({ status: 'changed', clientVersion: '10' });
  await post('__content', { app: 'demo' });
  expect(database.read(`hotel_sync/${host.replace('.', '_')}`)).toEqual({ content: { data: 11 } });
  await post('__expire', { username: 'kitchen' });
  expect((await version()).auth).toEqual(['connection failed']);
});

test('orders and their changes reach the customer and the stations', async () => {
  const mira = 'uMira7f3kQ2xLp9sVb4nT8w';
  const key = host.replace('.', '_');
  const tree = () => database.read(`user_data/orders/${mira}/apps/${key}/0/orders`);
  const order = (await post('__order', { customer: mira, offer: 5, articles: [503, 504] })).body;
  expect(order).toMatchObject({ id_order_group: 5004, order_number: 'A-1043' });
  expect(order.rows).toMatchObject([
    { id_order: 70041, save_menu_price: '17.90', order_readable_name: 'Harbour burger' },
    { id_order: 70042, save_menu_price: '19.00', USERNAME: 'Mira Keller', order_status: 'sent' },
  ]);
  const { changed } = tree();
  const { ts } = database.read(`station_sync/${key}/3`);
  await post('__status', { ids: [70011], status: 'finished' });
  expect(tree()).toMatchObject({ id_order_group: 5001, 5: { 5001: { 70011: { order_status: 'finished' } } } });
  expect(tree().changed).toBeGreaterThan(changed);
  expect(database.read(`station_sync/${key}/3`).ts).toBeGreaterThan(ts);
});

test.each([
  ['POST', 'api/AppUser/Update', 'data=%zz', 400],
  ['POST', 'api/__TOKENIZER__/AppUser/Get', 'uid[x]=1', 400],
  ['POST', 'api/AppUser/Update', `data${'[a]'.repeat(50_000)}=1`, 400],
  ['POST', 'api/unknown', 'x=1', 404],
  ['GET', 'app/%zz', '', 400],
  ['POST', '__set', '{"path":', 400],
  ['POST', '__set', '{"path":"a.b","value":1}', 400],
  ['POST', '__content', '{"app":"demo","table":"constructor","id":1}', 404],
  ['POST', '__order', '{"customer":"nobody","offer":5,"articles":[501]}', 404],
])('refuses %s %s %#', async (method, path, body, status) => {
  const answer = await ask(method, path, { 'content-type': 'application/x-www-form-urlencoded' }, body);
  expect(answer).toMatchObject({ status, body: { error: expect.any(String) } });
});

test('a reset brings the demo back', async () => {
  const stamp = () => database.read('hotel_data/hkDemo01/public_views/31/ts');
  const before = stamp();
  await post('__set', { path: 'hotel_data/hkDemo01/settings/force_reload', value: 2 });
  expect(database.read('hotel_data/hkDemo01/settings/force_reload')).toBe(2);
  await post('__reset');
  expect(database.read('hotel_data/hkDemo01/settings/force_reload')).toBe(1);
  expect(stamp()).not.toBe(before); // else browsers would go on with the menu that they have kept
  expect(
    (await post('__order', { customer: 'uMira7f3kQ2xLp9sVb4nT8w', offer: 5, articles: [501] })).body,
  ).toMatchObject({
    id_order_group: 5004,
    rows: [{ save_menu_price: '9.50' }],
  });
});
