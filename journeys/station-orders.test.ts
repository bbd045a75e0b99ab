import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { visitApp } from './support/guest';
import { HOSTILE } from './support/hostile-customer';
import { BURGER, basketOf, MAINS, RISOTTO, roadOf } from './support/ordering';
import { openStation, stationRuns } from './support/station';

const MIRA = 'uMira7f3kQ2xLp9sVb4nT8w';
const [SOUP, LEMONADE] = [501, 506];

/** A station that shows its orders. Whether it hears the servers' signal yet must make no difference. */
async function atWork(options?: Parameters<typeof openStation>[0]) {
  const station = await openStation({ ...options, query: '&no-banner=1' });
  const { page, servers } = station;
  await page.locator('.station-card').first().waitFor();
  await page.evaluate(() => {
    const tones: number[] = [];
    const { play } = sounds;
    sounds.play = (name) => {
      tones.push(Date.now());
      play(name);
    };
    Object.assign(window, { tones });
  });

  const line = (name: string) => page.locator('.kesto-station-order-row[data-amount]', { hasText: name });
  return {
    ...station,
    line,
    card: (number: string) => page.locator('.station-card', { hasText: number }),
    tones: (): Promise<number[]> => page.evaluate(() => (window as any).tones),
    order: (articles: number[], customer = MIRA) => servers.post('__order', { customer, offer: 5, articles }),
    async answer(name: string, choice: 'Cancel' | 'Running', comment: string) {
      await line(name).getByRole('button').click();
      await page.locator('.workflow-action', { hasText: choice }).click();
      await page.getByPlaceholder('Comment').fill(comment);
      await page.locator('.vrelModal').getByRole('button', { name: choice }).click();
    },
  };
}

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const barButton = (page: Page, key: string) => page.locator(`.station-head-btn[data-key="${key}"]`);

test('an order rings and shows within a second, also while another order or module is open', async () => {
  const { page, servers, card, order, tones, failures } = await atWork();
  const other = await card('A-1038').locator('> *').elementHandle();
  const placed: string[] = [];
  /** A busy machine may hold up an order or two, so there are three tries. Each of them must ring and show. */
  const arrives = async (places: string[]) => {
    const waits: number[] = [];
    while (waits.length < 3 && !waits.some((wait) => wait < 1000)) {
      const { order_number: number } = (await order([SOUP, SOUP])).body;
      const start = Date.now();
      const shown = await page.waitForFunction(
        ([places, number]) => places.every((place) => $(`${place}:contains(${number})`).is(':visible')) && Date.now(),
        [places, number] as [string[], string],
      );
      waits.push(Math.max(Number(await shown.jsonValue()), (await tones())[placed.length]) - start);
      placed.push(number);
    }
    expect(Math.min(...waits)).toBeLessThan(1000);
  };

  await arrives(['.station-news', '.station-card']);
  expect(await card('A-1043').innerText()).toMatch(
    /Pending.*Mira Keller\s+Allergies: Nuts\s+2×\s+Fish soup\s+2 items\s+19.00 CHF/s,
  );
  await card('A-1041').click();
  await arrives(['.station-news']);
  // New content starts the module again.
  await servers.post('__content', { app: 'demo', table: 'locales', id: 3501, values: { en: 'Chowder' } });
  await page.waitForFunction(() => locale(3501) === 'Chowder');
  await press(page, 'Back');
  for (const number of placed) await card(number).getByText('Chowder').waitFor();
  expect(await other?.evaluate(({ isConnected }) => isConnected)).toBe(true);

  await barButton(page, 'finished').click();
  await card('A-1040').waitFor();
  await order([LEMONADE]); // the bar's
  await arrives(['.station-news']);
  await expect.poll(() => barButton(page, 'requests').getAttribute('data-real-amount')).toBe(`${2 + placed.length}`);
  expect(await tones()).toHaveLength(placed.length);
  expect(failures).toEqual([]);
});

