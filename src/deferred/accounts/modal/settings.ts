import { auth } from '../../../library/identity/auth';
import { ask } from '../../../library/server/ask';
import { div } from '../../../library/ui/elements/element';
import { askFirst } from '../../../library/ui/modal/templates/messages';
import { showFailedRequest } from '../../../pure/failed-request';
import { isOn } from '../../../pure/flag';
import { leadToBeta } from '../../../pure/hidden-door';
import { closeWithCustomer } from '../profile/edit';
import type { Account } from './account';
import { askToLogOut, logOut } from './logout';
import { accountDialog, row } from './parts';

/** What a customer does seldom, in a dialog of its own. */
export function settingsPage({ pages }: Account): void {
  const { phone_auth_enabled, appflow_disable_password_change, appflow_allow_delete_account } = global_settings;
  const signsInByPhone = isOn(phone_auth_enabled) && vrel.plugins.hasPlugin('phone_auth');
  const mayChangePassword = !signsInByPhone && !isOn(appflow_disable_password_change);
  // The app stores demand it of every installed app.
  const mayDelete = isOn(appflow_allow_delete_account) || isDeviceApp;

  const rows = div('kesto-account', [
    mayChangePassword &&
      row('profile_data', 'kesto-icon-admin-user', label('change_password'), () => pages.changePassword()),
    row('logout', 'kesto-icon-close', label('logout'), askToLogOut),
    mayDelete && row('logout', 'kesto-icon-trash', label('bottom_bar_delete_account'), askToDelete),
  ]);
  const dialog = accountDialog(label('settings'), rows);
  closeWithCustomer(dialog);
  leadToBeta(dialog.find('.vrelModal-header'));
}

function askToDelete(): void {
  const asked = auth.user?.uid;
  const remove = (): void => {
    if (auth.user?.uid !== asked) return; // in another tab the next customer has come
    loader.start();
    ask({
      target: 'AppUser/Delete',
      // With the tokens of a room's or a station's session the platform wouldn't know whose account is meant.
      auth: 'FIREBASE',
      outlivesLogin: true, // the hosted service may be the first to tell that the account is gone
      answered: () => logOut(() => location.reload()),
      failed: showFailedRequest, // else a failure of the platform's database passes without a word
    });
  };
  askFirst(remove, { text: label('bottom_bar_delete_account_text'), yes: label('delete') });
}
