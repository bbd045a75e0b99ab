import { expect } from 'vitest';
import { visitApp } from './guest';
import { BURGER, basketOf, MAINS, ordersInKitchen, roadOf } from './ordering';

export const [SEND, LAST] = ['api/Order/Send', 'api/Order/FetchLast/Fetch'];
export const THANKS = 'Thank you! Your order has been sent.';

export type Guest = Awaited<ReturnType<typeof hungryGuest>>;
export type Drill = [what: string, orders: 0 | 1, words: string, play: (guest: Guest) => Promise<unknown>];

/**
 * Plays a drill for a new guest, and then once more, when they have ordered the same dish before. Both share a page,
 * because its start costs more than the drill.
 */
export async function runDrill(...[, orders, words, play]: Drill): Promise<void> {
  const guest = await hungryGuest();
  for (const who of ['a new guest', 'a guest who has ordered before']) {
    await guest.fillBasket();
    await play(guest);
    await guest.reads(words);
    expect([await guest.arrived(), await guest.chosen()], who).toEqual([orders, orders ? [] : [BURGER]]);
    expect(await guest.popup.count(), who).toBe(1);
    await expect.poll(() => guest.page.locator('.kesto-loader, [data-loader="1"]').count()).toBe(0);

    await guest.mendAll();
    await guest.dismiss();
    if (orders) continue;
    await guest.finishAgain();
    await guest.reads(THANKS);
    expect(await guest.arrived(), who).toBe(1);
    await guest.dismiss();
  }
  expect(guest.failures).toEqual([]);
}

/** Orders while the platform plays a fault. */
export const meets = (fault: object) => async (guest: Guest) => {
  await guest.fault(SEND, fault);
  await guest.order();
};

/** A guest at the mains, whose clock can be put forward. What they count, they count since the basket was filled. */
export async function hungryGuest() {
  const visit = await visitApp({
    screen: 'desktop',
    path: MAINS,
    before: (page) => Promise.all([page.clock.install(), page.emulateMedia({ reducedMotion: 'reduce' })]),
  });
  const { page, servers } = visit;
  const [basket, road] = [basketOf(page), roadOf(page)];
  let [earlierOrders, earlierRequests] = [0, 0];
  return {
    ...visit,
    ...road,
    basket,
    address: `http://${servers.host}${MAINS}`,
    /** Opens the basket with a burger in it. The way there has journeys of its own. */
    async fillBasket() {
      await page.locator('.swiper-slide-active [data-id]').first().waitFor();
      if (await page.evaluate(() => globalThis.$PENDING_ORDER)) await page.clock.fastForward(1500);
      await page.evaluate((id_menu) => {
        basket_object = { id_menu };
        vrel.basket.set();
      }, BURGER);
      await basket.open();
      [earlierOrders, earlierRequests] = [(await ordersInKitchen(servers)).length, (await servers.asked('')).length];
    },
    /** From the open basket to the moment at which the order goes out, for a guest whose table is known. */
    async order() {
      await page.evaluate(() => {
        vrel.rules.restorePassed = { table: { no: '12' } };
      });
      await road.pressOrder();
      await road.rule('pay_on_site').click();
    },
    arrived: async () => (await ordersInKitchen(servers)).length - earlierOrders,
    asked: async (path: string) =>
      (await servers.asked('')).slice(earlierRequests).filter((entry) => entry.path === path),
    fault: (path: string, what: object) => servers.post('__fault', { path, ...what }),
    /** The line to one endpoint is dead, until the returned function is called. */
    async cut(path: string) {
      await page.route(`**/${path}`, (route) => route.abort());
      return () => page.unroute(`**/${path}`);
    },
    async mendAll() {
      await servers.post('__fault', { path: 'api', times: 0 });
      await Promise.all([servers.post('__fault', { down: false }), page.unrouteAll()]);
    },
    /** Skips the pauses between the app's attempts. */
    async reads(words: string) {
      const now = async () => {
        if (await page.getByText('Searching best connection').count()) await page.clock.fastForward(3000);
        return road.told();
      };
      await expect.poll(now, { timeout: 20_000 }).toContain(words);
    },
    finishAgain: () => road.top.getByRole('button', { name: 'Finish' }).click(),
  };
}
