import { follow } from '../../../library/content/view/follow';
import { getText } from '../../../library/core/get-text';
import { auth } from '../../../library/identity/auth';
import { firebase } from '../../../library/identity/firebase';
import { asButton } from '../../../library/ui/elements/as-button';
import { attr, div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { img } from '../../../library/ui/elements/img';
import { part } from '../../../library/ui/elements/part';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { eachRegistered } from '../../../pure/registry';
import { customerName } from '../../../pure/rows/customer';
import { safeUrl } from '../../../pure/safe-url';
import type { ProfileEntry } from '../../../types/registries';
import { nav } from '../../ui/navigation/nav';
import { whenRemoved } from '../../ui/when-removed';
import { editPicture } from '../profile/edit';
import type { Account } from './account';
import { row, setBackground, setTitle } from './parts';

/** The customer's name and photo, and a row for all that they can do with their account. */
export function signedInPage(account: Account, callback?: (() => void) | Unset): void {
  const { container, dialog, pages } = account;
  // A sign-in that couldn't be left has hidden it.
  dialog?.find('.vrelModal-button-close').css('opacity', 1).removeClass('vHidden');
  setBackground(dialog?.removeClass('vrel-modal-full') as typeof dialog);
  container.empty().attr('data-designer', 'logged_in_container').append(portrait(account));

  if (kesto_is_profile_edit_allowed())
    container.append(row('profile', 'kesto-icon-edit2', label('my_profile'), () => pages.editProfile()));
  if (isOn(global_settings.appflow_register_confirm_email)) container.append(addressRow(account));
  container.append(row('settings', 'kesto-icon-advanced', label('settings_privacy'), () => pages.settings()));
  if (isOn(global_settings.mod_manage_cc))
    container.append(
      row('profile_data', 'kesto-icon-creditcard', label('payment_methods'), () => pages.credit_cards.manage()),
    );
  eachRegistered('$KESTO_EXTEND_PROFILE_PAGE', (entry, name) => addPluginRow(container, name, entry));
  if (callback) callback();
}

/** Photo and title follow the profile: the account itself learns of another device's change only at the next start. */
function portrait({ dialog, pages }: Account): JQuery {
  const frame = part('div', 'photo_container');
  const stop = follow(auth, ({ user, user_data: { profile } }) => {
    if (!user) return;
    const name = customerName({ ...user, displayName: profile.displayName }) ?? customerName(user);
    setTitle(dialog, name ?? fixEmailDomain(user.email));
    const photo = safeUrl(profile.photoURL) || safeUrl(auth.helpers.getPhoto());
    if (frame.children('img').attr('src') === photo) return;
    frame.children('img').remove();
    frame.prepend(attr(img(photo), { designer: 'photo' }));
  });
  whenRemoved(frame, stop);
  if (kesto_is_profile_edit_allowed()) {
    asButton(frame).attr('aria-label', label('account_edit_photo'));
    frame.append(div('kesto-account-camera', icon('ion-camera')));
    frame.on('click', () => editPicture(() => pages.logged_in()));
  }
  return part('div', 'profile_photo_container', {}, frame);
}

function addressRow(account: Account): JQuery {
  const [name, symbol] = ['email_confirmed', 'kesto-icon-email2'];
  if (auth.isEmailVerified()) return row(name, symbol, label('account_verified')).append(icon('ion-checkmark'));
  const open = row(name, symbol, label('account_not_verified'), () => account.pages.confirmEmail());
  // The link may have been opened on another device. The account learns of it only when it is loaded again.
  const loaded = (): void => void (auth.isEmailVerified() && open.replaceWith(addressRow(account)));
  const { currentUser } = firebase.init().auth();
  currentUser?.reload().then(loaded, () => {});
  return open;
}

function addPluginRow(container: JQuery, name: string, entry: ProfileEntry): void {
  if (entry.condition && entry.condition() !== true) return;
  const added = nav(
    entry.image || (entry.icon && `${entry.icon} custom`),
    getText(entry.title),
    name,
    '',
    !!entry.image,
  );
  const colour = global_settings.bottom_bar_modal_color ?? '';
  // The app's own icons take their colour from their background.
  added.children('i').css(String(entry.icon).includes('kesto-icon') ? 'background-color' : 'color', colour);
  container.append(added.on('click', () => entry.clickFunction(added)));
  if (entry.onLoad) entry.onLoad();
}
