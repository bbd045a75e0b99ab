import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { visitApp } from './support/guest';
import { startJourney } from './support/open-app';
import { openStation, stationRuns } from './support/station';

const GUEST_LINK = '/?lac&h=demo&r=12&n=Ana&p=room12-demo';

const visit = (path: string, app = 'demo') => visitApp({ app, path, screen: 'desktop' });
/** Nobody while the page is between two addresses. */
const whoIsIn = (page: Page) => page.evaluate(() => (login.isLoggedIn() ? username : 'nobody')).catch(() => undefined);
const guestIsIn = (page: Page) =>
  page.waitForFunction(() => globalThis.login?.isLoggedIn() && app.customer_enabled && app.init.finished);
/** A poll that is out already doesn't count, so it asks until the page has followed. */
const pollAndRead = <Value>(page: Page, read: () => Promise<Value>) =>
  expect.poll(() => page.evaluate(() => login.isLoggedIn() && vrel.app.polling.poll()).then(read, read));

async function type(page: Page, name: string, password: string): Promise<void> {
  await page.getByPlaceholder('Name').fill(name);
  await page.getByPlaceholder('Password').fill(password);
  await page.keyboard.press('Enter');
}

test('a refused link and a wrong password say so, and the right one opens the station', async () => {
  const { page, popup, failures } = await visit('/?darida=withdrawn&station');
  for (const password of ['wrong', 'kitchen-demo']) {
    await popup.getByText('This login is not valid').waitFor();
    await popup.getByText('Cancel').click();
    await type(page, 'kitchen', password);
  }
  await stationRuns(page);
  expect([await whoIsIn(page), await page.locator('.vrelModal').count(), failures]).toEqual(['Kitchen', 0, []]);
});

test.each([
  ['demo', '/?darida=demo-station-token', 'Kitchen', 'demo'],
  ['demo', '/?las=demo-mail-code&s=front%20desk', 'Front desk', 'demo'],
  ['nobody', '/?darida=demo-station-token', 'Kitchen', 'nobody'],
  ['bakery', '/?darida=demo-station-token', 'Kitchen', 'demo'],
  ['bakery', '/?config=com.vrelhaven.preview&darida=demo-station-token', 'Kitchen', 'demo'],
])('at %s the link %s opens the station "%s" on the host %s, once', async (app, path, station, host) => {
  const { page, failures } = await visit(path, app);
  await stationRuns(page);
  const token = () => page.evaluate(() => vrel.storage.get('x-kesto-token1'));
  const first = await token();
  await page.reload();
  await stationRuns(page);
  expect([await whoIsIn(page), await token(), failures]).toEqual([station, first, []]);
  expect(new URL(page.url()).hostname).toBe(`${host}.localhost`);
});

test('staff log in with a scanned code', async () => {
  const { page, failures } = await visit('/?station');
  await page.getByText('Sign In').waitFor();
  await page.evaluate(() => {
    const text = 'https://demo.example/?lac&h=demo&r=station&n=bar&p=bar-demo';
    Object.assign(window, { cordova: { plugins: { barcodeScanner: { scan: (read: any) => read({ text }) } } } });
    vrel.app.modals.login('scan');
  });
  await page.getByText('Scan QR Code').click();
  await stationRuns(page);
  expect([await whoIsIn(page), await page.locator('.vrelModal').count(), failures]).toEqual(['Bar', 0, []]);
});

test('a guest checks in by link, follows the content, and is out when the stay is over', async () => {
  const { page, servers, names, failures } = await visit(GUEST_LINK);
  await guestIsIn(page);
  expect(new URL(page.url()).search).toBe('');
  await page.reload();
  await guestIsIn(page);
  expect([await whoIsIn(page), await names()]).toEqual(['Ana Rossi', expect.arrayContaining(['Restaurant'])]);

  const id = await page.evaluate(() => localCache.offers?.[5].cart_name);
  await servers.post('__content', { app: 'demo', table: 'locales', id, values: { en: 'Terrace' } });
  await page.getByText('Terrace').waitFor();

  await servers.post('__expire', { username: 'Ana' });
  await pollAndRead(page, () => whoIsIn(page)).toBe('nobody');
  await page.waitForURL((address) => !address.search);
  await page.getByText('Terrace').waitFor();
  expect(failures).toEqual([]);
});

test("a checked-in guest's next visit stands without a deferred script, and with the newest settings", async () => {
  const { page, platform, servers, element } = await visit(GUEST_LINK);
  await guestIsIn(page);
  await page.waitForFunction(() => vrel.forage.exists('whitelabel'));
  platform.database.write('hotel_data/hkDemo01/settings/global_settings/mobile_color', '#660000');
  await servers.post('__content', { app: 'demo' });
  const colour = () => page.evaluate(() => global_settings.mobile_color);
  await pollAndRead(page, colour).toBe('#660000');

  const waits: string[] = [];
  page.on('console', (message) => message.text().includes('The page waits') && waits.push(message.text()));
  await page.route(/\/(client|deferred|sanitizer)\.js/, () => {});
  await page.goto(new URL('/', page.url()).href, { waitUntil: 'domcontentloaded' });
  await element('offers', 5).waitFor();
  await page.waitForFunction(() => vrel.whitelabel.initiated);
  expect([await whoIsIn(page), await colour(), waits]).toEqual(['Ana Rossi', '#660000', []]);
});

