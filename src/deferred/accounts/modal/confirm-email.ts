import { auth } from '../../../library/identity/auth';
import { btn } from '../../../library/ui/elements/button';
import { div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { part } from '../../../library/ui/elements/part';
import { icons } from '../../../library/ui/icons/icons';
import { modal } from '../../../library/ui/modal';
import { popup } from '../../../library/ui/popup';
import { toast } from '../../../library/ui/toast';
import type { Values } from '../../forms/definition';
import type { Account } from './account';
import { askWithLoader } from './ask-with-loader';
import { columnsForm } from './form-dialog';
import { accountDialog } from './parts';

/** Takes the code of the mail that confirms an address, or has that mail sent again. */
export function confirmEmailPage({ pages }: Account): void {
  const email = auth.user?.email ?? '';
  const confirmed = (): void => {
    markVerified(email);
    modal.close(dialog, true);
    if (auth.isRealUser()) pages.logged_in();
  };
  const confirm = (values: Values): void => {
    const fields = { email, email_confirm: values.email_confirm.trim() };
    askWithLoader('AppUser/ConfirmEmail', fields, confirmed, 'account_wrong_code');
  };
  const sendAgain = (): void => {
    if (loader.isShown()) return;
    const fields = { email, profile_email: auth.user_data.profile.email };
    askWithLoader('AppUser/SendConfirmationEmail', fields, () => toast.new(label('done'), icons.close, 'wl'));
  };

  const email_confirm = {
    type: 'text',
    edit: true,
    required: true,
    formWidth: '100%',
    label: label('email_confirm_code'),
  };
  const code = columnsForm({ email_confirm }, {}, label('confirm'), confirm);
  code.find('input').attr({ autocomplete: 'one-time-code', autocapitalize: 'off', spellcheck: 'false' });
  const send = btn('button-f-grey kesto-btn-100 kesto-btn-fat', [label('send'), icon('ion-email')], sendAgain);
  const content = div('kesto-account', [
    part('div', 'login_custom_text', {}, label('confirmation_sent')),
    code,
    div('kesto-account-aside', [label('confirmation_not_received'), send.attr('data-designer', 'login_button')]),
  ]);
  const dialog = accountDialog(label('appflow_register_confirm_email'), content, { kind: 'social' });
}

/** Where the link of that mail leads. */
export function confirmEmail(): void {
  const email = getUrlParameter('email') + getDomain();
  const confirmed = (): void => {
    for (const name of ['email_confirm', 'email']) removeUrlParameter(name);
    modal.closeAll();
    popup.classic('', label('email_confirmed'), false, [btn('button-no-bg success', label('close'))]);
    auth.isLoggedIn(() => markVerified(email));
  };
  const fields = { email, email_confirm: getUrlParameter('email_confirm') };
  askWithLoader('AppUser/ConfirmEmail', fields, confirmed, 'account_used_link');
}

/** Somebody else may be signed in at this device. The hosted service stores addresses in small letters. */
function markVerified(email: string): void {
  if (auth.user?.email?.toLowerCase() === email.toLowerCase()) auth.setEmailVerified(true);
}
