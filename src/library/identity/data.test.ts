import { beforeEach, expect, test, vi } from 'vitest';

const { data, auth } = vrel.firebase;
const isRealUser = vi.fn(() => false);

beforeEach(() => {
  auth.user = null;
  Object.assign(auth, { isRealUser });
  fqdn = 'eu.harbour.example';
});

test("a customer's data moves to another tree with the registration; messages stay where stations write them", () => {
  expect(data.refs()).toBe(undefined);
  auth.user = { uid: 'mia', email: 'temporaryuser.1@example.com' };
  expect(data.refs()).toMatchObject({
    profiles: 'temp_user_data/profiles/mia',
    messages: 'temp_user_data/messages/mia',
    statistics: data.noAuth_refs().statistics,
  });
  isRealUser.mockReturnValue(true);
  expect(data.refs()).toMatchObject({ orders: 'user_data/orders/mia', messages: 'temp_user_data/messages/mia' });
});

test('statistics belong to the white-label app, or to the cloud host of any other', () => {
  expect(data.noAuth_refs()).toEqual({ statistics: 'statistics/com_vrelhaven_demo' });
  vrel.app.not_whitelabel = true;
  expect(data.noAuth_refs()).toEqual({ statistics: 'statistics/eu_harbour_example' });
});

test.each([
  ['a:::b', { a: { b: 5 } }, undefined, 5, false],
  ['a:::x', { a: { b: 5 } }, 0, 0, true],
  ['a:::x:::b', { a: { b: 5 } }, undefined, 5, true],
  ['a', {}, undefined, undefined, true],
  ['a', { a: 0 }, 1, 0, false],
])('finds %s in %j', (path, values, fallback, FOUND, BREAK) => {
  expect(data.helpers.getDeepValue(path, values, fallback)).toEqual({ FOUND, BREAK });
});
