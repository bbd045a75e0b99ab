import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { visitApp } from './support/guest';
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
    await popup.getByText('Invalid login').waitFor();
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
  await page.reload(); // logs out and in again at once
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

test("a checked-in guest's next visit stands without a deferred script", async () => {
  const { page, element } = await visit(GUEST_LINK);
  await guestIsIn(page);
  const waits: string[] = [];
  page.on('console', (message) => message.text().includes('The page waits') && waits.push(message.text()));
  await page.route(/\/(client|deferred|sanitizer)\.js/, () => {});
  await page.goto(new URL('/', page.url()).href, { waitUntil: 'domcontentloaded' });
  await element('offers', 5).waitFor();
  expect([await whoIsIn(page), waits]).toEqual(['Ana Rossi', []]);
});

test.each([
  [GUEST_LINK, 'Ana Rossi'],
  ['/?darida=demo-station-token', 'Kitchen'],
])("a group keeps the link %s to one of its members, and polls that member's host", async (path, name) => {
  const { page } = await visit(path, 'oldtown');
  const poll = await page.waitForRequest(/Polling\/Poll/);
  expect([page.url(), poll.url()].map((address) => new URL(address).hostname)).toEqual([
    'oldtown.localhost',
    'demo.localhost',
  ]);
  await expect.poll(() => whoIsIn(page)).toBe(name);
});

test('a code switches the device to another app, and from one that is missing there is a way back', async () => {
  const { page, element } = await visit('/');
  await element('offers', 5).waitFor();
  await page.evaluate(() => qrCode(false, null, 'uqhof-eiqptg-06535725-nobody'));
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
