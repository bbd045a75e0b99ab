import { storage } from '../../../library/core/storage';
import { auth } from '../../../library/identity/auth';
import { askFirst } from '../../../library/ui/modal/templates/messages';
import { popup } from '../../../library/ui/popup';
import { getData } from '../live-data';

export function askToLogOut(): void {
  askFirst(() => logOut(), { text: label('logout_text'), yes: label('logout') });
}

/** An account that is open closes its upper dialogs and shows the login by itself. A failure is shown. */
export function logOut(done?: () => void): void {
  loader.start();
  auth.logout(
    () => {
      loader.stop();
      storage.delete('localUser.user_data');
      done?.();
    },
    () => {
      getData(); // the profile gets this phone back
      popup.unknown_error();
    },
  );
}
