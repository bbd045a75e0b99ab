import { isWhiteLabelApp } from '../../../library/core/running-app';
import { storage } from '../../../library/core/storage';
import { storedSession } from '../../../library/core/stored-session';
import { modal } from '../../../library/ui/modal';
import type { Unset } from '../../../pure/nothing';
import { isWhiteLabel } from '../../../pure/package-id';
import { plainStore } from '../../../pure/plain-store';
import { textParameter } from '../../../pure/url-parameter';
import { RELOADED } from '../frame/header';
import { previewer } from './previewer';
import { openScanForm } from './scan-form';
import { openTypedForm } from './typed-form';

/** What both forms of the dialog have in common. */
export interface Setting {
  /** The cloud host of the business whose logo and colours it has, if it has any. */
  host: string;
  /** Makes a dialog that has just opened the login dialog. */
  dress(dialog: JQuery): JQuery;
  onCancel?: () => void;
  /** Leads from the scan to the typed form. */
  typeInstead(): void;
}

/**
 * Opens the dialog in which staff and guests of a room log in: "scan" or "manually", else as suits the device. Whoever
 * was logged in no longer is.
 */
export function loginDialog(loginType?: string | Unset, allowClose?: boolean): void {
  const host = isWhiteLabelApp() && whitelabel.connect ? fqdn : '';
  for (const dialog of $('.vrelModal.login-popup, .vrelModal.social')) modal.close($(dialog));
  loader.stop();
  // A logout empties the store, and with it the basket of a guest who only has a look.
  if (storedSession()) endSession();

  const look = isWhiteLabel() ? undefined : previewer;
  look?.takeColours();
  const dress = (dialog: JQuery): JQuery => {
    look?.decorate(dialog);
    return dialog.addClass('social login-popup');
  };
  const typeInstead = (): void => loginDialog('manually', allowClose);
  const setting = { host, dress, onCancel: look?.cancelled, typeInstead };
  if (loginType ? loginType === 'scan' : isDeviceApp) openScanForm(setting);
  else openTypedForm(setting, allowClose === true);
}

/** The basket, the notes that keep it from being ordered twice, and what plug-ins have saved before they sent them to pay. */
const ORDERING = /^(basket$|order\.|KestoSaveState\.)/;

/**
 * A link logs in anew each time that it is opened. A guest is still the same, and goes on with their order; a station
 * without a view, which has reloaded the page for it, must not do so for ever.
 */
function endSession(): void {
  const isSameRoom = storage.get('hotel') === textParameter('h') && storage.get('room') === textParameter('r');
  const keys = plainStore.keys().filter((key) => key === RELOADED || (isSameRoom && ORDERING.test(key)));
  const kept = keys.map((key) => [key, storage.get(key)]);
  login.logout(true, true, true);
  for (const [key, text] of kept) storage.set(key, text);
}
