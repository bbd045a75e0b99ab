import { expect, test } from 'vitest';
import { startServers } from '../journeys/support/ask-servers';

const { get, post, logIn, signIn, beGuest, database, host } = await startServers();

const KEY = host.replace('.', '_');
const MIRA = 'uMira7f3kQ2xLp9sVb4nT8w';
const TABLE = { p: { table: { no: '12' }, pay_on_site: true }, s: [0], in_out: 'out' };

/** Sends a basket as the client does. Each article may bring more than its id. */
function order(headers: Record<string, string>, articles: (number | object)[], more: Record<string, any> = {}) {
  const { rules = TABLE, offerId = 5, meta, ...fields } = more;
  const entries = articles.map((entry) => (typeof entry === 'number' ? { id_menu: String(entry) } : entry));
  const basket = JSON.stringify({ ...entries, meta });
  return post(
    'api/Order/Send',
    { articles: basket, offerId, ruleAuthObject: JSON.stringify(rules), ...fields },
    headers,
  );
}

test('an order goes to the station, and its news come back to the guest', async () => {
  const kitchen = await logIn('kitchen');
  const headers = { ...(await beGuest()), 'x-kesto-bp': 'a-b-c' };
  const uid = headers['x-qk-uid'];
  await post('api/AppUser/Update', { data: { displayName: 'Ann', country: 'CH' } }, headers);
  const stationTime = () => database.read(`station_sync/${KEY}/3`).ts;
  const tree = () => database.read(`temp_user_data/orders/${uid}/apps/${KEY}/0/orders`);

  const before = stationTime();
  const burger = { id_menu: '503', order_comment: 'no onions', order_ingredients: 'large', force_price: 0 };
  const { data } = (await order(headers, [501, burger], { meta: { tip: 2 } })).body;
  expect(data).toMatchObject({ id_order_group: 5004, pendingPayment: false });
  expect(data.id_orders).toMatchObject([
    { id_order: 70041, order_value: '501', save_menu_price: '9.50', order_number: 'A-1043', USERNAME: 'Ann' },
    { save_menu_price: '20.90', order_status: 'sent', COUNTRY: 'CH' },
  ]);
  expect(JSON.parse(data.id_orders[1].order_comment)).toEqual([['Ann', 'no onions', expect.any(Number), 1]]);
  expect(JSON.parse(data.id_orders[0].USER_INFO)).toMatchObject({
    fb_uid: uid,
    DEVICE_ORIGIN: 'a-b-c',
    RULEDATA: TABLE.p,
  });
  expect(stationTime()).toBeGreaterThan(before);

  const { changed } = tree();
  const list = async (fields = {}) => (await post('api/Station/Orders/Get', fields, kitchen)).body.result.orders;
  expect(await list()).toHaveProperty('70041.order_status', 'sent');
  await post('api/Station/Orders/Status/SetMultiple', { ids: [70041, 70042], newStatus: 'finished' }, kitchen);
  expect(tree().changed).toBeGreaterThan(changed);
  expect(tree()[5][5004][70041].order_status).toBe('finished');
  expect(await list()).not.toHaveProperty('70041');
  expect(await list({ finished: 1 })).toHaveProperty('70041');
  expect((await post('api/AppUser/Orders/Get', { cacheId: '' }, headers)).body.orders).toHaveLength(2);
  expect((await post('api/Order/FetchLast/Fetch', {}, headers)).body.success.id_order_group).toBe(5004);
});

test.each([
  ['[["Front desk","Paid in cash",1798474800,2]]', ['Paid in cash']],
  ['[["","hot",1,1],["","salty",2,1]]', ['hot', 'salty']],
  ['[["hot"]]', ['[["hot"]]']],
  ['[["",{"toString":0}]]', ['[["",{"toString":0}]]']],
])('the comment %s is the guest’s, whoever it names', async (order_comment, texts) => {
  const { data } = (await order(await signIn(MIRA), [{ id_menu: '501', order_comment }])).body;
  const comments = JSON.parse(data.id_orders[0].order_comment);
  expect(comments).toEqual(texts.map((text) => ['Mira Keller', text, expect.any(Number), 1]));
});

