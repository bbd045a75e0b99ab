import { auth } from '../../../library/identity/auth';
import { btn } from '../../../library/ui/elements/button';
import { input } from '../../../library/ui/elements/controls/input';
import { part } from '../../../library/ui/elements/part';
import { modal } from '../../../library/ui/modal';
import { popup } from '../../../library/ui/popup';
import { toast } from '../../../library/ui/toast';
import type { Values } from '../../forms/definition';
import { BY_PASSWORD, signIn } from '../sign-in/authenticate';
import { askWithLoader } from './ask-with-loader';
import { openAccountForm } from './form-dialog';
import { accountDialog, FOR_ADDRESS, field, form, setBackground, submitButton } from './parts';

/** The hosted service takes no shorter one. */
export const SHORTEST_PASSWORD = 6;

/** Has the platform mail a link to a new password. A password that is only to be changed goes the same way. */
export function forgotPasswordPage(): void {
  const address = field('email', 'text', 'kesto-icon-email', 'your_email', FOR_ADDRESS);
  const submit = (): void => {
    const email = String(address.find('input').val()).replace(/\s/g, '');
    if (email)
      askWithLoader('AppUser/ResetPassword', { email: email + getDomain() }, tellOfMail, 'auth/user-not-found');
    else toast.new(label('please_enter_your_email_address'), icon.danger, 'danger');
  };
  const tellOfMail = (): void => {
    const close = btn('button-no-bg success', label('close'), () => modal.close(dialog));
    popup.classic('', label('please_reset_email'), false, [close]);
  };

  const content = part('div', 'login_container', { class: 'kesto-account' }, [
    part('div', 'login_custom_text', {}, label('reset_pass_text')),
    form([address, part('div', 'register_placeholder'), submitButton(label('reset'))], submit),
  ]);
  const look = { fullscreen_desktop: true, kind: 'reset-pass' };
  const dialog = accountDialog(label('account_forgot_password'), content, look);
  setBackground(dialog, global_settings.appflow_forgot_background_img);
}

/** Where that link leads. */
export function resetPassword(): void {
  const [oob, email] = ['oob', 'email'].map((name) => String(getUrlParameter(name)));
  const column = { type: 'password', edit: true, required: true, formWidth: '100%' };
  const columns = {
    password: { ...column, label: label('your_password'), helper: label('password_desc'), show_helper: true },
    confirm_password: { ...column, label: label('account_confirm_password') },
  };
  const submit = ({ password: pass, confirm_password }: Values): void => {
    const fields = { email: email + getDomain(), pass, oob };
    if (pass !== confirm_password) popup.unknown_error('password_confirm_error');
    else if (pass.length < SHORTEST_PASSWORD) popup.unknown_error('auth/weak-password');
    else askWithLoader('AppUser/SetPassword', fields, () => enter(email, pass), 'account_used_link');
  };
  const dialog = openAccountForm(label('account_reset_password'), columns, {}, { button: label('reset'), submit });

  // Password managers must know whose password it is, and that it is a new one.
  dialog.find('[type="password"]').attr('autocomplete', 'new-password');
  const username = input('username', 'text', email, { autocomplete: 'username' }, '', 'displayNone');
  // So must people: somebody may have sent them the link of another account.
  dialog.find('form').prepend(username, $('<p class="text-center">').text(email));
}

/** Whoever is there already stays, also a guest with orders. */
function enter(email: string, pass: string): void {
  for (const name of ['oob', 'email']) removeUrlParameter(name);
  modal.closeAll();
  auth.isLoggedIn('', () => signIn({ provider: BY_PASSWORD, args: { email, pass }, account: 'existing' }));
}
