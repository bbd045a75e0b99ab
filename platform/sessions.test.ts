import { expect, test } from 'vitest';
import { startServers } from '../journeys/support/ask-servers';
import { ordersOfRoom } from './business/orders';

const { get, post, database, host } = await startServers();

const login = (fields: object) => post('api/token/get', { app_id: 'demo', qrcode: '', darida: '', ...fields });
const kitchen = { username: 'kitchen', password: 'kitchen-demo', type: 'station' };
const ana = { username: 'Ana', password: 'room12-demo', type: '12' };

async function loggedIn(fields: object) {
  const { body } = await login(fields);
  return { 'x-kesto-token1': body.Token1, 'x-kesto-token2': body.Token2 };
}

test.each([
  [kitchen, { qk_app_type: 0, fqdn: host }],
  [ana, { displayName: 'Ana Rossi' }],
  [{ darida: 'demo-station-token' }, { fqdn: host }],
  [{ qrcode: 'demo-mail-code' }, { fqdn: host }],
])('lets in %o', async (fields, reply) => {
  const { status, body } = await login(fields);
  expect([status, body]).toEqual([200, expect.objectContaining({ ...reply, Token1: expect.any(String) })]);
});

test.each([
  {},
  { ...kitchen, password: 'x' },
  { ...kitchen, app_id: 'bakery' },
  { ...ana, type: '13' },
  { darida: 'x' },
])('refuses %o', async (fields) => {
  expect(await login(fields)).toMatchObject({ status: 401, body: { error: 'Invalid login' } });
});

test('a code of another app switches to it', async () => {
  expect((await login({ qrcode: 'uqhof-eiqptg-06535725-bakery' })).body).toEqual({ app_switcher: 'bakery' });
});

test('a session is verified until its logout', async () => {
  const headers = await loggedIn(kitchen);
  const verify = async () => (await post('api/__TOKENIZER__/VerifyToken', {}, headers)).body;
  expect(await verify()).toMatchObject({
    appData: { qk_currency: 'CHF', timezone: 'Europe/Zurich' },
    auth: [{ id: 3, station_type: 'station', station_name: 'Kitchen', t: '' }, true],
    room: 'station',
    name: 'kitchen',
    hotel: 'demo',
    building: '1',
    color: '#0f3d4c',
  });
  await post('api/__TOKENIZER__/Logout', {}, headers);
  expect((await verify()).auth[1]).toBe(false);
  expect((await post('api/Polling/Poll', {}, headers)).body.auth).toEqual(['connection failed']);
  expect((await get('qkApi?R=getContent', headers)).status).toBe(401);
});

test('a guest gets the content of the room’s view, staff that of their station', async () => {
  const guest = (await get('qkApi?R=getContent&S=false&polled=false', await loggedIn(ana))).body;
  expect(guest).toMatchObject({
    colors: { mobile_color: '#0f3d4c' },
    a: { 501: { menu_price: '9.50' } },
    location: { id_location: 31 },
    orders: { 5: { 5003: { 70031: { seat: '12', USERNAME: 'Ana Rossi', order_status: 'finished' } } } },
  });
  expect(JSON.parse(guest.design[1].design_value[31])).toHaveProperty('default.501');
  const staff = (await get('qkApi?R=getContent&S=true&polled=false', await loggedIn(kitchen))).body;
  const isListed = (id: number) => id in staff.orders;
  expect([70011, 70031].map(isListed)).toEqual([true, false]); // the other one is finished
  expect(JSON.parse(staff.orders[70011].USER_INFO)).toMatchObject({
    fb_uid: 'uMira7f3kQ2xLp9sVb4nT8w',
    displayName: 'Mira Keller',
    COUNTRY: 'CH',
    allergies: 'Nuts',
    DEVICE_ORIGIN: 'BROW-3f9ac07d51be28e4',
    RULEDATA: { table: { no: '12' } },
  });
  expect(staff.perm).toEqual({ perms: '{"perm_allowBlock":1}', buildings: '1' });
  expect(Object.keys(staff.locs)).toEqual(['31', '32']);
});

test('a guest finds only their own orders in the room', () => {
  const app = {};
  const orders = ['Ana Rossi', 'Ben'].map((USERNAME) => ({ app, rows: [{ seat: '12', USERNAME }] }));
  const person = { type: '12', username: 'Ana', displayName: 'Ana Rossi' };
  expect(ordersOfRoom({ orders } as any, { app, person } as any)).toEqual([orders[0]]);
});

test('a poll says whether the content is the newest', async () => {
  const headers = await loggedIn(kitchen);
  const poll = async (clientVersion: string) => (await post('api/Polling/Poll', { clientVersion }, headers)).body;
  expect(await poll('')).toEqual({ auth: ['ok'], user_specific: false, status: 'changed', clientVersion: '7' });
  expect(await poll('7')).toMatchObject({ status: '' });
  expect(database.read(`hotel_sync/${host.replace('.', '_')}`)).toEqual({ content: { data: 7 } });
});
