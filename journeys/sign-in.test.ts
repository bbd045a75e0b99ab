import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { accountOn, becomeGuest, MIRA, TOM } from './support/customers';
import { skipSlides, visitApp } from './support/guest';

const SCREENS = ['phone', 'desktop'] as const;

test.each(SCREENS)('on a %s Mira signs in from the bar, and is there until she logs out', async (screen) => {
  const { page, popup, failures } = await visitApp({ screen, before: skipSlides });
  const account = accountOn(page);
  await account.open();
  await account.submit({ ...MIRA, password: 'forgotten' });
  await popup.getByText('The entered password is invalid').waitFor();
  await popup.getByRole('button').click();
  await account.submit({ ...MIRA, email: ' Mira.Keller @example.com' });
  await expect.poll(account.title).toBe('Mira Keller');

  await page.reload();
  await page.waitForFunction('window.fqdn && vrel.firebase');
  await becomeGuest(page); // an order at once
  expect(await page.evaluate(() => vrel.firebase.auth.isRealUser())).toBe(true);
  await account.open();
  await expect.poll(account.title).toBe('Mira Keller');

  await account.logOut();
  await page.reload();
  await account.open();
  await account.dialog.getByPlaceholder('Password').waitFor();
  expect(failures).toEqual([]);
});

test.each(SCREENS)('on a %s two people after one another share nothing but the basket', async (screen) => {
  const { page, platform, servers, names, open, failures } = await visitApp({ screen, before: skipSlides });
  const account = accountOn(page);
  const mira = 'uMira7f3kQ2xLp9sVb4nT8w';
  platform.database.write(`user_data/qrcodes/${mira}`, { table: 'Window seat' });
  const { body: order } = await servers.post('__order', { customer: mira, offer: 5, articles: [503] });
  const held = () => page.evaluate(() => JSON.stringify([vrel.firebase.auth.user_data, orders]));
  const listened = () => page.evaluate(() => Object.keys(vrel.firebase.data.listeners).join());
  const inBasket = () => page.evaluate(() => Object.values(basket[5] ?? {}).map(({ id_menu }) => id_menu));

  await account.signIn();
  await account.close();
  await expect.poll(held).toContain('Window seat');
  await expect.poll(() => page.evaluate(() => JSON.stringify(orders))).toContain(order.order_number);
  await open('Restaurant');
  await open('For regulars');
  await page.evaluate(() => {
    basket_object = { id_menu: 504 };
    vrel.basket.set();
  });

  await account.open();
  await account.logOut();
  expect(await held()).toBe('[{"profile":{},"qrcodes":null,"orders":null},{}]');
  await account.submit(TOM);
  await expect.poll(account.title).toBe('Tom Baker');
  await account.close();
  await expect.poll(names).toContain('Restaurant');
  await expect.poll(held).toContain('Tom Baker');
  expect(await held()).not.toMatch(new RegExp(`Mira|Window seat|${order.order_number}`));
  expect(await listened()).not.toContain(mira);
  expect(await inBasket()).toEqual([504]);
  expect(failures).toEqual([]);
});

test.each(SCREENS)('on a %s a category that asks for a sign-in opens only after a real one', async (screen) => {
  const { page, open, title } = await visitApp({ screen, before: skipSlides });
  const account = accountOn(page);
  await open('Restaurant');
  await open("Members' table");
  await account.close();
  expect(await title()).toBe('Restaurant');
  await open("Members' table");
  await account.submit();
  await expect.poll(title).toBe("Members' table");
  expect(await account.dialog.count()).toBe(0);

  // Mira is back, and quicker than the service that remembers her.
  let answer = (): void => {};
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  await page.route('**/accounts:lookup*', (route) => isAnswered.then(() => route.continue()));
  await page.reload();
  await open('Restaurant');
  await open("Members' table");
  answer();
  await expect.poll(title).toBe("Members' table");
  expect(await account.dialog.count()).toBe(0);
});

/** From the bar to the page of the other service, and back. */
async function signInElsewhere(page: Page, name: string, email: string): Promise<void> {
  await accountOn(page).open();
  await page.getByRole('button', { name }).click();
  await page.getByLabel('E-mail').fill(email);
  await page.getByRole('button', { name: 'Sign in' }).click();
  await page.waitForFunction('window.vrel?.firebase?.auth.login_check_done');
}

test.each(SCREENS)('on a %s a guest signs in by redirect, and comes back with name and orders', async (screen) => {
  const { page, platform, servers, failures } = await visitApp({ app: 'bakery', screen, before: skipSlides });
  const account = accountOn(page);
  await page.locator('.kesto-element-bars').waitFor();
  await becomeGuest(page);
  const uid = () => page.evaluate(() => vrel.firebase.auth.user?.uid);
  const [article] = await page.evaluate(() =>
    Object.values(localCache.articles ?? {}).filter(({ id_menu_cart }) => id_menu_cart),
  );
  const ordered = { customer: await uid(), offer: article.id_menu_cart, articles: [article.id_menu] };
  const { body: order } = await servers.post('__order', ordered);

  await signInElsewhere(page, 'Twitter', 'alex@example.com');
  const profile = `user_data/profiles/${await uid()}/data`;
  await expect
    .poll(() => platform.database.read(profile))
    .toMatchObject({ displayName: 'Alex Example', email: 'alex@example.com' });
  await expect.poll(() => page.evaluate(() => JSON.stringify(orders))).toContain(order.order_number);
  await account.open();
  await expect.poll(account.title).toBe('Alex Example');
  expect(failures).toEqual([]);
});

test('a second service is connected to the account of its address, and to no other', async () => {
  const before = (page: Page) =>
    page.addInitScript(() => {
      window.$KESTO_REGISTER_SOCIAL_AUTH = { Google: { provider: 'GoogleAuthProvider', icon: '', color: '' } };
    });
  const { page, popup } = await visitApp({ app: 'bakery', screen: 'desktop', before });
  const logOut = () => page.evaluate(() => new Promise<void>((done) => vrel.firebase.auth.logout(done)));
  await signInElsewhere(page, 'Twitter', 'alex@example.com');
  await logOut();
  await signInElsewhere(page, 'Google', 'alex@example.com');
  await popup.getByRole('button', { name: 'Cancel' }).click();

  await signInElsewhere(page, 'Twitter', 'stranger@example.com');
  expect(await page.evaluate(() => vrel.firebase.auth.secrets.get('link_this_account'))).toContain('google.com');
  await logOut();
  await signInElsewhere(page, 'Twitter', 'alex@example.com');
  await popup.getByText('successfully connected').waitFor();
  expect(await page.evaluate(() => vrel.firebase.auth.helpers.has('google.com'))).toBe(true);
});

test('on a phone the app starts and takes guests while apis.google.com is silent', async () => {
  const before = async (page: Page) => {
    // Only on phones does the service's client want its script from there at once.
    await page.addInitScript(() => Object.defineProperty(navigator, 'userAgent', { value: 'Android Chrome/126.0' }));
    await page.route('https://apis.google.com/**', () => {});
    await skipSlides(page);
  };
  const { page, names } = await visitApp({ before });
  await expect.poll(names).toContain('Restaurant');
  await becomeGuest(page);
  await accountOn(page).signIn();
  await expect.poll(() => page.evaluate(() => vrel.firebase.auth.user_data.profile.city)).toBe('Zürich');
});
