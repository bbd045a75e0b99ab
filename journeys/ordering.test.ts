import { expect, test } from 'vitest';
import { visitApp } from './support/guest';
import { BURGER, basketOf, MAINS, ordersInKitchen, RISOTTO, roadOf } from './support/ordering';

const THANKS = 'Thank you! Your order has been sent.';
const CARD = {
  cc_no: '4111111111111111',
  cc_h: 'Nina Frei',
  'cc-exp-month': '12',
  'cc-exp-year': '39',
  'cc-csc': '737',
};

async function guestAt(screen: 'phone' | 'desktop', path = MAINS) {
  const visit = await visitApp({ screen, path, isCalm: true });
  const road = roadOf(visit.page);
  return {
    ...visit,
    ...road,
    basket: basketOf(visit.page),
    inKitchen: () => ordersInKitchen(visit.servers),
    asked: async (target: string) => visit.servers.asked(`api/Order/${target}`),
    close: () => road.top.getByLabel('Close').click(),
    press: (name: string) => road.top.getByRole('button', { name }).click(),
  };
}

test.each(['phone', 'desktop'] as const)(
  'on a %s a new guest orders to a table, pays by card and follows the status',
  async (screen) => {
    const guest = await guestAt(screen);
    const { page, basket, top, press, asked } = guest;
    await basket.add(BURGER, 'Large', 'no onions');
    await basket.add(RISOTTO);
    await basket.open();
    await press('4.00');
    await guest.pressOrder();
    await guest.sitAt('12');
    await guest.rule('pay_card').click();
    for (const [name, value] of Object.entries(CARD))
      await top.locator(`[name="${name}"], [autocomplete="${name}"]`).pressSequentially(value);
    await press('Continue');

    await top.getByText('43.90 CHF').waitFor();
    expect([await guest.told(), await asked('OrderSuccessful')]).toEqual(['', []]);
    await press('Pay now');
    await expect.poll(guest.told).toContain(THANKS);
    await guest.dismiss();

    const [rows, ...others] = await guest.inKitchen();
    expect(others).toEqual([]);
    expect(rows).toMatchObject([
      {
        order_readable_name: 'Harbour burger',
        save_menu_price: '20.90',
        order_comment: expect.stringContaining('no onions'),
      },
      { order_readable_name: 'Saffron risotto', save_menu_price: '19.00' },
    ]);
    expect(JSON.parse(rows[0].USER_INFO).RULEDATA).toEqual({ table: { no: '12' }, pay_card: true });
    const [{ fields }] = await asked('Send');
    expect(JSON.parse(fields.articles).meta).toEqual({ tip: 4 });
    expect(JSON.parse(fields.ruleAuthObject).p.pay_card).toBe(true);
    await expect.poll(() => asked('OrderSuccessful')).toMatchObject([{ fields: { id: `${rows[0].id_order_group}` } }]);
    expect(await guest.chosen()).toEqual([]);

    await page.locator('[data-designer="bar_bottom_bar_orders"]').click();
    const status = () => page.locator('.guest-order h3').allInnerTexts();
    await expect.poll(status).toEqual(['Pending']);
    expect(await page.locator('.guest-order-total').innerText()).toBe('43.90 CHF');
    await guest.servers.post('__status', { ids: rows.map((row) => row.id_order), status: 'running' });
    await expect.poll(status).toEqual(['Running']);
    expect(guest.failures).toEqual([]);
  },
);

const GONE = /not available anymore|not found/;
test.each([
  ['sells out', { disabled: 1 }],
  ['disappears', { deleted: 1 }],
])('a dish that %s while the guest chooses how to pay is named, and the rest can be ordered', async (_, values) => {
  const guest = await guestAt('phone');
  const { page, basket, top } = guest;
  await basket.add(BURGER);
  await basket.add(RISOTTO);
  await basket.open();
  await guest.pressOrder();
  await guest.sitAt('12');
  await guest.servers.post('__content', { app: 'demo', table: 'articles', id: RISOTTO, values });
  await guest.rule('pay_on_site').click();

  await expect.poll(() => top.innerText()).toMatch(/Saffron risotto\s+Article is not available anymore/);
  expect([await guest.inKitchen(), await guest.told(), await guest.chosen()]).toEqual([[], '', [BURGER, RISOTTO]]);
  await guest.press('Back');
  await expect.poll(basket.lines).toEqual([expect.not.stringMatching(GONE), expect.stringMatching(GONE)]);
  await basket.dialog
    .getByRole('button', { name: /One less|Remove/ })
    .last()
    .click();
  await page.waitForFunction(() => !$PENDING_ORDER);
  await guest.order();
  await expect.poll(guest.told).toContain(THANKS);
  expect(await guest.inKitchen()).toMatchObject([[{ order_readable_name: 'Harbour burger' }]]);
});

test('a request names its price, goes out, and leaves the basket alone', async () => {
  const guest = await guestAt('desktop');
  const { page, top, servers } = guest;
  await guest.basket.add(BURGER);
  await page.goto(`http://${servers.host}/?pub=hkDemo01:::31&h-a-c-o=8`);
  await guest.element('articles', 801).getByText('Request').click();
  await guest.popup.getByText('95.00 CHF').waitFor();
  await guest.popup.getByRole('button', { name: 'Request' }).click();
  await guest.rule('contact').click();
  await top.getByRole('textbox').fill('Nina');
  await guest.press('Continue');

  await expect.poll(guest.told).toContain(THANKS);
  expect(await guest.inKitchen()).toMatchObject([[{ order_value: '801' }]]);
  expect(await guest.chosen()).toEqual([BURGER]);
});

test('every step has a way back, on which nothing is lost and nothing is sent', async () => {
  const guest = await guestAt('phone');
  const { basket, top, rule, close } = guest;
  await basket.add(BURGER, 'Large', 'no onions');
  await guest.element('articles', RISOTTO).locator('[data-designer="button"]').click();
  await close();
  await basket.open();
  await guest.press('4.00');
  await guest.pressOrder();
  await rule('table').click();
  await top.getByRole('textbox').waitFor();
  await close();
  await guest.sitAt('12');
  await rule('pay_card').click();
  await top.locator('[name="cc_no"]').waitFor();
  await close();
  await rule('pay_on_site').waitFor();
  await close();
  await rule('table').waitFor();
  await close();

  await top.locator('.order-button').waitFor();
  expect(await basket.lines()).toEqual([expect.stringMatching(/burger.*no onions.*Large/)]);
  expect([await basket.total(), await guest.asked('Send')]).toEqual(['24.90 CHF', []]);
  await guest.order();
  await expect.poll(guest.told).toContain(THANKS);
  expect(await guest.inKitchen()).toHaveLength(1);
});
