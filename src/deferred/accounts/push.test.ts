import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fakeServers } from '../../../journeys/support/unit/fake-servers';
import { signIn } from '../../../journeys/support/unit/running-app';
import type { PushService } from '../../types/shell';
import { leaveProfile } from './push';

const { auth, database } = vrel.firebase;

function install(service: PushService) {
  Object.assign(globalThis, { isDeviceApp: true, BuildInfo: { packageName: 'com.vrelhaven.demo' } });
  Object.assign(globalThis, { OneSignalLoaded: true, plugins: { OneSignal: service } });
}

beforeEach(() => {
  vi.useFakeTimers();
  my_player_id = null;
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('a browser gets the id of the device at once', () => {
  const done = vi.fn();
  vrel.plugins.onesignal.enable(done);
  expect([done.mock.calls, my_player_id]).toEqual([[[vrel.tokenizer.createRandomId()]], null]);
});

test.each<[what: string, profile: object | null, id: string, stored?: string]>([
  ['a further device', { PLAYER_ID: 'A;;B' }, 'C', 'A;;B;;C'],
  ['the first device', {}, 'C', 'C'],
  ['a known device', { PLAYER_ID: 'A;;B' }, 'B'],
  ['no subscription', { PLAYER_ID: 'A' }, ''],
  ['a profile that has not arrived', null, 'C'],
])('%s', async (_what, profile, userId, stored) => {
  install({ promptForPushNotificationsWithUserResponse: (go) => go(), getDeviceState: (tell) => tell({ userId }) });
  signIn('mira');
  vrel.storage.set('x-kesto-token1', 'of the room');
  auth.secrets.set('fbt.mira', 'token');
  auth.user_data.profile = profile ?? {};
  auth.isProfileLoaded = !!profile;
  const calls = fakeServers();
  const update = vi.spyOn(database.prototype, 'update').mockImplementation((_path, _values, written) => {
    if (written) written(undefined);
    return undefined;
  });
  const done = vi.fn();
  vrel.plugins.onesignal.enable(done);
  await vi.runOnlyPendingTimersAsync();
  expect(done.mock.calls).toEqual([[userId || null]]);
  expect(update.mock.calls.map(([, values]) => values)).toEqual(stored ? [{ PLAYER_ID: stored }] : []);
  expect(calls.map(({ fields, headers }) => [fields['data[PLAYER_ID]'], headers.Authorization])).toEqual(
    stored ? [[stored, 'Bearer token']] : [],
  );
});

test('nobody waits for ever for user and service, and a late id still counts', () => {
  const [prompt, getIds, done] = [vi.fn(), vi.fn(), vi.fn()];
  install({ promptForPushNotificationsWithUserResponse: prompt, getIds });
  auth.user = null;
  vrel.plugins.onesignal.enable(done);
  vi.advanceTimersByTime(6999);
  expect([getIds.mock.calls.length, done.mock.calls, $isDisturbing]).toEqual([1, [], true]);
  vi.advanceTimersByTime(1);
  prompt.mock.calls[0][0]();
  getIds.mock.calls[1][0]({ userId: 'late' });
  vi.advanceTimersByTime(5000);
  expect([done.mock.calls, my_player_id, $isDisturbing]).toEqual([[[null]], 'late', false]);
});

test('a customer who signs out waits for no service that is silent', async () => {
  install({ promptForPushNotificationsWithUserResponse() {}, getIds() {} });
  const done = vi.fn();
  leaveProfile(done);
  await vi.advanceTimersByTimeAsync(5000);
  expect(done).toHaveBeenCalledOnce();
});