test('an order whose card pays nothing tells the staff of no payment', async () => {
  const { data } = (await order(await beGuest(), [501], { rules: { ...TABLE, p: { ...TABLE.p, pay_card: 0 } } })).body;
  expect(JSON.parse(data.id_orders[0].USER_INFO).RULEDATA).toEqual(TABLE.p);
});

test('staff read the name of a dish in the language that its owner writes', async () => {
  const values = { en: '', de: '', fr: 'Risotto au safran' };
  await post('__content', { app: 'demo', table: 'locales', id: 3504, values });
  const { data } = (await order(await beGuest(), [504])).body;
  expect(data.id_orders[0].order_readable_name).toBe('Risotto au safran');
});

test('an order with records in the place of texts arrives, and the sales can still be searched', async () => {
  const [guest, desk] = [await beGuest(), await logIn('desk')];
  const odd = { toString: 0 };
  await post('api/AppUser/Update', { data: JSON.stringify({ displayName: odd, email: odd, phoneNumber: odd }) }, guest);
  const rules = { ...TABLE, p: { ...TABLE.p, table: { no: odd }, contact: { name: odd } } };
  const { data } = (await order(guest, [501], { rules, meta: { tip: odd } })).body;
  const F = JSON.stringify({ search: data.id_orders[0].order_number });
  expect(Object.keys((await post('api/Data/RFT/Get', { A: 'sales', F }, desk)).body.sales[0])).toHaveLength(1);
});

test('the sales follow an order and its payment, and keep what staff have written', async () => {
  const [guest, desk] = [await beGuest(), await logIn('desk')];
  const rules = { ...TABLE, p: { table: { no: '5' }, pay_card: true } };
  const { data } = (await order(guest, [501, 503], { rules, meta: { tip: 2 } })).body;
  const { id_order_group: id, id_orders: rows } = data;
  const F = JSON.stringify({ filters: { id_order_group: id } });
  const page = async () => (await post('api/Data/RFT/Get', { A: 'sales', F }, desk)).body;
  const seen = async () => {
    const { sales, count } = await page();
    const { orders } = (await post('api/Station/Orders/Get', { sales_id: id }, desk)).body.result;
    const lines = Object.values<any>(sales[0]).map(({ status, paid, note }) => `${status} ${paid} ${note}`);
    const { order_payment_open, order_paid } = orders[rows[0].id_order];
    return [...lines, count.revenue, order_payment_open ? 'open' : order_paid];
  };
  expect(await seen()).toEqual(['new 0 Fish soup', 'new 0 Harbour burger', 'new 0 Tip', 29.4, 'open']);

  const setTo = (row: any, newStatus: string) =>
    post('api/Station/Orders/Status/SetMultiple', { ids: [row.id_order], newStatus }, desk);
  await setTo(rows[1], 'running');
  expect((await seen())[1]).toBe('running 0 Harbour burger');

  const [, burger] = Object.keys((await page()).sales[0]);
  await post('api/Content/Set', { t: 'sales', i: burger, v: '[{"note":"Sold out"}]' }, desk);
  await post('api/Order/OrderSuccessful', { id }, guest);
  await setTo(rows[1], 'deleted');
  await post('api/Station/OrderGroups/Status/Set', { id, status: 'finished', updateOrders: 1 }, desk);
  expect(await seen()).toEqual(['finished 1 Fish soup', 'storno 1 Sold out', 'finished 1 Tip', 11.5, 29.4]);
});

test('a guest who has paid the waiter is asked no more, until staff take that back, and never after a card payment', async () => {
  const [guest, desk] = [await beGuest(), await logIn('desk')];
  const rules = { ...TABLE, p: { table: { no: '5' }, pay_card: true } };
  const { id_order_group: id, id_orders: rows } = (await order(guest, [501, 502, 503], { rules })).body.data;
  const F = JSON.stringify({ filters: { id_order_group: id } });
  const [soup, salad] = Object.keys((await post('api/Data/RFT/Get', { A: 'sales', F }, desk)).body.sales[0]);
  const tick = (sale: string, paid: number) =>
    post('api/Content/Set', { t: 'sales', i: sale, v: JSON.stringify([{ paid }]) }, desk);
  const payment = async () => {
    const [{ order_payment_open, order_paid }] = (await post('api/AppUser/Orders/Get', {}, guest)).body.orders;
    return order_payment_open ? 'open' : order_paid;
  };
  await tick(soup, 1);
  await tick(salad, 1);
  expect(await payment()).toBe('open');
  const setBurger = (status: string) => post('__status', { ids: [rows[2].id_order], status });
  await setBurger('deleted');
  expect(await payment()).toBe(23.5);
  await setBurger('running');
  expect(await payment()).toBe('open');
  await setBurger('deleted');
  await tick(soup, 0);
  expect(await payment()).toBe('open');
  await post('api/Order/OrderSuccessful', { id }, guest);
  await tick(soup, 0);
  expect(await payment()).toBe(23.5);
});