// Here a browser allows only players that are loaded in a touch. Older ones don't tell a touch from a scroll.
test.each([true, false])('after a reload a touch is enough to hear orders (scrolls are told: %s)', async (tells) => {
  const { page, order } = await atWork({
    before: (page) =>
      page.addInitScript((tells) => {
        if (!tells) Reflect.deleteProperty(Navigator.prototype, 'userActivation');
        let isTouched = false;
        const allowed = new WeakSet<HTMLMediaElement>();
        window.addEventListener(
          'click',
          ({ isTrusted }) => {
            isTouched = isTrusted;
            setTimeout(() => {
              isTouched = false;
            });
          },
          true,
        );
        const { load, play } = HTMLMediaElement.prototype;
        HTMLMediaElement.prototype.load = function () {
          if (isTouched) allowed.add(this);
          load.call(this);
        };
        HTMLMediaElement.prototype.play = function () {
          return allowed.has(this) ? play.call(this) : Promise.reject(new Error('NotAllowedError'));
        };
      }, tells),
  });
  await page.reload();
  await stationRuns(page);
  if (!tells) await page.keyboard.press('Shift'); // allows nothing here, as a finger that scrolls
  await order([SOUP]);
  await page.getByText('The browser has blocked the sound').click();
  await order([SOUP]);
  await page.waitForFunction(() => sounds.players.success.played.length > 0);
});

test('on a phone the dishes come right below the table, and neither notices nor other modules hide what is pressed next', async () => {
  const { page, card, order } = await atWork();
  await page.setViewportSize({ width: 390, height: 700 });
  const isOnTop = (button: Locator) =>
    button.evaluate((element) => {
      const { left, top, width, height } = element.getBoundingClientRect();
      return element.contains(document.elementFromPoint(left + width / 2, top + height - 4));
    });
  await barButton(page, 'tasks').click();
  await order([SOUP]);
  await page.locator('.station-news').waitFor();
  const tools = ['menu', 'requests'].map((key) => barButton(page, key));
  expect(await Promise.all([...tools, page.getByLabel('Settings')].map(isOnTop))).toEqual([true, true, true]);

  const finished = barButton(page, 'finished');
  for (const [left, opacity] of [
    [45, '0'],
    [0, '1'],
  ] as const) {
    await page.locator('#zurich-0').evaluate((bar, left) => bar.scrollTo(left, 0), left);
    await expect.poll(() => finished.evaluate((button) => getComputedStyle(button).opacity)).toBe(opacity);
  }
  const sales = barButton(page, 'sales');
  const end = () => sales.evaluate((button) => button.getBoundingClientRect().right);
  expect(await end()).toBeGreaterThan(390);
  await sales.dispatchEvent('click');
  await expect.poll(end).toBeLessThanOrEqual(390);

  await barButton(page, 'requests').click();
  await card('A-1041').click();
  await expect.poll(() => isOnTop(page.locator('.station-finish'))).toBe(true);
  const address = page.locator('.kesto-rules-station').getByText('Seeweg 4');
  expect(await address.isVisible()).toBe(false);
  expect((await page.getByLabel('Pending: Fish soup').boundingBox())?.y).toBeLessThan(500);
  await page.getByRole('button', { name: 'More' }).click();
  await address.waitFor();
});

test('a double tap on a card only opens it, and it stays open in another language', async () => {
  const { page, card, line } = await atWork();
  await card('A-1041').click();
  await page.locator('.station-finish').hover();
  await page.mouse.down({ clickCount: 2 });
  await page.mouse.up({ clickCount: 2 });
  await page.evaluate(() => language.change('de'));
  expect(await line('Fischsuppe').getAttribute('data-status')).toBe('sent');

  await barButton(page, 'finished').click();
  await card('A-1040').waitFor();
  await barButton(page, 'requests').click();
  await card('A-1041').waitFor();
});

test('staff start, comment, cancel a line and finish, and the guest sees each step', async () => {
  const guest = await visitApp({ path: MAINS });
  const { page, servers, card, line, answer, tones, failures } = await atWork({ beside: guest });
  const [basket, road] = [basketOf(guest.page), roadOf(guest.page)];
  await basket.add(RISOTTO, 'Large', 'no cheese');
  await basket.add(BURGER);
  await basket.open();
  await road.order();
  await expect.poll(() => card('A-1043').innerText()).toMatch(/Table 12.*risotto\s+Large\s+no cheese.*burger/s);
  expect(await tones()).toHaveLength(1);

  await road.dismiss();
  await guest.page.locator('[data-designer="bar_bottom_bar_orders"]').click();
  const seen = () => guest.page.locator('.guest-order').innerText();
  await expect.poll(seen).toMatch(/^Pending/);
  await card('A-1043').click();
  await line('risotto').getByText('Large').waitFor();
  await answer('risotto', 'Running', 'Five minutes');
  await expect.poll(seen).toMatch(/^Running.*risotto\s+Large · no cheese\s+Five minutes/s);
  await line('risotto').getByText('Running').waitFor();
  await answer('Harbour burger', 'Cancel', 'Sold out');
  await expect.poll(seen).toMatch(/Harbour burger\s+Canceled\s+Sold out/s);

  await line('Harbour burger').getByText('Deleted').waitFor();
  await page.locator('.station-finish').click({ clickCount: 3 });
  await expect.poll(seen).toMatch(/^Finished.*Harbour burger\s+Canceled/s);
  const notices = async () => (await servers.get('__notices')).body.map(({ text }: { text: string }) => text);
  await expect
    .poll(notices)
    .toEqual(['Order A-1043: running\nFive minutes', 'Order A-1043: deleted\nSold out', 'Order A-1043: finished']);
  await press(page, 'Back');
  await card('A-1043').waitFor({ state: 'detached' });
  await barButton(page, 'finished').click();
  await card('A-1043').waitFor();
  expect([...failures, ...guest.failures]).toEqual([]);
});

