/*
 * Plays whole visits in which guests order in the app and a kitchen station finishes the orders. A
 * visit is widened into a guest object that carries the page helpers, and the four guest stories
 * take what they need from it. All visits and the station share the first visit's platform, so
 * orders sent from one page appear on another. The long test lets the four run at once and then
 * finishes the orders one by one; the short one repeats a single order in a browser made to look
 * older. Both end by checking that no page collected failures.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { accountOn, MIRA } from './support/customers';
import { skipSlides, visitApp } from './support/guest';
import { ageBrowser } from './support/older-browser';
import { BURGER, basketOf, MAINS, ordersInKitchen, RISOTTO, roadOf } from './support/ordering';
import { openStation } from './support/station';

const SEND = '**/api/Order/Send';
const CARD = { cc_no: '4111111111111111', cc_h: 'Léa Roux', cc_m: '12', cc_y: '39', cc_cvv: '737' };

type Visit = Awaited<ReturnType<typeof visitApp>>;
type Guest = ReturnType<typeof guestOf>;

/**
 * Asks for reduced motion, so that the clicks don't have to wait for animations that respect the
 * setting.
 */
const calmly = (page: Page) => page.emulateMedia({ reducedMotion: 'reduce' });

/**
 * Merges the visit, its ordering helpers and a few shortcuts into one object. The shortcuts go
 * through the page's current top layer, so a button of the same name further down isn't pressed.
 */
function guestOf(visit: Visit) {
  const { page, element } = visit;
  const road = roadOf(page);
  const press = (name: string) => road.top.getByRole('button', { name }).first().click();
  return {
    ...visit,
    ...road,
    press,
    type: (name: string, text: string) => road.top.locator(`[name="${name}"]`).fill(text),
    reads: (words: string) => visit.popup.getByText(words).waitFor(),
    /** From the menu to the rules. */
    async choose(dish: number, toBasket: string) {
      // Takes the label of the basket button as an argument because each guest reads it in another
      // language.
      await element('articles', dish).locator('[data-designer="button"]').click();
      await press(toBasket);
      await basketOf(page).open();
      await road.pressOrder();
    },
    openOrders: () => page.locator('[data-designer="bar_bottom_bar_orders"]').click(),
    // The pattern covers A-1043 to A-1049. Reading the text demands exactly one match, so this
    // also fails when a guest sees two new orders, for example one of somebody else.
    newestOrder: () => page.locator('.guest-order', { hasText: /A-104[3-9]/ }).innerText(),
  };
}

/** Pays by card, loses the page before the payment is confirmed, and then makes an account. */
async function newGuest({ page, top, choose, sitAt, rule, type, press, reads, dismiss }: Guest) {
  await choose(BURGER, 'Ajouter au plateau');
  await sitAt('21');
  await rule('pay_card').click();
  // The keys of the card are the names of the form's fields. The values are typed key by key,
  // unlike with the fill used elsewhere, so the fields see each key stroke.
  for (const [name, value] of Object.entries(CARD)) await top.locator(`[name="${name}"]`).pressSequentially(value);
  await press('Continuer');
  await page.locator('.order-rules-sum').waitFor();
  await page.reload();
  // The sum has to survive the reload, as the payment is confirmed from the page that was loaded
  // anew.
  expect(await page.locator('.order-rules-sum').innerText()).toBe('17.90 CHF');
  await press('Payer maintenant');
  await reads('Merci');
  await dismiss();

  await accountOn(page).open();
  await top.getByText('pour créer un compte').click();
  await type('fullname', 'Léa Roux');
  await type('email', 'lea@example.com');
  await top.locator('[name="country"]').selectOption('FR');
  await press('Suivant');
  await type('password', 'lea-demo');
  await top.getByRole('checkbox').check();
  await press("S'inscrire");
  await top.getByText('Mon compte').waitFor();
}

async function regular({ page, top, choose, sitAt, rule, type, reads, dismiss }: Guest) {
  const account = accountOn(page);
  await account.open();
  await type('username', MIRA.email);
  await type('password', MIRA.password);
  // Enter goes to the password field, which has kept the focus since it was filled.
  await page.keyboard.press('Enter');
  await top.getByText('Mein Konto').waitFor();
  await account.close();
  await choose(RISOTTO, 'Aufs Tablett');
  await sitAt('22');
  await rule('pay_on_site').click();
  await reads('Deine Bestellung wurde gesendet.');
  await dismiss();
}

