import { expect, test, vi } from 'vitest';
import { fakeServers } from '../../../../journeys/support/unit/fake-servers';
import { appendProviders } from './social';

const fails = () => {
  throw new Error('no service');
};
const signin = (_wishes: object, done: (proof: object) => void) => done({ identityToken: 'proof', user: 'u1' });
const IPHONE = { isDeviceApp: true, platform: 'IOS', cordova: { plugins: { SignInWithApple: { signin } } } };
const OTHER = { $KESTO_REGISTER_SOCIAL_AUTH: { Google: { provider: 'GoogleAuthProvider' } } };
const FAILING = { $KESTO_REGISTER_SOCIAL_AUTH: { ...OTHER.$KESTO_REGISTER_SOCIAL_AUTH, X: { condition: fails } } };
const BROWSER = { isDeviceApp: false, global_settings: {}, $KESTO_REGISTER_SOCIAL_AUTH: undefined };

function offered(page: object, attempt = vi.fn()): JQuery {
  Object.assign(globalThis, BROWSER, page);
  const container = $('<div>');
  appendProviders(container, { attempt, finishSignIn() {} });
  return container.find('[role=button]');
}

test.each([
  ['a browser', OTHER, 'Google'],
  ['a browser with a plug-in that fails', FAILING, 'Google'],
  ['an app with an id at the network', { global_settings: { twitter_app_id: 1 } }, 'Twitter'],
  ['an iPhone without other services', IPHONE, ''],
  ['an iPhone with one', { ...IPHONE, ...OTHER }, 'AppleGoogle'],
  ['one whose owner says no', { ...IPHONE, ...OTHER, global_settings: { social_auth_apple_disable: '1' } }, 'Google'],
])('what %s offers', (_, page, names) => expect(offered(page).text()).toBe(names));

test('Apple’s proof is traded for an account of ours', async () => {
  const calls = fakeServers(() => [200, { e: 'a@example.com', p: 'secret' }]);
  const attempt = vi.fn();
  vi.stubGlobal('fqdn', 'demo.vrelhaven.example');
  const apple = offered({ ...IPHONE, ...OTHER }, attempt).first();
  isDeviceApp = false;
  apple.trigger('click');
  await expect.poll(() => attempt.mock.lastCall?.[0].args).toEqual({ email: 'a@example.com', pass: 'secret' });
  expect(calls[0].url).toContain('kestoin/social_auth_apple/cloud/jwt');
  expect(calls[0].fields).toMatchObject({ key: 'proof', u: 'u1', m: 'com.vrelhaven.demo' });
});
