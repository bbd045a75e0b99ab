/*
 * Drives two entries of a customer through a server that is down at first, with fake timers to
 * show when each request leaves.
 */
import { expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import { signIn } from '../../../../journeys/support/unit/running-app';

test('customers are entered one after the other, also after one that failed', async () => {
  vi.useFakeTimers();
  const { auth } = vrel.firebase;
  let isDown = true;
  const calls = fakeServers(() => (isDown ? undefined : [200, {}]));
  const entered = () => calls.filter(({ url }) => url.endsWith('/api/AppUser/Insert')).length;
  const saved = vi.fn();
  auth.save_new_user(false, saved);
  expect(calls[0].fields.error_file).toBe('not logged in but save_new_user triggered');

  signIn('mira');
  auth.secrets.set('fbt.mira', 'token');
  auth.save_new_user(true, saved);
  auth.save_new_user(false, saved);
  // The first entry holds the turn through its retries while the second looks again every second.
  // By 10000 ms the first has given up after its fourth try, and the second has made one.
  await vi.advanceTimersByTimeAsync(8999);
  expect([entered(), $('.kesto-loader').length]).toEqual([3, 1]);
  await vi.advanceTimersByTimeAsync(1001);
  expect([entered(), $('.kesto-loader').length]).toEqual([5, 0]);
  isDown = false;
  await vi.advanceTimersByTimeAsync(3000);
  expect([entered(), saved.mock.calls.length]).toEqual([6, 1]);
  vi.useRealTimers();
});
