import { expect, test } from 'vitest';
import { visitApp } from './support/guest';
import { BURGER, basketOf, MAINS, ordersInKitchen, RISOTTO, roadOf } from './support/ordering';
import { openStation } from './support/station';

const CARD = { cc_no: '4111111111111111', cc_h: 'Nina Frei', cc_m: '12', cc_y: '39', cc_cvv: '737' };

test('guest, kitchen and till read the same of an order with a size, a note and a tip that is paid by card', async () => {
  const guest = await visitApp({ path: MAINS, isCalm: true });
  const { page } = guest;
  const [basket, road] = [basketOf(page), roadOf(page)];
  const { top } = road;
  const press = (name: string) => top.getByRole('button', { name, exact: true }).click();
  const openOrders = (tab = page) => tab.locator('[data-designer="bar_bottom_bar_orders"]').click();
  const card = (tab = page) => tab.locator('.guest-order').innerText();
  const other = await page.context().newPage();
  await other.goto(page.url());
  await other.waitForFunction(() => vrel.firebase.auth.login_check_done);
  await page.bringToFront();

  await basket.add(BURGER, 'Large', 'No onions');
  await basket.add(RISOTTO);
  await basket.open();
  await press('4.00');
  expect(await basket.lines()).toEqual([
    'Harbour burger No onions 17.90 CHF Large +3.00 CHF',
    'Saffron risotto 19.00 CHF',
  ]);
  expect(await basket.total()).toBe('43.90 CHF');
  await road.pressOrder();
  await road.sitAt('12');
  expect(await top.locator('.kesto-rules-passed').innerText()).toBe('Table 12');
  await road.rule('pay_card').click();
  for (const [name, value] of Object.entries(CARD)) await top.locator(`[name="${name}"]`).pressSequentially(value);
  await press('Continue');
  expect(await page.locator('.order-rules-sum').innerText()).toBe('43.90 CHF');

  // A tap beside the question leaves the payment for later.
  await top.getByLabel('Close').click();
  await page.locator('.popup-classic').getByText('Close').click();
  await openOrders();
  const read = /43\.90 CHF\s+1×\s+Harbour burger\s+Large · No onions\s+1×\s+Saffron risotto\s+Tip\s+4\.00 CHF/;
  expect(await card()).toMatch(new RegExp(`^Pending\\s+A-1043 · Table 12 · Not paid\\s+${read.source}\\s+Pay now$`));
  await press('Pay now');
  await top.getByText('43.90 CHF').filter({ visible: true }).waitFor();
  await press('Pay now');
  await expect.poll(road.told).toContain('Thank you!');
  await road.dismiss();
  const paid = new RegExp(`^Pending\\s+A-1043 · Table 12 · Paid\\s+${read.source}$`);
  await expect.poll(card).toMatch(paid);
  await page.close();
  await openOrders(other);
  await expect.poll(() => card(other)).toMatch(paid);
  await roadOf(other).top.getByLabel('Close').click();

  const { page: staff, failures } = await openStation({ user: 'desk', beside: guest, query: '&no-banner=1' });
  const slip = staff.locator('.station-card-slip', { hasText: 'A-1043' });
  // A card has words once it is drawn, a moment after it has come.
  await expect
    .poll(() => slip.innerText())
    .toMatch(
      /A-1043 \d min\s+Table 12\s+1×\s+Harbour burger.*Large\s+No onions\s+1×\s+Saffron risotto.*Paid 43\.90 CHF\s+43\.90 CHF$/s,
    );
  await slip.click();
  const texts = () => staff.locator('.kesto-rules-station, .kesto-station-order-article-container').allInnerTexts();
  await expect
    .poll(async () => (await texts()).join(' '))
    .toMatch(
      /Table 12\s.*Paid 43\.90 CHF.*Harbour burger.*Large\s+No onions.*Saffron risotto.*Tip\s+4\.00 CHF\s+Total amount\s+43\.90 CHF/s,
    );

  await staff.getByRole('button', { name: 'Sales', exact: true }).click();
  const sales = staff.locator('.kesto-qable-row', { hasText: 'A-1043' });
  const sold = async () =>
    (await sales.allInnerTexts()).map((row) => row.slice(row.search('Table')).replace(/\s+/g, ' ').trim());
  await expect
    .poll(sold)
    .toEqual([
      'Table 12 A-1043 New 4.00 CHF Yes Tip Order',
      'Table 12 A-1043 New 19.00 CHF Yes Saffron risotto Order',
      'Table 12 A-1043 New 20.90 CHF Yes Harbour burger Order',
    ]);
  const sale = sales.filter({ hasText: 'Harbour burger' });
  await sale.getByRole('button', { name: 'Order' }).click();
  await staff.getByRole('dialog').getByRole('button', { name: 'Finish' }).first().click();
  const bill = staff.getByRole('dialog', { name: 'Order A-1043' });
  await bill.getByText('Table 12').waitFor();
  expect(await bill.innerText()).toMatch(
    /Table 12\s+Harbour burger\s+Large · No onions\s+Pending\s+20\.90 CHF\s+Saffron risotto\s+Pending\s+19\.00 CHF\s+Tip\s+4\.00 CHF\s+Total amount\s+43\.90 CHF/,
  );

  // The kitchen has begun meanwhile.
  const [[{ id_order }]] = await ordersInKitchen(guest.servers);
  await guest.servers.post('__status', { ids: [id_order], status: 'running' });
  await bill.getByRole('button', { name: 'Cancel order' }).click();
  const notice = staff.locator('.popup-classic', { hasText: 'The status was not changed.' });
  await notice.getByRole('button', { name: 'Close' }).click();
  await bill.getByText('Running').waitFor();

  await bill.getByRole('button', { name: 'Finish' }).click();
  await other.locator('.kesto-toaster').getByText('A-1043: Finished').waitFor();
  expect([...guest.failures, ...failures]).toEqual([]);
}, 90_000);