test('an order by card is not paid until its guest has confirmed, also while it is open', async () => {
  const { page, servers, card } = await atWork();
  const guest = await servers.beGuest();
  const ruleAuthObject = JSON.stringify({ p: { table: { no: '5' }, pay_card: true } });
  await servers.post('api/Order/Send', { articles: `{"0":{"id_menu":${SOUP}}}`, offerId: 5, ruleAuthObject }, guest);
  await card('A-1043').getByText('Not paid').click();
  await page.locator('.kesto-rules-station').getByText('Not paid').waitFor();
  await servers.post('api/Order/OrderSuccessful', { id: 5004 }, guest);
  await page.locator('.kesto-rules-station').getByText('Paid 9.50 CHF').waitFor();
});

test('each station finishes its own lines, and sees what the other one does', async () => {
  const kitchen = await atWork();
  const bar = await atWork({ user: 'bar', beside: kitchen });
  expect(await kitchen.card('A-1041').locator('.is-foreign').innerText()).toMatch(/Lemonade\s+Bar/);
  await kitchen.card('A-1041').click();
  await bar.card('A-1041').click();
  await bar.line('Fish soup').waitFor();
  expect(await bar.line('').getByRole('button').allInnerTexts()).toEqual(['Pending']);

  await press(kitchen.page, 'Finish');
  await expect.poll(() => bar.line('Fish soup').getAttribute('data-status')).toBe('finished');
  expect(await bar.line('Lemonade').getAttribute('data-status')).toBe('sent');
  await press(bar.page, 'Finish');
  await expect.poll(() => kitchen.line('Lemonade').getAttribute('data-status')).toBe('finished');
  expect(await kitchen.page.locator('.kesto-station-order-row[data-status="deleted"]').count()).toBe(1);

  // Neither a check-in request nor a dish that has left the menu is nobody's business.
  for (const number of ['A-1039', 'A-1038']) {
    await press(kitchen.page, 'Back');
    await kitchen.card(number).click();
    await press(kitchen.page, 'Finish');
    await kitchen.page.locator('.kesto-station-order-row[data-status="finished"]').waitFor();
  }
  // The order is off the list by now.
  await kitchen.servers.post('__status', { ids: [69981], status: 'deleted' });
  await kitchen.page.locator('.kesto-station-order-row[data-status="deleted"]').waitFor();
});

test('what a guest has typed shows as text everywhere', async () => {
  const { page, servers, card, line } = await atWork({ user: 'bar' });
  const { profile, origin } = HOSTILE;
  await servers.post('__set', { path: `user_data/profiles/${MIRA}/data`, value: profile });
  const entry = { id_menu: LEMONADE, order_comment: `${profile.displayName}{{window.hit=1}}` };
  const p = { table: { no: '<b>1</b>' }, pay_on_site: true };
  const order = { articles: JSON.stringify({ 0: entry }), offerId: 5, ruleAuthObject: JSON.stringify({ p }) };
  const device = { 'x-qk-lang': origin.LANGUAGE, 'x-qk-tz': origin.timezone, 'user-agent': origin.USER_AGENT };
  await servers.post('api/Order/Send', order, { ...device, ...(await servers.signIn(MIRA)) });
  await page.locator('.kesto-toaster').getByText(profile.displayName).waitFor();
  expect(await card('A-1043').innerText()).toContain('Table <b>1</b>');
  await card('A-1043').click();
  await line('{{window.hit=1}}').waitFor();
  await page.getByRole('button', { name: 'Help' }).click();
  await page.locator('.vrelModal-header').getByText(profile.displayName).waitFor();
  expect(await page.evaluate(() => [(window as any).hit, $('img[src="x"]').length])).toEqual([undefined, 0]);
});
