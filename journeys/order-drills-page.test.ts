import { expect, test } from 'vitest';
import { type Drill, hungryGuest, LAST, meets, runDrill, SEND, THANKS } from './support/drills';
import { BURGER, basketOf, RISOTTO, roadOf } from './support/ordering';

const DRILLS: Drill[] = [
  [
    'Order and the way to pay are each pressed twice',
    1,
    THANKS,
    async ({ page, top, rule, sitAt, fault }) => {
      const twice = (button: HTMLElement) => [button.click(), button.click()];
      await fault('api/AppUser/CreateTemporaryUser', { delay: 300 });
      await top.locator('.order-button').evaluate(twice);
      await sitAt('12');
      expect(await page.locator('.kesto-rules').count()).toBe(1);
      await rule('pay_on_site').evaluate(twice);
    },
  ],
  [
    'the page is reloaded while the kitchen has the order',
    1,
    THANKS,
    async (guest) => {
      await meets({ delay: 70_000 })(guest);
      await expect.poll(guest.arrived).toBe(1);
      await guest.page.reload();
    },
  ],
  [
    'the page is reloaded before the order has left',
    1,
    THANKS,
    async (guest) => {
      const { page, top, basket, asked, told, chosen } = guest;
      await page.route(`**/${SEND}`, () => {}, { times: 1 });
      await Promise.all([page.waitForRequest(`**/${SEND}`), guest.order()]);
      await top.getByText('Sending order').waitFor();
      await Promise.all([page.waitForResponse(`**/${LAST}`), page.goto(guest.address)]);
      await basket.open();
      expect([await told(), await chosen(), await guest.arrived()]).toEqual(['', [BURGER], 0]);
      await guest.order();
      // At the start, before the rules, and before the send.
      await expect.poll(() => asked(LAST)).toHaveLength(3);
    },
  ],
  [
    'the realtime service is down',
    1,
    THANKS,
    async (guest) => {
      const { page, servers, platform } = guest;
      // Only the start view is kept on the device.
      await page.goto(`http://${servers.host}/`);
      const stored = () => page.evaluate(() => new Promise((read) => vrel.forage.get('whitelabel', read)));
      await expect.poll(async () => String(await stored())).toContain('"lastLoad"');
      await servers.post('__fault', { down: true, port: platform.hostedPort });
      await page.reload();
      await guest.basket.open();
      // No list of orders tells now which of them are old.
      await meets({ status: 500 })(guest);
      await guest.reads('Internal Server Error');
      await guest.dismiss();
      await guest.finishAgain();
    },
  ],
  [
    'a plug-in throws in every hook',
    1,
    THANKS,
    async (guest) => {
      await guest.page.evaluate(() => {
        const fail = (): never => {
          throw new Error('A plug-in fails');
        };
        kesto_register_article_step('mobile_article', 'broken', fail);
        kesto_register_on_basket_add_function(fail);
        kesto_register_on_basket_click('broken', fail);
        kesto_extend_basket_popup('broken', fail);
        kesto_extend_item_price_calculator('broken', fail);
        kesto_extend_basket_meta_price_calculator('broken', fail);
        kesto_register_order_basket_function('broken', fail);
        kesto_register_order_rule_modification('broken', fail);
        Object.assign(window.$KESTO_REGISTER_ORDER_RULE?.pay_on_site ?? {}, { onLoad: fail, modify: fail });
        kesto_register_order_sending_message('broken', fail, 'broken', '');
        kesto_register_order_sent_message('broken', fail, 'broken', '');
        kesto_register_order_message(fail, fail);
        kesto_register_on_order_sent('broken', fail);
        kesto_register_on_next_order_callback('broken', fail);
        kesto_register_on_orders_changed('broken', fail);
        vrel.basket.meta.set('broken', 1);
        vrel.modal.closeAll();
      });
      await guest.basket.add(RISOTTO);
      expect(await guest.chosen()).toEqual([BURGER, RISOTTO]);
      await guest.basket.open();
      await guest.order();
    },
  ],
];

test.each(DRILLS)('%s: %i in the kitchen', { timeout: 90_000 }, runDrill);

test('two tabs that order the same basket at the same time send it once', async () => {
  const guest = await hungryGuest();
  await guest.fillBasket();
  const other = await guest.page.context().newPage();
  const second = roadOf(other);
  await other.goto(guest.address);
  await basketOf(other).open();
  await second.pressOrder();
  await second.sitAt('12');

  // The first is still on its way when the second is ready.
  let letThrough = async () => {};
  await guest.page.route(`**/${SEND}`, (route) => {
    letThrough = () => route.continue();
  });
  await Promise.all([guest.page.waitForRequest(`**/${SEND}`), guest.order()]);
  await second.rule('pay_on_site').click();
  await letThrough();

  await expect.poll(guest.told).toContain(THANKS);
  await expect.poll(second.told).toMatch(/This order has already been sent|Thank you/);
  expect([await guest.arrived(), await second.chosen()]).toEqual([1, []]);
});
