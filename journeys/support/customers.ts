import type { Page } from 'playwright-core';

const MIRA = { email: 'mira.keller@example.com', password: 'mira-demo' };

/** Lets the page's guest become a temporary user, as an order does. */
export const becomeGuest = (page: Page) =>
  page.evaluate(() => {
    vrel.firebase.auth.getData ??= () => {}; // until the customer's live data is there
    return new Promise<void>((done) => vrel.firebase.auth.create_fake_user(done));
  });

/** Signs in a registered customer of the demo. */
export const signIn = (page: Page, customer = MIRA) =>
  page.evaluate(async ({ email, password }) => {
    const { auth, init } = vrel.firebase;
    const { user } = await init()
      .auth()
      .signInWithEmailAndPassword(email + getDomain(), password);
    auth.user = user;
  }, customer);
