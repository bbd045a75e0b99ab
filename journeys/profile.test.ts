import type { Browser } from 'playwright-core';
import { describe, expect, onTestFinished, test } from 'vitest';
import { accountOn } from './support/customers';
import { skipSlides, visitApp } from './support/guest';

const NOA = { email: 'noa@example.com', password: 'noa-demo' };

/** A guest opens the account. `dialog` is the one on top. */
async function visit(screen: 'phone' | 'desktop') {
  const app = await visitApp({ screen, before: skipSlides, isCalm: true });
  const account = accountOn(app.page);
  const dialog = app.page.locator('.vrelModal[aria-hidden="false"]').last();
  const mails = async () => (await app.servers.get('__mails')).body;
  await account.open();
  return {
    ...app,
    ...account,
    dialog,
    press: (name: string) => dialog.getByRole('button', { name }).click(),
    type: (name: string, text: string) => dialog.locator(`[name="${name}"]`).fill(text),
    answer: (name: string) => app.popup.getByRole('button', { name }).click(),
    shows: (text: string) => dialog.getByText(text, { exact: true }).waitFor(),
    async mail(number: number): Promise<{ code: string; link: string }> {
      await expect.poll(async () => (await mails()).length, { timeout: 10_000 }).toBe(number);
      return (await mails()).pop();
    },
  };
}

describe.each(['phone', 'desktop'] as const)('on a %s', (screen) => {
  test('somebody registers, confirms by code, changes the name, comes back, and deletes the account', async () => {
    const { page, dialog, popup, open, press, type, answer, shows, submit, logOut, mail, failures } =
      await visit(screen);
    await dialog.getByText('to create an account').click();
    await type('fullname', 'Noa <b>Frei');
    await type('email', 'Noa@example.com ');
    await press('Next');
    await shows('Missing Country');
    await dialog.locator('[name="country"]').selectOption('DE');
    await dialog.getByLabel('Allergies').fill('Celery');
    await dialog.getByLabel('Favourite place').selectOption('Terrace');
    await press('Next');
    await type('password', NOA.password);
    await dialog.getByRole('checkbox').check();
    await press('Register');
    await shows('Noa <b>Frei');

    await press('Email address not verified');
    await type('email_confirm', (await mail(1)).code);
    await press('Confirm');
    await shows('Email address verified');

    await press('My Account');
    const stored = ['Country', 'Allergies', 'Favourite place'].map((name) => dialog.getByLabel(name).inputValue());
    expect(await Promise.all(stored)).toEqual(['DE', 'Celery', 't']);
    await type('displayName', 'Noa Frei');
    await press('Save');
    await shows('Noa Frei');

    await logOut();
    await submit(NOA);
    await shows('Noa Frei');
    await shows('Email address verified');

    await press('Settings & Privacy');
    await press('Delete account');
    await Promise.all([page.waitForEvent('load'), answer('Delete')]);
    await open();
    await submit(NOA);
    await popup.getByText('The entered email does not exist.').waitFor();
    expect(failures).toEqual([]);
  }, 60_000);

  test('links from mails set a forgotten password and confirm the address', async () => {
    const { page, dialog, popup, open, press, type, answer, shows, mail, failures } = await visit(screen);
    await dialog.getByText('Forgot your password?').click();
    await type('email', ' tom.baker@example.com ');
    await press('Reset');
    await answer('Close');

    await page.goto((await mail(1)).link);
    await type('password', 'a new one');
    await type('confirm_password', 'another one');
    await press('Reset');
    await popup.getByText('Passwords do not match.').waitFor();
    await answer('Cancel');
    await type('confirm_password', 'a new one');
    await dialog.locator('[name="confirm_password"]').press('Enter');
    await page.waitForFunction(() => vrel.firebase.auth.isProfileLoaded);
    expect(page.url()).not.toMatch(/oob|email/);

    await open();
    await shows('Tom Baker');
    await press('Email address not verified');
    await press('Send');
    await page.goto((await mail(2)).link);
    await popup.getByText('Your email address is confirmed.').waitFor();
    await answer('Close');
    expect(page.url()).not.toContain('email');
    await open();
    await shows('Email address verified');
    expect(failures).toEqual([]);
  }, 60_000);

  test('an address is picked, by keys and by a tap, and fills the rest of it', async () => {
    const { page, dialog, press, shows, submit, failures } = await visit(screen);
    const field = (name: string) => dialog.locator(`[name="${name}"]`);
    const address = () => Promise.all(['address', 'plz', 'city'].map((name) => field(name).inputValue()));
    const suggestions = page.locator('.pac-item');
    await submit();
    await press('My Account');
    await dialog.getByLabel('Country').selectOption('DE');
    await field('address').focus();
    await page.locator('.pac-container').waitFor({ state: 'attached' });

    await field('address').fill('weg');
    for (const key of ['ArrowDown', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
    await expect.poll(address).toEqual(['Mühleweg 12', '8400', 'Winterthur']);
    await field('address').fill('markt');
    await suggestions.getByText('Marktgasse 1').click();
    await expect.poll(address).toEqual(['Marktgasse 1', '3011', 'Bern']);

    await press('Save');
    await shows('Settings & Privacy');
    await page.reload();
    await page.waitForFunction(() => globalThis.vrel?.firebase?.auth.isProfileLoaded);
    const saved = await page.evaluate(() => vrel.firebase.auth.user_data.profile);
    expect(saved).toMatchObject({ address: 'Marktgasse 1', plz: '3011', city: 'Bern', country: 'CH' });
    expect(failures).toEqual([]);
  }, 60_000);

  test('a changed profile shows on another device, and a changed order in the list', async () => {
    const { page, servers, press, type, shows, submit, close, dialog, failures } = await visit(screen);
    const device = await (page.context().browser() as Browser).newPage();
    onTestFinished(() => device.close());
    await device.goto(page.url());
    const other = accountOn(device);
    await Promise.all([submit(), other.signIn()]);

    await press('My Account');
    await type('displayName', 'Mira Frei');
    await press('Save');
    await shows('Mira Frei');
    await other.dialog.getByText('Mira Frei').waitFor({ timeout: 1000 });

    const entry = page.locator('[data-designer="bar_bottom_bar_orders"]');
    if (screen === 'desktop') await close(); // here a dialog covers the bar
    await entry.click();
    expect(await entry.getAttribute('aria-current')).toBe('true');
    await shows('42.40 CHF');
    const { rows } = (await servers.post('__order', { customer: 'uMira7f3kQ2xLp9sVb4nT8w', offer: 5, articles: [502] }))
      .body;
    await entry.getByText('2').waitFor();
    await servers.post('__status', { ids: [rows[0].id_order], status: 'finished' });
    await entry.getByText('1').waitFor();
    expect(await dialog.locator('h3').allInnerTexts()).toEqual(['Pending', 'Finished']);
    expect(failures).toEqual([]);
  }, 60_000);
});
