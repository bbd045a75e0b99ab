import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { userInfoOf } from '../src/pure/rows/order';
import { signIn } from './support/customers';
import { visitApp } from './support/guest';
import { BURGER, basketOf, MAINS, ordersInKitchen, roadOf } from './support/ordering';
import { openStation } from './support/station';

/** A guest with a burger, in front of the order rules. */
async function atTheRules(screen: 'phone' | 'desktop', become?: (page: Page) => Promise<unknown>) {
  const visit = await visitApp({ screen, path: MAINS, isCalm: true });
  const [basket, road] = [basketOf(visit.page), roadOf(visit.page)];
  await basket.add(BURGER);
  await become?.(visit.page);
  await basket.open();
  await road.pressOrder();
  return {
    ...visit,
    ...road,
    basket,
    press: (name: string) => road.top.getByRole('button', { name, exact: true }).click(),
    goBack: () => road.top.getByLabel('Close').click(),
    passed: async () => (await ordersInKitchen(visit.servers)).map(([row]) => userInfoOf(row).RULEDATA),
  };
}

test('a guest can go back at every step; staff read the table and the sum that were meant', async () => {
  const guest = await atTheRules('phone');
  const { top, rule, press, goBack } = guest;
  await guest.sitAt('7');
  await rule('pay_card').click();
  await top.getByLabel('Card number').waitFor();
  await goBack();
  await rule('pay_card').waitFor();
  await goBack();
  await rule('table').waitFor();
  await goBack();
  await press('2.00');
  expect(await guest.basket.total()).toBe('19.90 CHF');
  await guest.pressOrder();

  await rule('table').click();
  for (const key of ['1', '3', 'Undo', '2', 'Continue']) await press(key);
  await rule('pay_on_site').click();
  await expect.poll(guest.told).toContain('Thank you!');
  expect(await guest.passed()).toEqual([{ table: { no: '12' }, pay_on_site: true }]);

  const { page, failures } = await openStation({ beside: guest });
  await page.locator('.station-card-slip', { hasText: /A-1043.*19\.90 CHF/s }).click();
  const lines = page.locator('.kesto-station-order-article-container');
  await expect.poll(() => lines.innerText()).toMatch(/Tip\s+2\.00 CHF\s+Total amount\s+19\.90 CHF/);
  const customer = page.locator('.kesto-rules-station');
  await expect.poll(() => customer.innerText()).toMatch(/^Table 12.*Pay at the table/s);
  expect([...guest.failures, ...failures]).toEqual([]);
}, 60_000);

test('on a small phone with large text the picture of the table leaves all keys in sight', async () => {
  const { page, top, rule } = await atTheRules('phone');
  await page.setViewportSize({ width: 320, height: 568 });
  await (await page.context().newCDPSession(page)).send('Page.setFontSizes', { fontSizes: { standard: 24 } });
  await rule('table').click();
  const lastKey = await top.getByRole('button', { name: 'Undo' }).boundingBox();
  const next = await top.locator('.order-rules-next').boundingBox();
  expect(Number(lastKey?.y) + Number(lastKey?.height)).toBeLessThan(Number(next?.y));
});

test('Mira pays with her credit and a saved card, and needs neither again when the order fails', async () => {
  const mira = await atTheRules('desktop', signIn);
  const { top, press, servers } = mira;
  await mira.sitAt('4');
  await mira.rule('pay_card').click();
  await top.getByText('5.00 CHF').click();
  await top.getByRole('button', { name: 'Select' }).last().click();
  await press('Continue');
  await mira.page.getByText('Invalid security code').waitFor();
  await top.getByLabel('CVV').fill('737');
  await servers.post('__fault', { path: 'api/Order/Send', status: 400, body: { error: 'missing_phoneNumber' } });
  await press('Continue');
  await mira.popup.getByRole('button', { name: 'Update profile' }).click();
  await press('Save');

  await press('Finish');
  await top.getByText('12.90 CHF').waitFor();
  const mails = async () => (await servers.get('__mails')).body;
  expect(await mails()).toHaveLength(0);
  await press('Pay now');
  await expect.poll(mira.told).toContain('Thank you!');
  await expect.poll(mails).toHaveLength(1);
  expect(await mira.passed()).toEqual([{ table: { no: '4' }, pay_card: { credit: '5.00' } }]);
}, 60_000);

test('a new card is typed in one go, can be corrected, and only its brand leaves the page', async () => {
  const { page, top, press, sitAt, rule } = await atTheRules('phone', signIn);
  const sent: string[] = [];
  page.on('request', (request) => sent.push(request.postData() ?? ''));
  await sitAt('4');
  await rule('pay_card').click();
  await top.getByText('Keep credit', { exact: true }).click();
  await press('Enter credit card');
  const number = top.getByLabel('Card number');
  await number.pressSequentially('55559');
  for (const key of ['Backspace', 'Backspace']) await page.keyboard.press(key);
  expect(await number.inputValue()).toBe('5555');
  await page.keyboard.type('555555554444Mira Keller');
  await page.keyboard.press('Tab');
  await page.keyboard.type('0829737');
  expect(await number.inputValue()).toBe('5555 5555 5555 4444 ');
  await page.waitForFunction(() => $('img.loaded[src$="/mastercard.png"]', '.kesto-payment').length);
  await top.getByRole('checkbox').click();
  await press('Continue');

  await top.getByText('17.90 CHF').waitFor();
  const cards = await page.evaluate(() => new Promise<any[]>((done) => vrel.payment.getCreditCards('', done)));
  expect(cards.map((card) => card.pmethod_brand)).toEqual(['Visa', 'Mastercard', 'Mastercard']);
  expect(sent.join()).not.toMatch(/55554444|5555\W+4444|cc_cvv/);
}, 60_000);
