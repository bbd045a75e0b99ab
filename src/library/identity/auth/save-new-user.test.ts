import { expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/fake-servers';

test('customers are entered one after the other, also after one that failed', async () => {
  vi.useFakeTimers();
  const { auth } = vrel.firebase;
  const log = vi.fn();
  Object.assign(vrel.errorHandler, { log });
  const saved = vi.fn();
  auth.save_new_user(false, saved);
  expect(log).toHaveBeenCalledWith('save_new_user', 'not logged in but save_new_user triggered', 24, 'trace');

  auth.user = { uid: 'mira', email: 'mira@example.com' };
  Object.assign(auth, { isRealUser: () => true, getToken: (callback: (token: string) => void) => callback('token') });
  let isDown = true;
  const calls = fakeServers(() => (isDown ? undefined : [200, {}]));
  const entered = () => calls.filter(({ url }) => url.endsWith('/api/AppUser/Insert')).length;
  auth.save_new_user(true, saved);
  auth.save_new_user(false, saved);
  await vi.advanceTimersByTimeAsync(8999);
  expect([entered(), $('.kesto-loader').length]).toEqual([3, 1]);
  await vi.advanceTimersByTimeAsync(1001);
  expect([entered(), $('.kesto-loader').length]).toEqual([5, 0]);
  isDown = false;
  await vi.advanceTimersByTimeAsync(3000);
  expect([entered(), saved.mock.calls.length]).toEqual([6, 1]);
  vi.useRealTimers();
});
