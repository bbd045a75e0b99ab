import { appId } from '../../../library/core/running-app';
import { auth } from '../../../library/identity/auth';
import { ask } from '../../../library/server/ask';
import { asButton } from '../../../library/ui/elements/as-button';
import { newElement } from '../../../library/ui/elements/element';
import { part } from '../../../library/ui/elements/part';
import { eachListed } from '../../../pure/each-listed';
import { isOn } from '../../../pure/flag';
import { customerName } from '../../../pure/rows/customer';
import { guarded } from '../../../pure/run-all';
import type { CustomerProfile } from '../../../types/customer';
import type { SocialProvider } from '../../../types/registries';
import { BY_PASSWORD, signIn } from '../sign-in/authenticate';
import { updateProfile } from '../update-profile';
import type { Account } from './account';

/** What a sign-in needs of the dialog that it stands in. */
type Host = Pick<Account, 'attempt' | 'finishSignIn'>;

/** Plug-ins may put the providers on a page of their own. */
const ELSEWHERE: Host = { attempt: signIn, finishSignIn: () => vrel.play.methods.bars.profile.click_profile() };

const APPLE_SCOPES = { fullName: 0, email: 1 };

/** Such a sign-in makes an account for whoever has none. */
export function mayOfferProviders(): boolean {
  return !isOn(global_settings.appflow_disable_register) && !isOn(global_settings.appflow_disable_social);
}

/** The services of others by which customers may sign in. Plug-ins add theirs, or replace ours. */
export function providers(host = ELSEWHERE): Record<string, SocialProvider> {
  return {
    Twitter: {
      provider: 'TwitterAuthProvider',
      icon: icon.twitter,
      color: 'button-twitter',
      condition: () => !!global_settings.twitter_app_id,
    },
    Apple: {
      provider: 'apple.com',
      icon: 'fa fa-apple',
      color: 'button-new-dark',
      condition: mayOfferApple,
      click: () => signInWithApple(host),
    },
    ...window.$KESTO_REGISTER_SOCIAL_AUTH,
  };
}

export function appendProviders(container: JQuery, host = ELSEWHERE): void {
  const block = part('div', 'social_network_container', { class: 'kesto-account-providers' });
  eachListed(providers(host), 'the ways to sign in', (entry, name) => {
    if (!isOffered(entry)) return;
    // An icon is cut out of its background, so the colour needs an element of its own.
    const symbol = part(
      'span',
      `social_provider_icon_${name}`,
      { class: entry.color },
      newElement('i', '', entry.icon),
    );
    const button = part('div', `social_provider_container_${name}`, {}, [symbol, newElement('span').text(name)]);
    block.append(
      asButton(button).on('click', () => {
        if (entry.click) entry.click();
        else
          host.attempt({ provider: entry.provider, hook: ['showProfile', () => saveAndFinish(host, toldProfile())] });
      }),
    );
  });
  container.append(block);
}

const isOffered = (entry: SocialProvider): boolean => !!guarded(() => !entry.condition || entry.condition() === true);

/** Apple wants its sign-in beside that of any other service. */
function mayOfferApple(): boolean {
  if (isOn(global_settings.social_auth_apple_disable) || !isDeviceApp || platform !== 'IOS') return false;
  if (!globalThis.cordova?.plugins?.SignInWithApple) return false;
  return (
    vrel.plugins.hasPlugin('social_auth_apple') ||
    Object.values(window.$KESTO_REGISTER_SOCIAL_AUTH ?? {}).some(isOffered)
  );
}

/** The platform trades Apple's proof for the address and password of an account of ours. */
function signInWithApple(host: Host): void {
  const trade = ({ identityToken, user }: { identityToken: string; user: string }): void => {
    loader.start();
    ask({
      to: 'plugin',
      target: 'social_auth_apple/jwt',
      fields: { key: identityToken, u: user, m: appId() },
      answered(reply) {
        loader.stop();
        const { e: email, p: pass } = reply ?? {};
        if (!email) return;
        const save = (): void => saveAndFinish(host, { email });
        host.attempt({ provider: BY_PASSWORD, args: { email, pass }, hook: ['FirstTimeRegistered', save] });
      },
    });
  };
  globalThis.cordova?.plugins?.SignInWithApple?.signin(
    { requestedScopes: Object.values(APPLE_SCOPES) },
    trade,
    () => {},
  );
}

/** What the other service has told of the customer. What it hasn't leaves the profile as it is. */
function toldProfile(): CustomerProfile {
  const [displayName, email] = [customerName(auth.user), fixEmailDomain(auth.user?.email)];
  return { ...(displayName && { displayName }), ...(email && { email }) };
}

function saveAndFinish(host: Host, values: CustomerProfile): void {
  updateProfile(values, true, () => host.finishSignIn());
}
