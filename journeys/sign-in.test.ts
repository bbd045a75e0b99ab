import { expect, test } from 'vitest';
import { accountOn, becomeGuest, MIRA } from './support/customers';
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
