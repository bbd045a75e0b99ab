import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { becomeGuest, signIn } from './support/customers';
import { openPlainPage } from './support/plain-page';

/** A page that notes the messages which a plug-in's customers get. */
async function openPage() {
  const opened = await openPlainPage();
  const { page } = opened;
  const listen = () =>
    page.evaluate(() => {
      Object.assign(window, { heard: [] });
      kesto_listen_on_message('tips', 'thank', (value: string) => (window as any).heard.push(value));
    });
  await listen();
  return {
    ...opened,
    restart: () => opened.start().then(listen),
    heard: () => page.evaluate(() => (window as any).heard),
  };
}

/** Who the customer is after an order was prepared by several parts of the app at the same time. */
const becomeCustomer = (page: Page) =>
  page.evaluate(async () => {
    const { auth } = vrel.firebase;
    await Promise.all([1, 2, 3].map(() => new Promise<void>((done) => auth.create_fake_user(done))));
    const token = await new Promise<string>((done) => auth.getToken(done));
    return { uid: auth.user?.uid as string, token, password: auth.secrets.get('localUser.fb_temp').split(':::')[1] };
  });

test('a guest becomes one temporary user, whose secrets no plain store holds, and stays that after a restart', async () => {
  const { page, restart, asked } = await openPage();
  const guest = await becomeCustomer(page);
  expect(await asked('api/AppUser/CreateTemporaryUser')).toHaveLength(1);
  const stored = await page.evaluate(() => JSON.stringify({ ...localStorage }));
  expect(stored).toContain(guest.uid);
  expect([guest.token, guest.password].filter((secret) => !secret || stored.includes(secret))).toEqual([]);

  await restart();
  expect(await becomeCustomer(page)).toEqual(guest);
  expect(await asked('api/AppUser/CreateTemporaryUser')).toHaveLength(1);
});

test('two tabs that need a customer at the same moment share one', async () => {
  const { page, origin, asked } = await openPage();
  const other = await page.context().newPage();
  await other.goto(origin);
  await other.waitForFunction('fqdn');
  await page.context().route('**/CreateTemporaryUser', (route) => void setTimeout(() => route.continue(), 500));
  await Promise.all([page, other].map(becomeGuest));
  expect(await becomeCustomer(other)).toEqual(await becomeCustomer(page));
  expect(await asked('api/AppUser/CreateTemporaryUser')).toHaveLength(1);
});

test('a confirmed mail address counts at once, and only for its customer', async () => {
  const { page } = await openPage();
  const isVerified = () => page.evaluate(() => vrel.firebase.auth.isEmailVerified());
  await signIn(page, { email: 'tom.baker@example.com', password: 'tom-demo' });
  expect(await isVerified()).toBe(false);
  await page.evaluate(() => vrel.firebase.auth.setEmailVerified(true));
  expect(await isVerified()).toBe(true);
  await page.evaluate(() => vrel.firebase.auth.setEmailVerified(false));
  await signIn(page);
  expect(await isVerified()).toBe(true);
});

test('a guest who logs out is forgotten; the next one gets messages too', async () => {
  const { page, platform, heard } = await openPage();
  const say = (uid: string, value: string) =>
    platform.database.write(`temp_user_data/messages/${uid}`, { plugin_identifier: 'tips', action: 'thank', value });
  const first = await becomeCustomer(page);
  say(first.uid, 'first');
  await expect.poll(heard).toEqual(['first']);

  await page.evaluate(() => new Promise<void>((done) => vrel.firebase.auth.logout(done)));
  await page.evaluate(() => {
    vrel.firebase.auth.user = null;
  });
  const second = await becomeCustomer(page);
  expect(second.uid).not.toBe(first.uid);
  say(second.uid, 'second');
  await expect.poll(heard).toEqual(['first', 'second']);
});

test('a server token that the platform refuses is exchanged once, and the request arrives', async () => {
  const { page, asked, fail } = await openPage();
  await signIn(page);
  const update = () =>
    page.evaluate(
      () =>
        new Promise((done) => {
          const failed = () => done('failed');
          vrel.query('AppUser/Update', false, { data: { city: 'Basel' } }, done, failed);
        }),
    );
  expect(await update()).toEqual({});
  expect(await asked('api/__TOKENIZER__/AppUser/Get')).toHaveLength(1);
  await fail({ path: 'api/AppUser/Update', status: 401, body: { error: 'Please sign in again' } });
  expect(await update()).toEqual({});
  expect(await asked('api/__TOKENIZER__/AppUser/Get')).toHaveLength(2);
  expect(await asked('api/AppUser/Update')).toHaveLength(3);
});
