import { expect, test, vi } from 'vitest';
import { popupText, press, type, withMira } from '../../../../../journeys/support/unit/account';
import { fakeServers } from '../../../../../journeys/support/unit/fake-servers';
import type { Attempt } from '../../sign-in/authenticate';
import type { Account } from '../account';
import { registerPage } from '.';

withMira();

/** The page of an account whose sign-ups succeed at once. */
function open(settings: object = {}) {
  global_settings = settings;
  const account = {
    container: $('<div>').appendTo(document.body),
    attempt: vi.fn(({ hook }: Attempt) => hook?.[1]()),
    finishSignIn: vi.fn((after: () => void) => after()),
  };
  registerPage(account as unknown as Account);
  type('fullname', ' Noa ');
  type('email', 'noa @example.com');
  return account;
}

const title = () => $('[data-designer="login_title"]').text();

test.each<[settings: object, complaint: string]>([
  [{ appflow_register_phoneNumber: '1', appflow_register_city: 1 }, 'Missing Phone number'],
  [{ appflow_register_phoneNumber: 2 }, ''],
  [{ appflow_register_phoneNumber: 1, appflow_disable_phoneNumber: 1 }, ''],
])('with %j the first step says "%s"', async (settings, complaint) => {
  open(settings);
  await press('Next');
  expect([$('.vrel-form-error').text(), title()]).toEqual([complaint, complaint ? 'Register' : 'Password']);
});

test('a postcode from abroad is taken as it was typed', async () => {
  open({ appflow_register_plz: 1 });
  type('plz', 'SW1A 1AA');
  await press('Next');
  expect(title()).toBe('Password');
});

test('terms and a long enough password come before any request, and the way back keeps the own title', async () => {
  const { attempt } = open({ appflow_register_title: '{"en":"Join us"}' });
  await press('Next');
  type('password', '12345');
  await press('Register');
  expect(popupText()).toBe('Please accept the Terms and Conditions.');
  $(':checkbox')[0].click();
  await press('Register');
  expect(popupText()).toContain('At least 6 characters');
  $('[data-designer="register_back_btn"]').trigger('click');
  expect([title(), attempt.mock.calls]).toEqual(['Join us', []]);
});

test('a tap that slips from the form to the bar asks before it takes away what was typed', async () => {
  vrel.play.methods.bars._all.modal('', open().container, 'profile');
  const leave = vi.fn();
  const entry = $('<div class="kesto-element-bars-entry">').appendTo(document.body).on('click', leave);
  entry[0].click();
  await press('Cancel');
  entry[0].click();
  expect(leave).not.toHaveBeenCalled();
  await press('Yes');
  expect(leave).toHaveBeenCalledOnce();
});

test('what the business asks in one line has its label inside, like the other fields', () => {
  const asked = { new: 1, enable_register_page: 1 };
  localCache.crm_custom_fields = {
    1: { field_id: 'allergies', field_data: { ...asked, type: 'text', name: 'Allergies' } },
    2: {
      field_id: 'place',
      field_data: { ...asked, type: 'select', name: 'Place', allowEmpty: 1, values: { w: 'Window' } },
    },
    3: { field_id: 'size', field_data: { ...asked, type: 'select', name: 'Size', values: { s: 'Small' } } },
    4: { field_id: 'car', field_data: { ...asked, type: 'text', name: 'Car', helper: { en: 'For the gate' } } },
  };
  open();
  const own = $('.kesto-account-own-fields');
  // Nobody at a shared tablet is offered what the last guest has typed.
  expect(own.find('input[placeholder="Allergies"]').attr('autocomplete')).toBe('off');
  expect(
    own
      .find('select')
      .get()
      .map((list) => $(list).children().first().text()),
  ).toEqual(['Place', 'Small']);
  expect(own.find('.vrel-form-label').text()).toBe('SizeCar');
  expect(own.find('[aria-label="Help"]')).toHaveLength(1);
});

test('when the profile could not be saved, a second press repeats only that', async () => {
  let isDown = true;
  const calls = fakeServers(() => (isDown ? undefined : [200]));
  const welcome = vi.fn();
  window.$KESTO_REGISTER_BOTTOM_BAR_AFTER_REGISTER_ACTION = { welcome };
  window.$KESTO_REGISTER_BOTTOM_BAR_REGISTER_FORM = {
    club: { fn: (block) => block.text('42'), collectFn: (block) => block.text() },
  };
  const { attempt, finishSignIn } = open({ appflow_default_country: 'CH', appflow_register_confirm_email: 1 });
  await press('Next');
  type('password', '123456');
  $(':checkbox')[0].click();
  await press('Register');
  expect(finishSignIn).not.toHaveBeenCalled();

  isDown = false;
  calls.length = 0;
  await press('Register');
  expect(attempt.mock.calls).toMatchObject([[{ args: { email: 'noa@example.com', pass: '123456' }, account: 'new' }]]);
  expect(calls.map(({ fields }) => fields)).toMatchObject([
    { 'data[displayName]': ' Noa ', 'data[country]': 'CH', 'data[params][club]': '42' },
    { email: `noa@example.com${getDomain()}` },
  ]);
  expect(welcome).toHaveBeenCalledOnce();
});

test("a plug-in's own form takes the place of the login", () => {
  const account = { container: $('<div>Login</div>').appendTo(document.body) } as unknown as Account;
  const fn = (_dialog: JQuery, place: JQuery) => void place.append('<p>Join the club</p>');
  const later = { fn: vi.fn(), condition: vi.fn() };
  window.$KESTO_REGISTER_OWN_REGISTER_FORM = { club: { fn, condition: () => true }, later };
  registerPage(account);
  expect(later.condition).not.toHaveBeenCalled();
  window.$KESTO_REGISTER_OWN_REGISTER_FORM = {};
  expect([account.container.text(), account.container.next().text()]).toEqual(['', 'Join the club']);
});
