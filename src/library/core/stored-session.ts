import { storage } from './storage';

/** Tells one login from the next. Empty while nobody is logged in. */
export const storedSession = (): string => storage.get('x-kesto-token1') || storage.get('qk_auth');

/**
 * Whether the page may go on with what is stored. Tabs share the store: another one may have logged out, or somebody else
 * in. A guest may also have opened their link again.
 */
export const lasts = (session: string, person = { hotel, room, username }): boolean =>
  session === storedSession() ||
  (!!storedSession() && Object.entries(person).every(([key, value]) => storage.get(key) === value));

/** Notes who is logged in. The returned function tells later whether they still are, also when the page knows the next. */
export function notePerson(): () => boolean {
  const [session, person] = [storedSession(), { hotel, room, username }];
  return () => lasts(session, person);
}
