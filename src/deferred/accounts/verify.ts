import { auth } from '../../library/identity/auth';
import { ask } from '../../library/server/ask';
import { icons } from '../../library/ui/icons/icons';
import { popup } from '../../library/ui/popup';
import { showFailedRequest } from '../../pure/failed-request';
import { isRaised } from '../../pure/flag';
import { hasPassword } from '../../pure/rows/customer';
import { findBlock } from '../forms/blocks';
import type { Values } from '../forms/definition';
import { newForm } from '../forms/new-form';
import { markWrong } from '../forms/saving/errors';

/** Asks for the customer's password before something that can't be taken back. */
export function verify(onSuccess: () => void): void {
  const password = {
    type: 'password',
    new: true,
    required: true,
    formWidth: '100%',
    input_icon: 'kesto-icon kesto-icon-admin-user',
    label: label('account_current_password'),
    helper: label('account_current_password_helper'),
    show_helper: true,
  };
  const check = (values: Values): void => {
    loader.start();
    ask({
      target: 'AppUser/Verify',
      fields: { pass: values.password },
      // With the tokens of a room's or a station's session the platform wouldn't know whose password it is.
      auth: 'FIREBASE',
      answered,
      failed: showFailedRequest,
    });
  };
  const answered = (reply: { error?: unknown }): void => {
    loader.stop();
    if (!form.popup) return; // closed meanwhile
    if (isRaised(reply.error)) markWrong(form, findBlock(form, 'password') as HTMLElement, [label('login_failed')]);
    else {
      form.close();
      onSuccess();
    }
  };

  const form = newForm({
    title: label('account_verification'),
    columns: { password },
    onSaved: check,
    width: 380,
    headerClass: 'button-red',
    headerFontClass: 'color-white',
    container_no_padding: true,
  });
  form.recreate_create_btn('button-red', icons.confirm, label('confirm'));
  const field = form.container.find('input').attr('autocomplete', 'current-password');
  field.on('keydown', ({ key }) => {
    if (key === 'Enter') form.btns[0].trigger('click');
  });
  form.show();
}

/** `verify` for callers who don't know who is there. Whoever has no password is told so, and gets no further. */
export function verifyPassword(onConfirmed: () => void): void {
  const begin = (): void => {
    if (hasPassword(auth.user)) verify(onConfirmed);
    else popup.unknown_error('account_no_password');
  };
  auth.isLoggedIn(begin, begin);
}
