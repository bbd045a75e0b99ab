import { expect, test } from 'vitest';
import { startServers } from '../journeys/support/ask-servers';
import { isLine } from '../src/pure/rows/order';
import { openApps } from './business/apps';
import { missingIds, sharedIds } from './demo/missing-ids';
import { demoRecords } from './demo/records';

const { ask, get, post, database, host, hostedPort } = await startServers();

test('the first request of a start tells version, plug-ins and addresses of an app', async () => {
  const { body } = await get('api/whitelabel/get/demo');
  expect(body).toMatchObject({
    app_version: expect.stringMatching(/^\d+\.\d+\.\d+$/),
    plugins: {
      js: expect.arrayContaining(['plugins/crm/crm.js']),
      installed: expect.arrayContaining(['crm', 'imgZoom']),
    },
    data: { qk_register_domain: host, $links: { station: `http://${host.replace('demo', 'station')}` } },
  });
  for (const path of [...body.plugins.js, ...body.plugins.css]) {
    expect(body.plugins.integrity[path]).toMatch(/^sha256-/);
    expect((await get(`${path}?v-app8.1.413`)).status).toBe(200);
  }
  expect((await get('api/whitelabel/get/nobody')).body).toEqual({});
  expect((await get('api/whitelabel/get/')).body).toEqual({});
});

test('every host below localhost has a page', async () => {
  const { body, headers } = await get('any/path?goto=x');
  expect(headers['content-type']).toContain('text/html');
  expect(body).toContain('<title>Harbour Kitchen</title>');
  expect(body).toContain(`"local":{"host":"localhost","port":${hostedPort}}`);
  expect(body).toContain(`{"fqdn":"${host}","qk_website_title":"Harbour Kitchen"`);
  expect((await get('', { host: 'nobody.localhost' })).body).toContain('{"fqdn":"nobody.localhost"');
});

test('nothing of a business stands in a comment of the page, which its words could end', async () => {
  const comments: string[] = (await get('')).body.match(/<!--.*?-->/gs) ?? [];
  expect(comments.join()).not.toContain('Harbour Kitchen');
});

test.each([
  ['app/style/custom2/custom.min.css', 200, 'text/css'],
  ['app/media/icon/add-2.svg', 200, 'image/svg+xml'],
  ['app/media/sound/13.wav', 200, 'audio/wav'],
  ['media/image/noprofile3.png', 200, 'image/png'],
  ['media/demo/soup.svg', 200, 'image/svg+xml'],
  ['media/demo/weinkarte.pdf', 200, 'application/pdf'],
  ['images/customer_mobile.png?8.1.413', 200, 'image/png'],
  ['platform/images/custom/customize/flags/ch.png', 200, 'image/png'],
  ['media/demo/unknown.svg', 404, 'application/json'],
  ['app/%2e%2e%2fserver.html', 404, 'application/json'],
  ['api/unknown', 404, 'application/json'],
  ['kesto-ping', 200, 'application/json'],
  ['?discount=50%&%zz[=%ff', 200, 'text/html'],
])('answers %s with %i', async (path, status, type) => {
  const { headers, ...answer } = await get(path);
  expect([answer.status, headers['content-type']?.split(';')[0]]).toEqual([status, type]);
  if (status === 404 && path.startsWith('media')) expect(headers['cache-control']).toBe('no-store');
});

test('a document of the menu may lie in the file storage', async () => {
  const { files } = database.read('hotel_data/hkDemo01/public_views/31/ContentUploaderV2/docs/903');
  const response = await fetch(files.en.replace('localhost', '127.0.0.1'));
  expect([response.status, response.headers.get('content-type')]).toEqual([200, 'application/pdf']);
});

test('a view holds the same rows in its older and in its newer form', () => {
  const view = (id: number) => database.read(`hotel_data/hkDemo01/public_views/${id}`);
  const older = JSON.parse(view(32).data);
  const newer = view(31).ContentUploaderV2;
  expect(JSON.parse(newer.a[501])).toEqual(older.a[501]);
  expect(older.a[501]).toMatchObject({ id_menu: 501, menu_price: '9.50', disabled: 0, article_name: 3501 });
  expect([newer.a.ContentUploaderV2, newer.pics[61], newer.others.qk_currency]).toEqual([
    true,
    '/media/demo/soup.svg',
    'CHF',
  ]);
  expect(JSON.parse(newer.l[31]).id_menu_carts).toBe('21,22,5,6,7,8,9');
});