/** The order arrives, but its answer doesn't. */
async function onBadLine({ page, platform, choose, sitAt, rule, reads, dismiss }: Guest) {
  await page.route(SEND, async (route) => {
    // The request is repeated to the bare IP address, so the host name that the page had used is
    // put back by hand.
    const headers = { ...route.request().headers(), host: `demo.localhost:${platform.port}` };
    await route.fetch({ url: `http://127.0.0.1:${platform.port}/api/Order/Send`, headers });
    // Aborting after the awaited fetch makes the order real for the kitchen while the page sees a
    // broken connection. A repeated Send would meet the same handler, and the kitchen must still
    // count one order.
    await route.abort();
  });
  await choose(RISOTTO, 'Aggiungi al vassoio');
  await sitAt('23');
  await rule('pay_on_site').click();
  await reads('Il tuo ordine è stato inviato.');
  await dismiss();
}

/** Is checked in, and orders on the room. */
async function houseGuest({ open, choose, reads, dismiss }: Guest) {
  await open('Restaurant');
  await open('Mains');
  await choose(BURGER, 'Add to tray');
  await reads('Your order has been sent.');
  await dismiss();
}

test('four guests order at once, each in their language, and follow what the kitchen answers', async () => {
  const first = await visitApp({ path: `${MAINS}&lang=fr`, before: calmly });
  const arrives = (path: string) =>
    visitApp({ path, beside: first, before: (page) => Promise.all([calmly(page), skipSlides(page)]) });
  // The results keep the order of the calls: the kitchen first, then German, Italian and the room
  // guest. The names given to the guests below rely on it.
  const [kitchen, ...others] = await Promise.all([
    openStation({ beside: first, query: '&no-banner=1', before: calmly }),
    arrives(`${MAINS}&lang=de`),
    arrives(`${MAINS}&lang=it`),
    arrives('/?preview&h=demo&r=12&n=Ana&p=room12-demo'),
  ]);
  const guests = [first, ...others].map(guestOf);
  const [lea, mira, gino, ana] = guests;
  const { page: tablet, servers } = kitchen;

  await Promise.all([newGuest(lea), regular(mira), onBadLine(gino), houseGuest(ana)]);
  await Promise.all(guests.map((guest) => guest.openOrders()));
  expect(await ordersInKitchen(servers)).toHaveLength(4);
  // Léa is the one who pays by card. Her reload in the middle of paying must lead to neither a
  // missing nor a second confirmation.
  const paid = (await servers.get('__log')).body.filter(({ path }: any) => path === 'api/Order/OrderSuccessful');
  expect(paid).toHaveLength(1);

  const evening: [Guest, RegExp][] = [
    [lea, /^Terminé.*17\.90 CHF/s],
    [mira, /^Abgeschlossen.*Safranrisotto/s],
    [gino, /^Completato.*19\.00 CHF/s],
    [ana, /^Finished.*Harbour burger/s],
  ];
  for (const [guest, finished] of evening) {
    // As the four order at the same time, nobody knows in advance who gets which number. It is
    // read from the guest's own list and then used to find the card in the kitchen.
    const [number] = (await guest.newestOrder()).match(/A-\d+/) ?? [];
    // Checked before the kitchen acts, so that the match further down can only come from finishing
    // this order.
    expect(await guest.newestOrder()).not.toMatch(finished);
    await tablet.locator('.station-card', { hasText: number }).click();
    await tablet.locator('.station-finish').click();
    await expect.poll(guest.newestOrder).toMatch(finished);
    await tablet.getByRole('button', { name: 'Back', exact: true }).click();
  }
  expect([kitchen, ...guests].flatMap(({ failures }) => failures)).toEqual([]);
}, 120_000);

test('in browsers of early 2021 a guest finds the menu and orders, and reads what the kitchen answers', async () => {
  const before = (page: Page) => Promise.all([ageBrowser(page), calmly(page), skipSlides(page)]);
  const guest = guestOf(await visitApp({ before }));
  const { page, top, rule } = guest;
  for (const name of ['Restaurant', 'Mains']) await guest.open(name);
  await guest.choose(BURGER, 'Add to tray');
  await rule('table').click();
  const [sign, number] = await Promise.all(
    ['.order-rules-table', '.order-rules-table > input'].map((part) => page.locator(part).boundingBox()),
  );
  // The input has to fill its sign: same upper edge and same height. A layout that the older
  // browser can't follow would show here.
  expect(number).toMatchObject({ y: sign?.y, height: sign?.height });
  await top.getByRole('textbox').fill('7');
  await guest.press('Continue');
  await rule('pay_on_site').click();
  await guest.reads('Your order has been sent.');
  await guest.dismiss();
  await guest.openOrders();

  const kitchen = await openStation({ beside: guest, before });
  // With one guest on a fresh platform the number is known beforehand.
  await kitchen.page.locator('.station-card', { hasText: 'A-1043' }).click();
  await kitchen.page.locator('.station-finish').click();
  await expect.poll(guest.newestOrder).toMatch(/^Finished/);
  expect([...guest.failures, ...kitchen.failures]).toEqual([]);
}, 60_000);
