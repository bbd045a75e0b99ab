import { beforeEach, expect, test, vi } from 'vitest';
import { popupText, press, type, withMira } from '../../../journeys/support/unit/account';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';

const { auth } = vrel.firebase;
const onConfirmed = vi.fn();
const signsInBy = (providerId: string) => ({ providerData: [{ providerId, displayName: null }] });

withMira();
beforeEach(() => {
  onConfirmed.mockClear();
  Object.assign(auth.user ?? {}, signsInBy('password'));
  fakeServers(({ fields }) => [200, { error: fields.pass !== 'right' }]);
});

async function destroy(word: string): Promise<void> {
  vrel.modal.templates.criticalDelete(onConfirmed);
  type('secure', word);
  await press('Continue');
}

test.each([
  ['Delete', 'right', 1],
  ['Löschen', 'right', 1],
  ['Delete', 'wrong', 0],
])('the word %s and the %s password destroy %i times', async (word, password, times) => {
  await destroy(word);
  type('password', password);
  await press('Confirm');
  expect([onConfirmed.mock.calls.length, $('.vrelModal').length]).toEqual([times, 1 - times]);
});

test('another word is asked for again', async () => {
  const alert = vi.spyOn(window, 'alert').mockReturnValue();
  await destroy('delete');
  expect([alert.mock.calls.length, $('[name=secure]').length, $('[name=password]').length]).toEqual([1, 1, 0]);
});

test.each([
  ['nobody', null],
  ['a guest', { email: 'temporaryuser.x@example.com', ...signsInBy('password') }],
  ['a customer of another service', { email: 'noa@example.com', ...signsInBy('twitter.com') }],
])('%s has no password to confirm, and is told so', async (_, user) => {
  auth.user = user && { uid: 'other', ...user };
  await destroy('Delete');
  expect(popupText()).toContain('an account with a password');
  expect([onConfirmed.mock.calls.length, $('[name=password]').length]).toEqual([0, 0]);
});