test('articles that nobody can have are refused, and nothing is stored', async () => {
  const headers = await beGuest();
  const change = (id: number, values: object, table = 'articles') =>
    post('__content', { app: 'demo', table, id, values });
  await change(502, { deleted: 1 });
  await change(505, { disabled: 1 });
  await change(9, { disabled: 1 }, 'offers');
  const { data } = (await order(headers, [501, 502, 505, 599, 599, 901])).body;
  expect(data).toEqual({
    id_order_group: expect.any(Number),
    error: [{ 502: 'deleted' }, { 505: 'disabled' }, { 599: 'not_found' }, { 901: 'disabled' }],
  });
  expect((await order(headers, [])).body.data.error).toEqual([{ msg: 'Your basket is empty' }]);
  expect((await post('api/Order/FetchLast/Fetch', {}, headers)).body).toEqual({});
});

const out = (...names: string[]) => ({ p: Object.fromEntries(names.map((name) => [name, true])), in_out: 'out' });

test.each<[string, number, object, number]>([
  ['one alternative', 501, out('table', 'pay_card'), 200],
  ['half an alternative', 501, out('table'), 403],
  ['nothing', 501, {}, 403],
  ['rules for guests of the house', 501, { p: { room_bill: true }, in_out: 'in' }, 403],
  ['the rules of another offer', 601, out('table', 'pay_on_site'), 403],
  ['the rules of the offer', 601, out('contact'), 200],
  ['a slide without rules', 2101, out('contact'), 403],
])('a customer who has passed %s', async (_, article, rules, status) => {
  const headers = await beGuest();
  expect((await order(headers, [article], { rules, offerId: article === 2101 ? 21 : 5 })).status).toBe(status);
});

test('where the plug-in of tips is off, none is charged', async () => {
  const there = { ...(await beGuest()), host: host.replace('demo', 'bakery') };
  const { data } = (await order(there, [7101], { rules: out('contact'), offerId: 71, meta: { tip: 2 } })).body;
  expect(data.id_orders).toEqual([expect.not.objectContaining({ order_tip: 2 })]);
});

test('an article of a slide takes the rules of the main offer', async () => {
  const headers = await beGuest();
  const there = { ...headers, host: host.replace('demo', 'bakery') };
  expect((await order(there, [7201], { rules: out('contact'), offerId: 71 })).body.data.id_orders).toHaveLength(1);
  expect((await order(there, [7201], { rules: {}, offerId: 71 })).status).toBe(403);
});

test('who lives in the house orders on the room, staff also at a price of their own', async () => {
  const ana = await logIn('Ana', '12');
  const priced = { id_menu: '501', force_price: '3' };
  const rules = { p: { room_bill: true }, in_out: 'in' };
  const [row] = (await order(ana, [priced], { rules })).body.data.id_orders;
  expect(row).toMatchObject({ USERNAME: 'Ana Rossi', seat: '12', save_menu_price: '9.50' });
  const { orders } = (await post('api/AppUser/Orders/Get', {}, ana)).body;
  expect(orders.map(({ order_number }: any) => order_number)).toEqual(['A-1040', row.order_number]);
  expect((await order(ana, [501], { rules: {} })).status).toBe(403);
  expect((await order(ana, [801], { rules: {}, offerId: 8 })).status).toBe(200);
  const { data } = (await order(await logIn('kitchen'), [priced], { rules, firebaseUserId: MIRA })).body;
  expect(data.id_orders).toMatchObject([{ USERNAME: 'Mira Keller', seat: '', save_menu_price: '3.00' }]);
  expect((await order({}, [501])).status).toBe(401);
});

