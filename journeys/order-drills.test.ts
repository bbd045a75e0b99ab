import { describe, expect, test } from 'vitest';
import { visitApp } from './support/guest';
import { BURGER, basketOf, MAINS, ordersInKitchen, RISOTTO, roadOf } from './support/ordering';

const [SEND, LAST] = ['api/Order/Send', 'api/Order/FetchLast/Fetch'];
/** The browser tries a few times by itself before it gives up. */
const FOR_GOOD = 9;

const THANKS = 'Thank you! Your order has been sent.';
const NO_LINE = 'Failed The connection to the internet has been dropped';
const HELD_BACK = 'So that you don’t get it twice, nothing was sent';

/** A guest with a burger in the open basket. One who has ordered before had the same, and has opened the app anew. */
async function hungryGuest(hasOrderedBefore: boolean) {
  const visit = await visitApp({ screen: 'desktop', path: MAINS, before: (page) => page.clock.install() });
  const { page, servers } = visit;
  const [basket, road] = [basketOf(page), roadOf(page)];
  const address = `http://${servers.host}${MAINS}`;
  const fillBasket = async () => {
    await basket.add(BURGER);
    await basket.open();
  };
  if (hasOrderedBefore) {
    await fillBasket();
    await road.order();
    await expect.poll(road.told).toContain(THANKS);
    await page.goto(address);
  }
  await fillBasket();

  const arrived = async () => (await ordersInKitchen(servers)).length - Number(hasOrderedBefore);
  const asked = async (path: string) => (await servers.get('__log')).body.filter((entry: any) => entry.path === path);
  return {
    ...visit,
    ...road,
    basket,
    address,
    arrived,
    asked,
    fault: (path: string, what: object) => servers.post('__fault', { path, ...what }),
    /** The line to one endpoint is dead, until the returned function is called. */
    async cut(path: string) {
      await page.route(`**/${path}`, (route) => route.abort());
      return () => page.unroute(`**/${path}`);
    },
    /** Skips the pauses between the app's attempts. */
    async reads(words: string) {
      const later = () => page.clock.fastForward(500).then(road.told);
      await expect.poll(later, { interval: 100, timeout: 20_000 }).toContain(words);
    },
    finishAgain: () => road.top.getByRole('button', { name: 'Finish' }).click(),
  };
}
type Guest = Awaited<ReturnType<typeof hungryGuest>>;

/** Orders while the platform plays a fault. */
const meets = (fault: object) => async (guest: Guest) => {
  await guest.fault(SEND, fault);
  await guest.order();
};

/** The send fails, and so does the question whether it has arrived. Returns what mends the line. */
async function losesLine(guest: Guest, drop: 'before' | 'after') {
  const mend = await guest.cut(LAST);
  const mendSend = drop === 'before' && (await guest.cut(SEND));
  if (drop === 'after') await guest.fault(SEND, { drop, times: FOR_GOOD });
  await guest.order();
  await guest.reads(NO_LINE);
  await guest.dismiss();
  if (mendSend) await mendSend();
  return mend;
}

const DRILLS: [what: string, orders: 0 | 1, words: string, drill: (guest: Guest) => Promise<unknown>][] = [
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
  ['the line is cut once after the work', 1, THANKS, meets({ drop: 'after' })],
  ['the line stays cut after the work', 1, THANKS, meets({ drop: 'after', times: FOR_GOOD })],
  [
    'the line is cut once before the work',
    1,
    THANKS,
    async (guest) => {
      await meets({ drop: 'before' })(guest);
      // Whether the browser tries again by itself depends on the connection that it took.
      await expect.poll(guest.told).not.toBe('');
      if (await guest.arrived()) return;
      await guest.reads(NO_LINE);
      await guest.dismiss();
      await guest.finishAgain();
    },
  ],
  ['the line stays cut before the work', 0, NO_LINE, meets({ drop: 'before', times: FOR_GOOD })],
  ['the platform fails', 0, 'Internal Server Error', meets({ status: 500 })],
  [
    'the answer takes 70 seconds',
    1,
    THANKS,
    async (guest) => {
      await meets({ delay: 70_000 })(guest);
      await expect.poll(guest.arrived).toBe(1);
      await guest.page.clock.fastForward(60_000);
      expect([await guest.top.innerText(), await guest.told()]).toEqual([expect.stringContaining('Sending order'), '']);
      await guest.page.clock.fastForward(6000);
    },
  ],
  [
    'the line is still dead when the app asks, and the order is in the kitchen',
    1,
    THANKS,
    async (guest) => {
      const mend = await losesLine(guest, 'after');
      const sends = (await guest.asked(SEND)).length;
      await guest.finishAgain();
      await guest.reads(HELD_BACK);
      await guest.dismiss();
      await mend();
      await guest.finishAgain();
      await guest.reads(THANKS);
      expect(await guest.asked(SEND)).toHaveLength(sends);
    },
  ],
  [
    'the line is still dead when the app asks, and the order is not',
    1,
    THANKS,
    async (guest) => {
      const mend = await losesLine(guest, 'before');
      await mend();
      expect(await guest.arrived()).toBe(0);
      await guest.finishAgain();
    },
  ],
  [
    'nobody can say for five minutes whether it has arrived',
    1,
    THANKS,
    async (guest) => {
      await losesLine(guest, 'before');
      await guest.page.clock.fastForward('05:00');
      await guest.finishAgain();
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
      expect(await asked(LAST)).toHaveLength(2);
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

describe.each([
  ['a new guest', false],
  ['a guest who has ordered before', true],
])('%s', (_, hasOrderedBefore) => {
  test.each(DRILLS)('%s: %i in the kitchen', { timeout: 90_000 }, async (_what, orders, words, drill) => {
    const guest = await hungryGuest(hasOrderedBefore);
    await drill(guest);
    await guest.reads(words);
    expect(await guest.arrived()).toBe(orders);
    expect(await guest.chosen()).toEqual(orders ? [] : [BURGER]);
    expect(await guest.popup.count()).toBe(1);
    await expect.poll(() => guest.page.locator('.kesto-loader, [data-loader="1"]').count()).toBe(0);
    expect(guest.failures).toEqual([]);
  });
});

test('two tabs that order the same basket at the same time send it once', { timeout: 60_000 }, async () => {
  const guest = await hungryGuest(false);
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
