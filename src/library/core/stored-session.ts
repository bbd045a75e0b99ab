import { storage } from '../../core/storage';

/** Tells one login from the next. Empty while nobody is logged in. */
export const storedSession = (): string => storage.get('x-kesto-token1') || storage.get('qk_auth');

/**
 * Whether the page may go on with what is stored. Tabs share the store: another one may have logged out, or somebody else
 * in. A guest may also have opened their link again.
 */
export const lasts = (session: string): boolean =>
  session === storedSession() ||
  Object.entries({ hotel, room, username }).every(([key, value]) => storage.get(key) === value);