test.each([
  ['Keller, Tisch 12', 501, TABLE, () => signIn(MIRA)],
  ['Rossi, Zimmer 12', 501, { p: { room_bill: true }, in_out: 'in' }, () => logIn('Ana', '12')],
  ['Ann, Zimmer 9', 601, { p: { contact: { name: 'Ann', room_number: '9' } }, in_out: 'out' }, beGuest],
  ['Tisch 31', 501, { ...TABLE, p: { ...TABLE.p, table: { no: '31' } } }, beGuest],
])('staff find a bill by guest and place: %s', async (search, article, rules, be) => {
  const { data } = (await order(await be(), [article], { rules, offerId: article === 601 ? 6 : 5 })).body;
  const { sales } = (await post('api/Data/RFT/Get', { A: 'sales', F: JSON.stringify({ search }) }, await logIn('desk')))
    .body;
  expect(Object.values(sales[0]).map((sale: any) => sale.id_order_group)).toContain(data.id_order_group);
});

test('an order with a card waits for its payment, and nobody keeps the card', async () => {
  const mira = await signIn(MIRA);
  const rules = { p: { table: { no: '1' }, pay_card: { number: '4111 1111 1111 1111', cvc: '123' } }, in_out: 'out' };
  const mails = async () => (await get('__mails')).body.length;
  const before = await mails();
  const { data } = (await order(mira, [501, 503], { rules })).body;
  await post('__status', { ids: [data.id_orders[1].id_order], status: 'deleted' });
  expect(data.pendingPayment).toBe(true);
  expect(JSON.stringify(data)).not.toContain('4111');
  expect(await mails()).toBe(before);
  const paid = { id: data.id_order_group };
  expect((await post('api/Order/OrderSuccessful', paid, await beGuest())).status).toBe(403);
  for (let times = 0; times < 2; times++) await post('api/Order/OrderSuccessful', paid, mira);
  expect(await mails()).toBe(before + 1);
  const { text } = (await get('__mails')).body.at(-1);
  expect([text.includes('Fish soup'), text.includes('Harbour burger')]).toEqual([true, false]);
});

test('a customer sees credit and cards, and removes a card', async () => {
  const credit = async (headers: Record<string, string>) =>
    (await post('api/kestoin/payments/cloud/AppUser/Credit/Open/Get', {}, headers)).body.result;
  const mira = await signIn(MIRA);
  const headers = await beGuest();
  expect([await credit(mira), await credit(headers)]).toEqual(['5.00', '0']);
  await post('api/v4/payments/AppUser/RemoveCreditCard', { id: 41 }, mira);
  const cards = async (who: Record<string, string>) =>
    (await post('api/v4/payments/AppUser/Get', { type: '' }, who)).body;
  expect(await cards(mira)).toEqual({ result: [{ ID: 42, pmethod_brand: 'Mastercard' }] });
  expect(await cards(headers)).toEqual({ result: [] });
});

test('an order costs what the sum of its exact prices reads, and uses up the credit that goes towards it', async () => {
  await post('__content', { app: 'demo', table: 'articles', id: 506, values: { menu_price: '1.333' } });
  const mira = await signIn(MIRA);
  const credit = async () => (await post('api/kestoin/payments/cloud/AppUser/Credit/Open/Get', {}, mira)).body.result;
  const rules = { p: { table: { no: '1' }, pay_card: { credit: '5.00' } }, in_out: 'out' };
  const { id_orders: rows, id_order_group: id } = (await order(mira, [506, 506, 506], { rules })).body.data;
  expect([rows.map((row: any) => row.save_menu_price), await credit()]).toEqual([['1.33', '1.34', '1.33'], '5.00']);
  await post('api/Order/OrderSuccessful', { id }, mira);
  expect(await credit()).toBe('1.00');
});

