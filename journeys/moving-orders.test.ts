import { expect, test } from 'vitest';
import { accountOn, becomeGuest, TOM } from './support/customers';
import { skipSlides, visitApp } from './support/guest';

const MIGRATE = '**/AppUser/Migrate';
/** A cut line is waited for ten seconds. */
const TIME = 60_000;

/** A temporary user who has ordered a burger. */
async function guestWithOrder(screen: 'phone' | 'desktop') {
  const visit = await visitApp({ screen, before: skipSlides });
  const { page, servers } = visit;
  await page.locator('.kesto-element-bars').waitFor();
  await becomeGuest(page);
  const customer = await page.evaluate(() => vrel.firebase.auth.user?.uid);
  const { body } = await servers.post('__order', { customer, offer: 5, articles: [503] });
  const [row] = body.rows;
  /** As the app holds it for whoever is there now. */
  const status = () => page.evaluate((o) => orders[5]?.[o.id_order_group]?.[o.id_order]?.order_status, row);
  await expect.poll(status).toBe('sent');
  const tasks = () => page.evaluate(() => Object.keys(localStorage).filter((key) => key.startsWith('migrationTask')));
  const dismiss = () => visit.popup.filter({ hasText: 'connection' }).getByRole('button').click();
  return { ...visit, account: accountOn(page), customer, row, status, tasks, dismiss };
}

test.each(['phone', 'desktop'] as const)('on a %s the orders of a guest follow into the account', async (screen) => {
  const { page, servers, account, row, status, tasks, failures } = await guestWithOrder(screen);
  await account.signIn(TOM);
  await servers.post('__status', { ids: [row.id_order], status: 'running' });
  await expect.poll(status).toBe('running');
  expect(await tasks()).toEqual([]);
  expect(await page.evaluate(() => vrel.firebase.auth.secrets.get('localUser.fb_temp'))).toBe('');
  expect(failures).toEqual([]);
});

test('a line that is cut before the move keeps the guest out, with the orders', { timeout: TIME }, async () => {
  const { page, servers, platform, account, status, dismiss } = await guestWithOrder('phone');
  const cut = (down: boolean) => servers.post('__fault', { down, port: platform.hostedPort });
  await cut(true);
  await account.open();
  await account.submit(TOM);
  await dismiss();
  expect([await page.evaluate(() => vrel.firebase.auth.isRealUser()), await status()]).toEqual([false, 'sent']);

  await cut(false);
  await page.reload();
  await account.signIn(TOM);
  await expect.poll(status).toBe('sent');
});

test('a move that is cut off waits for its account, whoever comes between', { timeout: TIME }, async () => {
  const { page, account, status, tasks, dismiss } = await guestWithOrder('desktop');
  await page.route(MIGRATE, (route) => route.abort());
  await account.open();
  await account.submit(TOM);
  await dismiss();
  await expect.poll(account.title).toBe('Tom Baker');
  await page.unroute(MIGRATE);

  await account.logOut();
  await becomeGuest(page);
  await account.submit();
  await expect.poll(account.title).toBe('Mira Keller');
  await expect.poll(() => page.evaluate(() => Object.keys(orders).length)).toBeGreaterThan(0);
  expect(await status()).toBeUndefined();

  await account.logOut();
  await account.submit(TOM);
  await expect.poll(status).toBe('sent');
  expect(await tasks()).toEqual([]);
});

test('a move whose answer is lost ends at the next start, and brings no old status back', async () => {
  const { page, servers, platform, account, customer, row, status, tasks } = await guestWithOrder('phone');
  // The platform does its work, and the page never hears of it.
  await servers.post('__fault', { path: 'api/AppUser/Migrate', delay: TIME });
  await account.open();
  await account.submit(TOM);
  const tomsOrders = () => JSON.stringify(platform.database.read('user_data/orders/uTomB5d8hJ1wRq6yCe2mZ7g'));
  await expect.poll(tomsOrders).toContain(row.order_number);
  await expect.poll(() => platform.database.read(`temp_user_data/orders/${customer}/migration`)).toBeNull();
  await servers.post('__status', { ids: [row.id_order], status: 'finished' });

  await page.reload();
  await page.locator('.kesto-element-bars').waitFor();
  await expect.poll(status).toBe('finished');
  expect(await tasks()).toEqual([]);
  expect(tomsOrders()).not.toContain('"sent"');
});
