import { tabStore } from '../../../pure/plain-store';
import { btn } from '../../ui/elements/button';
import { popup } from '../../ui/popup';

const WAS_STATION = 'station-expired';

/** The servers no longer know the session: the app starts again without it. */
export function endExpiredSession(): void {
  if (app.station_enabled) tabStore.set(WAS_STATION, '1');
  // The record holds what staff have set for this device, which they find again after the next login.
  login.logout(false, false, app.station_enabled);
}

/** That start shows the guests' page, on which a kitchen would wait for orders in vain. */
export function tellOfExpiry(): void {
  if (!tabStore.get(WAS_STATION)) return;
  tabStore.delete(WAS_STATION);
  if (login.qk_auth_setted()) return;
  const signIn = btn('button-no-bg success', label('signIn'), openStaffLogin);
  popup.classic(label('station_expired_title'), label('station_expired_text'), true, [signIn]);
}

function openStaffLogin(): void {
  if (isDeviceApp) vrel.app.modals.login('manually', true);
  else location.search += location.search ? '&station' : 'station';
}
