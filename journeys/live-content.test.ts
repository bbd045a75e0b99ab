import { expect, test } from 'vitest';
import { visitApp } from './support/guest';

declare let localCache: Record<string, any>;

test('what the owner changes shows at once, and what stays is left alone', async () => {
  const { page, names, open, element, servers } = await visitApp({ screen: 'desktop' });
  await open('Restaurant');
  await open('Starters');
  await expect.poll(names).toEqual(['Beetroot tartare', 'Fish soup']);
  await element('articles', 502).evaluate((row) => row.setAttribute('data-stayed', 'yes'));

  const change = (id: number, values: object) =>
    servers.post('__content', { app: 'demo', table: 'articles', id, values });
  await change(501, { id_category: 52 });
  await expect.poll(names).toEqual(['Beetroot tartare']);
  await change(510, {
    id_menu: 510,
    id_menu_cart: 5,
    id_category: 51,
    article_type: 'default',
    menu_name: 3505,
    disabled: 0,
    deleted: 0,
  });
  await expect.poll(names).toEqual(['Sparkling water', 'Beetroot tartare']);
  await change(510, { disabled: 1 });
  await change(502, { menu_price: '15.50' });
  await expect.poll(() => element('articles', 502).innerText()).toContain('15.50');
  expect(await names()).toEqual(['Beetroot tartare']);
  expect(await element('articles', 502).getAttribute('data-stayed')).toBe('yes');

  const settings = 'hotel_data/hkDemo01/settings/global_settings';
  await servers.post('__set', { path: `${settings}/mobile_color`, value: '#7a3b12' });
  const colour = () => page.evaluate(() => getComputedStyle(document.documentElement).getPropertyValue('--main'));
  await expect.poll(colour).toBe('#7a3b12');
});

test('the price goes back to normal when a promotion ends', async () => {
  const { page, open, element, servers } = await visitApp({ screen: 'desktop' });
  await open('Restaurant');
  await open('Mains');
  await expect.poll(() => element('articles', 503).innerText()).toContain('17.90');
  const end = Math.floor(Date.now() / 1000) + 3;
  await servers.post('__content', { app: 'demo', table: 'articles', id: 503, values: { article_promo_end: end } });
  await expect.poll(() => page.evaluate(() => Number(localCache.articles[503].article_promo_end))).toBe(end);
  await expect.poll(() => element('articles', 503).innerText()).not.toContain('17.90');
});

test.each([1, 2])('another start view takes the place of everything, at visit %i', async (visit) => {
  const { names, open, servers, page } = await visitApp({ screen: 'desktop' });
  await page.waitForFunction(() => vrel.forage.exists('whitelabel'));
  if (visit === 2) await page.reload();
  await open('Experiences');
  await servers.post('__set', { path: 'hotel_data/hkDemo01/public_views/active', value: { data: 32 } });
  await expect.poll(names).toContain('Starters');
  expect(await page.evaluate(() => mySwiper?.slides.length)).toBe(1);
});

test('a reload that the owner asks for waits until nothing covers the page', async () => {
  const { page, names, servers } = await visitApp({ screen: 'desktop' });
  await expect.poll(names).toContain('Restaurant');
  await page.clock.install();
  await page.evaluate(() => {
    Object.assign(window, { isOld: true, dialog: vrel.modal.new('Wait') });
  });
  const isOld = () => page.evaluate('window.isOld === true');
  await servers.post('__set', { path: 'hotel_data/hkDemo01/settings/force_reload', value: 2 });
  await page.waitForTimeout(200);
  await page.clock.runFor(6000);
  expect(await isOld()).toBe(true);
  await page.evaluate(() => vrel.modal.closeAll());
  await page.clock.runFor(6000);
  await expect.poll(isOld).toBe(false);
  await expect.poll(names).toContain('Restaurant');
});

test('the language changes in place', async () => {
  const { page, names, open } = await visitApp({ screen: 'desktop' });
  await open('Restaurant');
  await expect.poll(names).toContain('Starters');
  await page.evaluate(() => sidebar.open());
  await page.getByText('Change language').click();
  await page.getByText('German').click();
  await expect.poll(names).toContain('Vorspeisen');
});

test('a group app leads into its members and back, also when their view was offline for a while', async () => {
  const { page, names, open, back, popup, platform } = await visitApp({ app: 'oldtown', screen: 'desktop' });
  await expect.poll(names).toContain('Mill Bakery');
  await open('Mill Bakery');
  await expect.poll(names).toEqual(['Loaves', 'Croissant']);
  const view = 'hotel_data/mbDemo02/public_views/61';
  const present = platform.database.read(view);
  platform.database.write(view, null);
  await popup.getByRole('button').click();
  platform.database.write(view, present);
  await expect.poll(names).toEqual(['Loaves', 'Croissant']);
  expect(await page.evaluate(() => vrel.active.hotel())).toBe('mbDemo02');
  await back();
  await expect.poll(names).toContain('Mill Bakery');
});