test('the demo records hold all that they name', () => {
  const [kitchen, ...others] = openApps(demoRecords({ app: 1, hosted: 2 }));
  expect([...sharedIds([kitchen, ...others]), ...[kitchen, ...others].flatMap(missingIds)]).toEqual([]);
  expect(sharedIds([...others, { ...kitchen, uid: others[0].uid }])).toEqual([
    'demo: another business has the uid mbDemo02',
  ]);
  delete kitchen.content.pics[61];
  delete kitchen.content.cats[531];
  kitchen.plugins.push('bookings');
  kitchen.activeView = 99;
  expect(missingIds(kitchen)).toEqual([
    'demo: no plug-in is called bookings',
    'demo: activeView names view 99',
    'demo: cats 55 names cats 531',
    'demo: articles 501 names pics 61',
    'demo: articles 506 names cats 531',
  ]);
});

test('each dish that the demo has on order is a sale of its own', () => {
  const { apps, orders } = demoRecords({ app: 1, hosted: 2 });
  const rows = orders.groups.flatMap(({ rows }: any) => rows);
  const dishes = rows.filter((row: any) => isLine(row) && row.save_menu_price);
  const sales = Object.values<any>(apps[0].tables.sales[0]).filter(({ id_order }) => id_order);
  expect(sales.map(({ id_order, amount }) => [id_order, amount.toFixed(2)]).sort()).toEqual(
    dishes.map(({ id_order, save_menu_price }: any) => [id_order, save_menu_price]).sort(),
  );
});

test.each(['2026-12-29T06:47:00Z', '2027-07-14T23:10:00Z'])('who starts the demo at %s finds the house open', (at) => {
  const { apps, orders } = demoRecords({ app: 1, hosted: 2 }, at);
  const minutesAgo = (time: number) => (Date.parse(at) / 1000 - time) / 60;
  const sold = Object.values<any>(apps[0].tables.sales[0]).map(({ created_date }) => created_date);
  const wished = orders.groups.flatMap(({ rows }: any) => rows).find(({ order_value2 }: any) => order_value2);
  expect(minutesAgo(sold[0])).toBeGreaterThan(0);
  expect(minutesAgo(sold[0])).toBeLessThan(20);
  expect(minutesAgo(wished.order_value2)).toBeLessThan(0);
  const hourOf = (time: number) => new Date(time * 1000).toLocaleTimeString('de-CH', { timeZone: 'Europe/Zurich' });
  const isNight = (hour: string) => hour < '11:30' || hour > '22:00';
  const earlier = sold.filter((time) => minutesAgo(time) > 600);
  expect(earlier.map(hourOf).filter(isNight)).toEqual([]);
});

test('pages of the local apps may ask each other’s hosts', async () => {
  const origin = 'http://oldtown.localhost:8100';
  const asked = { 'access-control-request-headers': 'authorization,x-qk-uid,x-other' };
  const { status, headers } = await post('api/x', {}, { origin });
  expect([status, headers['access-control-allow-origin']]).toEqual([404, origin]);
  const preflight = await ask('OPTIONS', 'api/x', { origin, ...asked });
  expect(preflight).toMatchObject({
    status: 204,
    headers: { 'access-control-allow-headers': 'authorization, x-qk-uid' },
  });
  expect((await get('', { origin: 'http://evil.example' })).headers).not.toHaveProperty('access-control-allow-origin');
});

test('a file is kept for ever only under an address with its digest, and texts travel compressed', async () => {
  const [, path, mark] = /"\/(app\/[\w/]+relhaven\.js\?[\d.]+)&amp;(\w+)"/.exec((await get('')).body) ?? [];
  const kept = await get(`${path}&${mark}`, { 'accept-encoding': 'gzip, br' });
  expect(kept.headers).toMatchObject({
    'cache-control': 'public, max-age=31536000, immutable',
    'content-encoding': 'br',
  });
  for (const other of [path, `${path}&0ldD1gst`]) {
    const { headers } = await get(other);
    expect([headers['cache-control'], headers['content-encoding']]).toEqual(['no-cache', undefined]);
  }
  expect((await get(path, { 'if-none-match': kept.headers.etag })).status).toBe(304);
});
