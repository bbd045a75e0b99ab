import { escapeHtml } from '../../../pure/escape-html';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { customerName, hasSocialAccount } from '../../../pure/rows/customer';

/** Sign-in services by their id, and what the hosted service's client calls them. */
const PROVIDERS = {
  'google.com': 'GoogleAuthProvider',
  'facebook.com': 'FacebookAuthProvider',
  'twitter.com': 'TwitterAuthProvider',
};

/** How the customer is shown, and by which services they sign in. */
export const display = {
  getByDomain(domain: string, what?: string | Unset): string | undefined {
    return !what || what === 'provider' ? own(PROVIDERS as Record<string, string>, domain) : undefined;
  },

  /** For plug-ins. */
  isUserOnlyEmail(): boolean {
    return !hasSocialAccount(vrel.firebase.auth.user);
  },

  has(providerId: string): boolean {
    return !!vrel.firebase.auth.user?.providerData?.some((account) => account?.providerId === providerId);
  },

  /**
   * The name to show. With a note the answer is markup, and asks people to check a name that they never gave. On
   * request only whether there is a name.
   */
  getName(withNote = false, returnHasName = false): string | boolean {
    const name = customerName(vrel.firebase.auth.user);
    if (returnHasName) return !!name;
    if (name) return withNote ? escapeHtml(name) : name;
    const [shown, note] = username ? [username, 'is_this_your_name?'] : [label('no_name'), 'update_your_name'];
    return withNote ? `${escapeHtml(shown)} <u class="f-10">${label(note)}</u>` : shown;
  },

  getPhoto(): string {
    const chosen = vrel.firebase.auth.user?.photoURL || global_settings.appflow_default_profile_pic;
    return chosen || `${$basedir}media/image/noprofile3.png?v2`;
  },
};
