import type { Id } from '../../types/content';
import type { CustomerIdentity, CustomerProfile } from '../../types/customer';
import { isOn } from '../flag';

/** The mail address of every temporary user begins with it. */
export const TEMPORARY = 'temporaryuser.';

/** Nobody reads what is sent to such an address. */
export function isTemporaryAddress(email: string | null | undefined): boolean {
  return !!email?.includes(TEMPORARY);
}

/** Temporary users order without an account of their own. */
export function isRegistered(user: CustomerIdentity): boolean {
  return !user.isNewFakeSystem && !isTemporaryAddress(user.email);
}

/** Whether the customer signs in through somebody else's service, and not only by password. */
export function hasSocialAccount(user: CustomerIdentity | null): boolean {
  return !!user?.providerData?.some((account) => account && account.providerId !== 'password');
}

/** That of a temporary user doesn't count: the app made it up. */
export function hasPassword(user: CustomerIdentity | null): boolean {
  return !!user && isRegistered(user) && !!user.providerData?.some((account) => account?.providerId === 'password');
}

/** The name that the customer gave, to us or to the service that they sign in by. */
export function customerName(user: CustomerIdentity | null): string | undefined {
  if (user?.displayName && user.displayName !== 'No name') return user.displayName;
  return (hasSocialAccount(user) && user?.providerData?.[0]?.displayName) || undefined;
}

/** An empty name is one that the customer has taken out. */
export const hasName = ({ displayName }: CustomerProfile): boolean => (displayName ?? 'No name') !== 'No name';

/** Segments are the groups into which a business sorts its customers. */
export function isInSegment({ segments }: CustomerProfile, id: Id): boolean {
  return isOn(segments?.[`segment_id_${id}`]);
}

const pushIdsIn = ({ PLAYER_ID }: CustomerProfile): string[] => (PLAYER_ID ? String(PLAYER_ID).split(';;') : []);

/** The push ids of a customer's devices with one more at the end; nothing when there is none to add. */
export function withPushId(profile: CustomerProfile, id: string | null): string | undefined {
  const known = pushIdsIn(profile);
  return id && !known.includes(id) ? [...known, id].join(';;') : undefined;
}

/** The same without one of them; nothing when it isn't there. */
export function withoutPushId(profile: CustomerProfile, id: string | null): string | undefined {
  const known = pushIdsIn(profile);
  return id && known.includes(id) ? known.filter((other) => other !== id).join(';;') : undefined;
}
