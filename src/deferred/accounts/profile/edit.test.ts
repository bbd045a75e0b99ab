import { expect, test, vi } from 'vitest';
import { press, type, withMira } from '../../../../journeys/support/unit/account';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';

declare let localCache: Record<string, any>;

const { auth } = vrel.firebase;
const { profile } = vrel.play.methods.bars;
const drawn = () => [...$('.vrel-form-block')].map((block) => block.dataset.col).join(' ');

withMira();

const USUAL = 'displayName address plz city country';
test.each<[settings: object, fields: string[], keys: string]>([
  [{}, [], `${USUAL} email phoneNumber seat born`],
  [{ crm_custom_sort: '["3","9"]', phone_auth_enabled: '1' }, [], `${USUAL} email born seat`],
  [{ appflow_disable_email: 1 }, ['displayName', 'email', 'password', 'photoURL'], 'displayName'],
])('with %j, of %j the dialog shows %s', (settings, fields, keys) => {
  const row = (field_id: string, flags: object) => ({
    field_id,
    field_data: JSON.stringify({ type: 'text', name: field_id, ...flags }),
  });
  const [seat, card, born] = [row('seat', { edit: '1' }), row('card', { edit: 0 }), row('born', { edit_if_empty: 1 })];
  localCache.crm_custom_fields = { 1: seat, 2: card, 3: born };
  global_settings = settings;
  profile.editData(fields);
  expect(drawn()).toBe(keys);
});

test('what was typed counts only once it is saved; a new address is then no longer verified', async () => {
  let isDown = true;
  fakeServers(() => (isDown ? undefined : [200]));
  const [saved, ofPlugin] = [vi.fn(), vi.fn()];
  const state = () => [auth.user_data.profile.email, auth.isEmailVerified(), $('.vrelModal').length];
  profile.onEditCallback = ofPlugin;
  profile.editData(['email'], saved);
  type('email', 'new@example.com');
  await press('Save');
  expect(state()).toEqual(['mira@example.com', true, 1]);

  isDown = false;
  await press('Save');
  expect(state()).toEqual(['new@example.com', false, 0]);
  expect([saved.mock.calls.length, ofPlugin.mock.calls.length, profile.onEditCallback]).toEqual([1, 1, null]);
});

test('only what the customer has changed is saved, and goes along until it has arrived', async () => {
  let isDown = true;
  const calls = fakeServers(() => (isDown ? undefined : [200]));
  const field_data = JSON.stringify({ type: 'birthday', name: 'born', edit: 1, required: 1 });
  localCache.crm_custom_fields = { 1: { field_id: 'born', field_data } };
  Object.assign(auth.user_data.profile, { country: 'gone', born: '2.11.89', city: 'Zürich' });
  const saved = vi.fn();
  profile.editData('', saved);
  await press('Save');
  expect([calls.length, saved.mock.calls.length]).toEqual([0, 1]);

  profile.editData();
  type('city', 'Bern');
  await press('Save');
  type('city', 'Zürich');
  isDown = false;
  await press('Save');
  const sent = calls.map(({ fields }) => Object.entries(fields).filter(([name]) => name.startsWith('data')));
  expect([sent[0], sent.at(-1)]).toEqual([[['data[city]', 'Bern']], [['data[city]', 'Zürich']]]);
});

test('a finger that scrolls takes no dialog away in which something was chosen', () => {
  const field_data = JSON.stringify({ type: 'boolean', name: 'vegan', edit: 1 });
  localCache.crm_custom_fields = { 1: { field_id: 'vegan', field_data } };
  profile.editData(['vegan']);
  const held = () => $('.vrelModal > .holds-its-place').length > 0;
  expect(held()).toBe(false);
  $('[role="switch"]').trigger('click');
  expect(held()).toBe(true);
});

test('the dialog closes when its customer is gone', async () => {
  const onCancel = vi.fn();
  profile.editData('', '', onCancel);
  auth.user = null;
  await vi.advanceTimersByTimeAsync(0);
  auth.user = { uid: 'tom', email: 'tom@example.com' };
  await vi.advanceTimersByTimeAsync(1000);
  expect([drawn(), onCancel.mock.calls.length]).toEqual(['', 1]);
});

test('the dialog waits for the profile, hides a made-up address and suggests the usual country', () => {
  global_settings.appflow_default_country = 'CH';
  auth.isProfileLoaded = false;
  profile.editData(['email', 'country']);
  expect(drawn()).toBe('');
  auth.user_data.profile = { email: 'temporaryuser.x@guests.example' };
  auth.callbacks.userDataLoaded.editData();
  expect([$('[name="email"]').val(), $('select').val()]).toEqual(['', 'CH']);
});

test('whoever closes the account before the profile has come is no longer told of it', async () => {
  auth.isProfileLoaded = false;
  profile.click_profile();
  const patience = press('My Account');
  profile.click_profile();
  await patience;
  expect([$('.popup-classic').length, loader.isShown()]).toEqual([0, false]);
});

test('a photo that is still on its way when Save is pressed stays as it is', async () => {
  const calls = fakeServers();
  auth.user_data.profile.photoURL = 'https://files.example/me.jpg';
  $(profile.click_profile('', true) ?? [])
    .find('[data-designer="photo_container"]')
    .trigger('click');
  await press('Save');
  expect(calls.map(({ fields }) => fields['data[photoURL]'])).toEqual(['https://files.example/me.jpg']);
});