test.each([
  [GUEST_LINK, 'Ana Rossi'],
  ['/?darida=demo-station-token', 'Kitchen'],
])("a group keeps the link %s to a member, polls that member's host and leads to its orders", async (path, name) => {
  const { page } = await visit(path, 'oldtown');
  const poll = await page.waitForRequest(/Polling\/Poll/);
  expect([page.url(), poll.url()].map((address) => new URL(address).hostname)).toEqual([
    'oldtown.localhost',
    'demo.localhost',
  ]);
  await expect.poll(() => whoIsIn(page)).toBe(name);
  await page.getByRole('button', { name: 'Orders' }).waitFor();
});

test('a group that keeps its switches in force leaves checked-in guests the colours of their hotel', async () => {
  const { page, origin, platform } = await startJourney({ app: 'oldtown' });
  for (const [name, value] of Object.entries({ qk_hotelgroup_checkedInCD: 1, 'social-head': '#550000' }))
    platform.database.write(`hotel_data/otDemo03/settings/global_settings/${name}`, value);
  await page.goto(origin + GUEST_LINK);
  await guestIsIn(page);
  const next = await page.context().newPage();
  await next.goto(origin);
  await next.waitForFunction(() => globalThis.global_settings?.['social-head'] === '#550000');
  expect(await next.evaluate(() => global_settings.mobile_color)).toBe('#0f3d4c');
});

test('a code switches the device only to an app that is there, and from one that has gone since there is a way back', async () => {
  const { page, element } = await visit('/');
  const scan = (code: string) => page.evaluate((text) => qrCode(false, null, `uqhof-eiqptg-06535725-${text}`), code);
  await element('offers', 5).waitFor();
  await scan('nobody');
  await page.getByRole('button', { name: 'Cancel' }).click();
  await element('offers', 5).waitFor();

  await scan('bakery');
  await page.getByText('Croissant').first().waitFor();
  await page.evaluate(() => vrel.cookie.set('localUser.bundle', 'nobody'));
  await page.reload();
  await page.getByText('Back to Kestova').click();
  await element('offers', 5).waitFor();
});

test("a link that orders a switch leads to the other app's own host", async () => {
  const { page } = await visit('/?las=uqhof-eiqptg-06535725-bakery&s=x');
  await page.waitForURL(/bakery\.localhost/);
});

test('a reload that the servers ask for waits until staff have closed their dialog', async () => {
  const { page, servers } = await openStation();
  await page.evaluate(() => void vrel.modal.new('Comment', '<textarea>No onions</textarea>', true));
  await page.clock.install();
  await servers.post('__fault', { path: 'api/Polling/Poll', body: { auth: ['ok'], status: 'reload' } });
  let isTold = false;
  page.on('response', async (response) => {
    if (response.url().includes('Poll') && (await response.text().catch(() => '')).includes('reload')) isTold = true;
  });
  await pollAndRead(page, async () => isTold).toBe(true);
  await page.clock.runFor(5000);
  expect(await page.locator('textarea').inputValue()).toBe('No onions');
  await Promise.all([page.waitForEvent('load'), page.getByText('Cancel').click()]);
});

const card = (page: Page, number: string) => page.locator('.station-card', { hasText: number });
const soup = (page: Page) => page.locator('.kesto-station-order-row[data-amount]', { hasText: 'Fish soup' });
const SOUP = { customer: 'uMira7f3kQ2xLp9sVb4nT8w', offer: 5, articles: [501] };

async function beginAnswer(page: Page, number: string): Promise<void> {
  await card(page, number).click();
  await soup(page).getByRole('button').click();
  await page.locator('.workflow-action', { hasText: 'Running' }).click();
}

async function answer(page: Page, comment: string): Promise<void> {
  await beginAnswer(page, 'A-1043');
  await page.getByPlaceholder('Comment').fill(comment);
  await page.locator('.vrelModal').getByRole('button', { name: 'Running' }).click();
  await soup(page).getByText(comment).waitFor();
}

test('a session expires in the middle of the work; after the new login orders, settings and quick picks are there', async () => {
  const { page, origin, servers, failures } = await openStation({ query: '&no-banner=1' });
  await page.getByRole('button', { name: 'Settings' }).last().click();
  await page.getByText('Modify settings').click();
  await page.getByRole('switch', { name: 'Popup' }).click();
  await page.getByRole('button', { name: 'Save' }).click();
  await servers.post('__order', SOUP);
  await pollAndRead(page, () => card(page, 'A-1043').count()).toBe(1);
  await answer(page, 'Five minutes');

  await servers.post('__expire', { username: 'kitchen' });
  await servers.post('__order', SOUP);
  await pollAndRead(page, () => whoIsIn(page)).toBe('nobody');
  await page.locator('.popup-classic', { hasText: 'no longer receives orders' }).getByText('Sign In').click();
  await page.waitForURL(`${origin}/?station`);
  await page.evaluate(() => history.replaceState(history.state, '', '/?station&no-banner=1'));
  await type(page, 'kitchen', 'kitchen-demo');
  await card(page, 'A-1043').getByText('Running').first().waitFor();
  await beginAnswer(page, 'A-1044');
  await page.locator('.kesto-station-quick-picks').getByText('Five minutes').waitFor();
  expect([await page.evaluate(() => app.station_alert), failures]).toEqual([false, []]);
});

test('without the realtime service a resumed station finds a new order by itself, and answers it', async () => {
  const { page, servers, failures } = await openStation({ query: '&no-banner=1' });
  await servers.post('__fault', { down: true, port: 8101 });
  await page.clock.install();
  await page.reload();
  await card(page, 'A-1041').waitFor();
  await stationRuns(page);
  await servers.post('__order', SOUP);
  await page.clock.fastForward(61_000);
  await answer(page, 'Five minutes');
  expect(failures).toEqual([]);
});
