import { storage } from '../../../library/core/storage';
import { storedSession } from '../../../library/core/stored-session';
import { auth } from '../../../library/identity/auth';
import { bringHome, takeOverStored } from '../../../library/ordering/basket/store';
import { plainStore } from '../../../pure/plain-store';
import { RELOADED } from '../frame/header';

/** The basket, the notes that keep it from being ordered twice, and what plug-ins have saved before they sent them to pay. */
const ORDERING = /^(basket$|order\.|KestoSaveState\.)/;

/**
 * Ends the session that the next login replaces, or what a table's code has left of it. A guest who has opened their
 * link again is still the same, and goes on with their order; a station without a view, which has reloaded the page for
 * it, must not do so for ever.
 */
export function endEarlierSession(isSamePerson = false, host = ''): void {
  if (!storedSession() && !storage.get('lastLogin')) return;
  const keys = plainStore.keys().filter((key) => key === RELOADED || (isSamePerson && ORDERING.test(key)));
  const kept = keys.map((key) => [key, storage.get(key)]);
  login.logout(true, true, true);
  for (const [key, text] of kept) storage.set(key, text);
  if (isSamePerson) {
    bringHome(host);
    return;
  }
  auth.endTemporaryUser();
  takeOverStored(); // the page lives on, with the tray of the last guest
}
