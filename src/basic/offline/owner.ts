import type { OfflineTask } from '../../types/request';

const isSession = (): boolean => ['x-kesto-token1', 'qk_auth'].some((key) => vrel.cookie.get(key) !== '');

/**
 * Whoever works on this device now: the person of a session, a registered customer, or '' for any other guest. Nothing
 * while a session's person isn't known.
 */
export function presentOwner(): string | undefined {
  if (isSession()) return vrel.cookie.get('person') || undefined;
  const { auth } = vrel.firebase;
  return auth.isRealUser() ? auth.user?.uid : '';
}

/** The app that gets the work of a guest: in a group that is the member which is shown. A session has an app of its own. */
export const presentHost = (): string | undefined => (isSession() ? undefined : globalThis.pApi_fqdn || fqdn);

/** Whether a task may be sent, shown and deleted now. One of an earlier build belongs to everybody. */
export function kesto_is_own_task({ owner, host }: Pick<OfflineTask, 'owner' | 'host'>): boolean {
  if (host && host !== presentHost()) return false;
  if (owner === '') return !isSession(); // its guest may have signed in since
  return owner === undefined || owner === presentOwner();
}
