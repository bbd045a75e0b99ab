import { isWhiteLabelApp } from '../../../library/core/running-app';
import { storedSession } from '../../../library/core/stored-session';
import { modal } from '../../../library/ui/modal';
import type { Unset } from '../../../pure/nothing';
import { isWhiteLabel } from '../../../pure/package-id';
import { endEarlierSession } from './earlier-session';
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
 * Opens the dialog in which staff and guests of a room log in: "scan" or "manually", else as suits the device. In a
 * running app that ends the session; else it lasts until the servers have taken the next login.
 */
export function loginDialog(loginType?: string | Unset, allowClose?: boolean): void {
  const host = isWhiteLabelApp() && whitelabel.connect ? fqdn : '';
  for (const dialog of $('.vrelModal.login-popup, .vrelModal.social')) modal.close($(dialog));
  loader.stop();
  // Whoever can't close it has left their place for the next. What a table's code has left of their session waits for
  // the login: it may be theirs. At a start, a link may hold a login that was made up.
  if (storedSession() && app.init.finished && allowClose !== true) endEarlierSession();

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
