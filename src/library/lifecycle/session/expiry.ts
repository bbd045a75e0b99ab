import { storage } from '../../core/storage';
import { firebase } from '../../identity/firebase';
import { btn } from '../../ui/elements/button';
import { popup } from '../../ui/popup';

/** Outlives the logout. Each tab of the browser says so, until somebody has read it or logs in. */
export const STATION_EXPIRED = 'localUser.station_expired';

/** The servers no longer know the session: the app starts again without it. */
export function endExpiredSession(): void {
  const isStation = storage.get('room') === 'station'; // a preview beside it may hear of it first
  if (isStation) storage.set(STATION_EXPIRED, 1);
  firebase.auth.endTemporaryUser(); // the stay is over, and the device may be the room's
  // The record holds what staff have set for this device, which they find again after the next login.
  login.logout(false, false, isStation);
}

/** That start shows the guests' page, on which a kitchen would wait for orders in vain. */
export function tellOfExpiry(): void {
  if (!storage.get(STATION_EXPIRED) || login.qk_auth_setted()) return;
  const signIn = btn('button-no-bg success', label('signIn'), openStaffLogin);
  const read = (): void => storage.delete(STATION_EXPIRED);
  popup.classic(label('station_expired_title'), label('station_expired_text'), true, [signIn], '', '', read);
}

function openStaffLogin(): void {
  if (isDeviceApp) vrel.app.modals.login('manually', true);
  else location.search += location.search ? '&station' : 'station';
}
