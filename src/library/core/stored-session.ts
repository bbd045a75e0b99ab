import { isAmongApps } from './running-app';
import { storage } from './storage';

/** Tells one login from the next. Empty while nobody is logged in. */
export const storedSession = (): string => storage.get('x-kesto-token1') || storage.get('qk_auth');

/**
 * Whether this host knows the session. In a group a guest of a member's room also visits its start view and other members,
 * as any customer does. All others take their session along wherever their app has moved since the login.
 */
export function isHomeOfSession(host: string): boolean {
  if (app.station_enabled || !isAmongApps()) return true;
  const [home] = storage.get('fqdn').split('.');
  return !home || !host || host.split('.')[0] === home;
}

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
