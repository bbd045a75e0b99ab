import { auth } from '../../library/identity/auth';
import { parseJson } from '../../pure/json';
import { hasOwn } from '../../pure/own';
import { hasName } from '../../pure/rows/customer';
import type { CustomerProfile } from '../../types/customer';

const NAME = 'typed_profile';

/** Keeps what was typed for a new account: the page may go, or the servers fail, before its profile is saved. */
export function keepTyped(profile: CustomerProfile): void {
  auth.secrets.set(NAME, JSON.stringify(profile));
}

/** What was typed for this customer, and their profile lacks. One with a name has been saved. */
export function typedButUnsaved(profile: CustomerProfile): CustomerProfile {
  const typed: CustomerProfile = parseJson(auth.secrets.get(NAME));
  if (typed.email?.toLowerCase() !== fixEmailDomain(auth.user?.email).toLowerCase()) return {};
  if (hasName(profile)) {
    auth.secrets.forget([NAME]);
    return {};
  }
  const { displayName: _, ...known } = profile;
  return Object.fromEntries(Object.entries(typed).filter(([name]) => !hasOwn(known, name)));
}
