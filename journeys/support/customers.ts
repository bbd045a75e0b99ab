import type { Page } from 'playwright-core';

export const MIRA = { email: 'mira.keller@example.com', password: 'mira-demo' };
export const TOM = { email: 'tom.baker@example.com', password: 'tom-demo' };

/** Lets the page's guest become a temporary user, as an order does. */
export const becomeGuest = (page: Page) =>
  page.evaluate(() => new Promise<void>((done) => vrel.firebase.auth.create_fake_user(done)));

/** Signs in a registered customer of the demo. */
export const signIn = (page: Page, customer = MIRA) =>
  page.evaluate(async ({ email, password }) => {
    const { auth, init } = vrel.firebase;
    const { user } = await init()
      .auth()
      .signInWithEmailAndPassword(email + getDomain(), password);
    auth.user = user;
  }, customer);

/** What a guest sees of their account, and does there by hand. */
export function accountOn(page: Page) {
  const dialog = page.locator('.vrelModal[data-social-bar=profile][aria-hidden=false]');
  const account = {
    dialog,
    open: () => page.locator('[data-designer=bar_bottom_bar_profile]').click(),
    close: () => dialog.locator('.vrelModal-button-close').click(),
    title: () => dialog.locator('.vrelModal-header-title').innerText(),
    async submit({ email, password } = MIRA): Promise<void> {
      await dialog.getByPlaceholder('Your email address').fill(email);
      await dialog.getByPlaceholder('Password').fill(password);
      await dialog.getByRole('button', { name: 'Sign In' }).click();
    },
    /** From the bar to the page of a signed-in customer. */
    async signIn(customer = MIRA): Promise<void> {
      await account.open();
      await account.submit(customer);
      await dialog.getByText('Settings & Privacy').waitFor();
    },
    /** From that page to the login. */
    async logOut(): Promise<void> {
      await dialog.getByText('Settings & Privacy').click();
      await dialog.getByText('Logout').click();
      await page.locator('.popup-classic').getByRole('button', { name: 'Logout' }).click();
      await dialog.getByPlaceholder('Password').waitFor();
    },
  };
  return account;
}
