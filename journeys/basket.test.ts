import { expect, test } from 'vitest';
import { visitApp } from './support/guest';
import { BURGER, basketOf, MAINS, RISOTTO } from './support/ordering';

test.each(['phone', 'desktop'] as const)('a guest fills and changes the basket on a %s', async (screen) => {
  const { page, element, failures } = await visitApp({ screen, path: MAINS, isCalm: true });
  const { add, open, count, total, line, lines, dialog } = basketOf(page);
  await add(BURGER, 'Large', 'no onions [please]');
  await page.getByText('Added').waitFor();
  await add(RISOTTO);
  await add(RISOTTO);
  await expect.poll(count).toBe('3');

  await open();
  await expect
    .poll(lines)
    .toEqual(['Harbour burger no onions [please] 17.90 CHF Large +3.00 CHF', 'Saffron risotto 19.00 CHF']);
  const comment = line('burger').locator('[data-designer="basket-comment"]');
  expect(await comment.evaluate((element) => getComputedStyle(element, '::before').maskImage)).toContain('svg');
  expect(await total()).toBe('58.90 CHF');
  await line('burger').getByLabel('One more').click();
  // The tap that ends the typing still chooses the tip.
  await line('risotto').getByLabel('Quantity').fill('3');
  await dialog.getByRole('button', { name: '4.00' }).click();
  await expect.poll(total).toBe('102.80 CHF');
  // A field that is left empty has its number back, and the keyboard goes on behind it.
  await line('burger').getByLabel('Quantity').fill('');
  await page.keyboard.press('Tab');
  await expect.poll(() => page.evaluate(() => document.activeElement?.ariaLabel)).toBe('One less: Harbour burger');
  await line('burger').getByLabel('One more').click();

  // The basket outlasts the page, and is found from the start page, where no offer is open.
  await page.goto(new URL('/', page.url()).href);
  if (screen === 'phone') for (const slide of [21, 22]) await element('splash-buttons', slide).click();
  await element('offers', 6).waitFor();
  await expect.poll(count).toBe('5');
  await open();
  await expect.poll(total).toBe('102.80 CHF');
  for (const name of ['burger', 'burger', 'risotto', 'risotto', 'risotto'])
    await line(name).getByLabel('One less').click();
  await dialog.getByText('Your tray is empty').waitFor();
  expect(await dialog.locator('.order-button, .tips').filter({ visible: true }).count()).toBe(0);
  expect(failures).toEqual([]);
});

test('the open basket follows another tab, and an article that leaves the content', async () => {
  const { page, servers } = await visitApp({ screen: 'desktop', path: MAINS, isCalm: true });
  const [first, second] = [basketOf(page), basketOf(await page.context().newPage())];
  await second.dialog.page().goto(new URL(MAINS, page.url()).href);
  await first.add(BURGER, 'Large');
  await first.open();
  await expect.poll(second.count).toBe('1');
  await first.line('burger').getByLabel('Quantity').fill('1');
  await second.add(RISOTTO);
  await expect.poll(first.lines).toEqual(['Harbour burger 17.90 CHF Large +3.00 CHF', 'Saffron risotto 19.00 CHF']);
  await page.keyboard.type('2'); // behind the 1
  await expect.poll(first.total).toBe('269.80 CHF');

  await servers.post('__content', { app: 'demo', table: 'articles', id: BURGER, values: { deleted: 1 } });
  await expect.poll(first.total).toBe('19.00 CHF');
  await first.line('Article not found').getByText('Remove').click();
  await expect.poll(second.count).toBe('1');
});