test('a station works on orders', async () => {
  const kitchen = await logIn('kitchen');
  const station = (target: string, fields: object) => post(`api/Station/${target}`, fields, kitchen);
  const rows = async (fields = {}) =>
    Object.values<any>((await station('Orders/Get', { sales_id: 5001, ...fields })).body.result.orders);
  expect([(await rows()).length, (await rows({ stornos: 1 })).length]).toEqual([5, 6]);

  const notices = async () => (await get('__notices')).body.map(({ status, text }: any) => [status, text]);
  const informed = { id: 5001, informText: 'Enjoy', informType: 'finished', informIfAllFinished: 1 };
  await station('Orders/Status/Inform', informed);
  expect(await notices()).toEqual([]);
  await station('Orders/Comment/Set', { id: 70011, comment: JSON.stringify([['kitchen', 'soon', 1, 2]]) });
  await station('Orders/Status/Extensions/Set', { id: 70011, name: 'ingredients', status: 'running', oldStatus: '' });
  await station('OrderGroups/Status/Set', { id: 5001, status: 'finished', updateOrders: 1, force: '' });
  // Two stations have finished it at the same moment.
  for (const _ of [1, 2]) await station('Orders/Status/Inform', informed);
  expect(await notices()).toEqual([['finished', 'Order A-1041: finished\nEnjoy']]);
  const [first] = await rows({ stornos: 1 });
  expect(first).toMatchObject({
    order_status: 'finished',
    order_comment: '[["kitchen","soon",1,2]]',
    extensions: '{"ingredients":"running"}',
    id_station: 3,
  });
  expect((await rows({ stornos: 1 })).map((row) => row.order_status)).toContain('deleted');
  for (const newStatus of ['sent', 'finished']) await station('Orders/Status/SetMultiple', { ids: [70011], newStatus });
  await station('Orders/Status/Inform', informed);
  expect(await notices()).toHaveLength(2);
  await station('Orders/Status/Inform', { id: 5001, informText: 'In 20 minutes', informType: 'running' });
  expect((await rows())[0].order_told).toEqual(['In 20 minutes']);

  await station('Options/Set', { key: 'sounds', val: { order: 'bell' } });
  expect((await get('qkApi?R=getContent', kitchen)).body.station_opts).toMatchObject({ sounds: { order: 'bell' } });
  const access = await post('api/kestoin/station/cloud/Access/Get', {}, kitchen);
  expect(access.body).toEqual({ token: `http://${host}/?darida=demo-station-token` });
  expect((await station('Orders/Comment/Set', { id: 1, comment: '[]' })).status).toBe(404);
  expect((await post('api/Station/Orders/Get', {}, await beGuest())).status).toBe(401);
});

test('a station that names its last answer gets only the orders that have changed', async () => {
  const kitchen = await logIn('kitchen');
  const list = async (since: number) => (await post('api/Station/Orders/Get', { since }, kitchen)).body.result;
  const { version, groups, orders } = await list(0);
  expect([groups.includes(5002), 70021 in orders]).toEqual([true, true]);
  await post('__status', { ids: [69981], status: 'sent' });
  await post('__status', { ids: [70021], status: 'finished' });
  const next = await list(version);
  expect([Object.keys(next.orders), next.groups]).toEqual([['69981'], groups.filter((id: number) => id !== 5002)]);
});

test('a station keeps somebody from ordering', async () => {
  const first = { ...(await beGuest()), 'x-kesto-bp': 'one' };
  const { data } = (await order(first, [501])).body;
  const [{ USER_INFO: info, id_order_group: orderGroupId }] = data.id_orders;
  const block = async (type: string, who: string) =>
    (await post('api/AppUser/Station/Block', { info, orderGroupId, type }, await logIn(who))).status;
  expect(await block('email', 'bar')).toBe(403);
  expect(await block('phoneNumber', 'kitchen')).toBe(400);
  expect(await block('DEVICE_ORIGIN', 'kitchen')).toBe(200);
  const refusal = async (headers: Record<string, string>) => (await order(headers, [501])).body.data.error;
  expect(await refusal(first)).toEqual([{ msg: 'Ordering is not possible' }]);
  expect(await refusal({ ...first, 'x-kesto-bp': 'new' })).toBeUndefined();
  expect(await block('email', 'kitchen')).toBe(200);
  expect(await refusal({ ...first, 'x-kesto-bp': 'new' })).toBeDefined();
  expect(await refusal(await beGuest())).toBeUndefined();
});

test.each([
  ['nav=statistics-app-clicks', 'Statistik'],
  ['nav=rota&week=3', 'nav=rota&amp;week=3'],
])('the administration names the place that was asked for, not the tokens: %s', async (link, title) => {
  const address = `login/de-ch/?u=secret1&u2=secret2&${link}`;
  const { body, headers } = await get(address, { host: 'station.localhost' });
  expect(headers['referrer-policy']).toBe('no-referrer');
  expect(body).toContain(`<h1>${title}</h1>`);
  expect(body).not.toContain('secret');
});
