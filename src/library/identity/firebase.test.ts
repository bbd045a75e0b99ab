import { expect, test, vi } from 'vitest';

const { firebase } = vrel;

test('whoever waits for a customer is called once', () => {
  vi.useFakeTimers();
  const [waiting, late] = [vi.fn(), vi.fn()];
  firebase.ready(waiting);
  vi.advanceTimersByTime(5000);
  expect(waiting).not.toHaveBeenCalled();
  firebase.auth.user = { uid: 'mia', email: '' };
  firebase.ready(late);
  expect(late).toHaveBeenCalledTimes(1);
  vi.advanceTimersByTime(5000);
  expect(waiting).toHaveBeenCalledTimes(1);
  vi.useRealTimers();
});

test('the device remembers things of its customer', () => {
  firebase.local.new('city', 'Basel');
  firebase.local.new('zip', 4051);
  firebase.local.save();
  expect(firebase.local.get()).toEqual({ city: 'Basel', zip: 4051 });
  vrel.storage.set('localUser.user_data', 'broken');
  expect(firebase.local.get()).toEqual({});
});

test('one-off paths are new each time; the path of the app is the same on all its devices', () => {
  expect(firebase.getUniqueRefLink()).toMatch(/^testdata\/\w{10}\/\w{30}\/\w{10}$/);
  expect(firebase.getUniqueRefLink()).not.toBe(firebase.getUniqueRefLink());
  fqdn = 'eu.harbour.example';
  expect(firebase.getUniqueDomainLink()).toBe('testdata/eu_harbour_example');
});
