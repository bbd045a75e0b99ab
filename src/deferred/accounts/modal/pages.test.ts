import { expect, test, vi } from 'vitest';
import { popupText, press, type, withMira } from '../../../../journeys/support/unit/account';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import type { Account } from './account';
import { confirmEmailPage } from './confirm-email';
import { forgotPasswordPage } from './password';

const { auth } = vrel.firebase;
const { profile } = vrel.play.methods.bars;

withMira();

test.each([
  ['Mira@Example.com', true],
  ['tom@example.com', false],
])('the link that confirms %s makes Mira verified: %s', async (email, isVerified) => {
  fakeServers();
  auth.setEmailVerified(false);
  history.replaceState(null, '', `/?email_confirm=1234&email=${email}`);
  profile.confirmEmail();
  await vi.advanceTimersByTimeAsync(0);
  expect([auth.isEmailVerified(), location.search]).toEqual([isVerified, '']);
});

test('an address that another device has confirmed counts when the account opens the next time', async () => {
  const user = Object.assign(auth.currentUser() as object, { emailVerified: false });
  Object.assign(user, { reload: async () => void Object.assign(user, { emailVerified: true }) });
  global_settings.appflow_register_confirm_email = 1;
  profile.click_profile();
  expect($('.vrelModal').text()).toContain('Email address not verified');
  await vi.advanceTimersByTimeAsync(0);
  expect($('.vrelModal').text()).toContain('Email address verified');
});

test('a new password that is too short or refused leaves link and dialog as they are', async () => {
  const calls = fakeServers(() => [403]);
  history.replaceState(null, '', '/?oob=1234&email=mira@example.com');
  profile.resetPassword();
  expect($('.vrelModal').text()).toContain('mira@example.com');
  for (const [password, complaint] of [
    ['short', 'At least 6 characters'],
    ['long enough', 'This link has already been used'],
  ]) {
    expect(calls).toEqual([]);
    for (const name of ['password', 'confirm_password']) type(name, password);
    await press('Reset');
    expect(popupText()).toContain(complaint);
  }
  expect([location.search.includes('oob'), $('.vrelModal').length, loader.isShown()]).toEqual([true, 1, false]);
});

test.each([
  [403, 1, 'This code is wrong', confirmEmailPage, 'Confirm'],
  [503, 4, 'Unknown error', confirmEmailPage, 'Confirm'],
  [404, 1, 'The entered email does not exist.', forgotPasswordPage, 'Reset'],
])('status %i is told after %i attempts as "%s"', async (status, attempts, text, open, button) => {
  const calls = fakeServers(({ url }) => [url.includes('AppUser') ? status : 200]);
  open({} as Account);
  $('.vrelModal input').val('mistyped');
  await press(button);
  expect(popupText()).toContain(text);
  expect([calls.filter(({ url }) => url.includes('AppUser')).length, loader.isShown()]).toEqual([attempts, false]);
});

test("the password is checked and the account deleted in the customer's name, also in a room's session", async () => {
  for (const key of ['x-kesto-token1', 'x-kesto-token2']) vrel.cookie.set(key, 'of the room');
  const calls = fakeServers(({ url, fields }) =>
    url.endsWith('Delete') ? [200, { pdo_error: 'locked' }] : [200, { error: fields.pass !== 'ok' }],
  );
  const verified = vi.fn();
  auth.verify(verified);
  type('password', 'wrong');
  await press('Confirm');
  expect([$('.vrel-form-error').text(), verified.mock.calls.length]).toEqual(['Invalid e-mail address or password', 0]);
  type('password', 'ok');
  await press('Confirm');
  expect(verified).toHaveBeenCalledOnce();

  global_settings.appflow_allow_delete_account = 1;
  profile.click_profile();
  for (const words of ['Settings & Privacy', 'Delete account', 'Delete']) await press(words);
  expect([popupText(), auth.isRealUser()]).toEqual([label('try_again'), true]);
  const asked = calls
    .filter(({ url }) => url.includes('AppUser'))
    .map(({ url, headers }) => [url.split('/').pop(), headers.Authorization]);
  expect(asked).toEqual(['Verify', 'Verify', 'Delete'].map((name) => [name, 'Bearer token']));
});

test('cards are listed, removed and added; what fails is said, and never leaves the page loading', async () => {
  let [cards, isDown] = [[{ ID: 41 }, { ID: 42 }], false];
  fakeServers(({ url, fields }) => {
    if (isDown) return undefined;
    if (url.endsWith('RemoveCreditCard')) cards = cards.filter(({ ID }) => String(ID) !== fields.id);
    return [200, { result: cards }];
  });
  const shown = () => [$('.kesto-payment-cc').length, $('.kesto-is-loading').length];
  window.$KESTO_REGISTER_CREDIT_CARD_METHOD = {
    own: { provider: 'Own', creditCardForm: false, fn: (_, done) => done() },
  };
  global_settings.mod_manage_cc = 1;
  profile.click_profile();
  for (const words of ['Payment Methods', 'Delete', 'Delete']) await press(words);
  expect([cards, shown()]).toEqual([[{ ID: 41 }], [1, 0]]);

  isDown = true;
  for (const words of ['Delete', 'Delete']) await press(words);
  expect([popupText(), shown()]).toEqual(['Unknown error', [1, 0]]);
  await press('Enter credit card');
  expect([popupText(), shown()]).toEqual([label('no_inet_text'), [0, 0]]);
});

test('a card that is being entered outlasts the late answer to a removal', async () => {
  fakeServers(() => [200, { result: [{ ID: 41 }] }]);
  window.$KESTO_REGISTER_CREDIT_CARD_METHOD = { own: { provider: 'Own', creditCardForm: true, fn() {} } };
  global_settings.mod_manage_cc = 1;
  profile.click_profile();
  for (const words of ['Payment Methods', 'Delete']) await press(words);
  press('Delete');
  await press('Enter credit card');
  expect([$('[name="cc_no"]').length, $('.kesto-payment-cc').length]).toEqual([1, 0]);
});
