import { afterEach, expect, test, vi } from 'vitest';

const { requiresAuth } = vrel.play.methods._all;

function signIn(segment?: number) {
  const { auth } = vrel.firebase;
  vi.spyOn(auth, 'isRealUser').mockReturnValue(true);
  auth.user_data.profile = { segments: { [`segment_id_${segment}`]: '1' } };
}

afterEach(() => {
  vi.restoreAllMocks();
  Object.assign(globalThis, { isDeviceApp: false, platform: 'BROWSER' });
});

const BOTH = { enable_device_visibility: 1, device_visibility: 'app,webapp' };

test.each<[name: string, rules: object, where: 'BROWSER' | 'IOS' | 'ANDROID', isHidden: boolean]>([
  ['no list of devices', { enable_device_visibility: '1' }, 'BROWSER', true],
  ['the app only', { ...BOTH, device_visibility: 'app' }, 'BROWSER', true],
  ['the app only', { ...BOTH, device_visibility: 'app' }, 'IOS', false],
  ['one phone system', { ...BOTH, device_visibility_os: 'ios' }, 'ANDROID', true],
  ['one phone system', { ...BOTH, device_visibility_os: 'ios' }, 'IOS', false],
  ['one phone system', { ...BOTH, device_visibility_os: 'ios' }, 'BROWSER', false],
  ['rules that are switched off', { device_visibility: 'app' }, 'BROWSER', false],
])('%s: %j at %s', (_name, rules, where, isHidden) => {
  Object.assign(globalThis, { platform: where, isDeviceApp: where !== 'BROWSER' });
  expect(requiresAuth(JSON.stringify(rules))).toBe(isHidden);
});

/** Whether a guest, a customer of segment 3 and one of segment 5 miss the element. */
test.each<[rules: object, strict: boolean, hidden: boolean[]]>([
  [{ requires_auth: 1 }, false, [true, false, false]],
  [{ requires_auth: '1', segments: '3,7' }, false, [true, false, true]],
  [{ requires_auth: 1, not_segments: '3' }, false, [true, true, false]],
  [{ requires_auth: 2, segments: '3' }, false, [false, false, false]],
  [{ requires_auth: 2, segments: '3' }, true, [true, false, true]],
  [{ requires_auth: 3 }, false, [false, true, true]],
  [{}, true, [false, false, false]],
])('%j, strict: %s', (rules, strict, hidden) => {
  const answers = [undefined, 3, 5].map((segment) => {
    if (segment) signIn(segment);
    return requiresAuth(JSON.stringify(rules), strict);
  });
  expect(answers).toEqual(hidden);
});

test('without rules everybody sees it', () => {
  expect([requiresAuth(''), requiresAuth(null, true), requiresAuth('no JSON')]).toEqual([false, false, false]);
});
