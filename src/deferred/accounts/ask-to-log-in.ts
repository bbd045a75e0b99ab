import { btn } from '../../library/ui/elements/button';
import { popup } from '../../library/ui/popup';
import type { Unset } from '../../pure/nothing';
import { openAccount } from './modal';

/** Sends a guest to the login first. `force` does so without asking. */
export function askToLogIn(
  loggedInCallback?: (() => void) | Unset,
  cancelLoginCallback?: (() => void) | Unset,
  onAccept?: (() => void) | Unset,
  force = false,
): void {
  const toLogin = btn('button-no-bg go success', label('login/register'), () => {
    const after = (): void => void (loggedInCallback && setTimeout(loggedInCallback, 1000));
    openAccount({ onClose: cancelLoginCallback, hook: ['after', after], noReopenAfterLogin: true });
    if (onAccept) onAccept();
  });
  popup.classic(label('social_login_required_title'), label('social_login_required_text'), true, [toLogin]);
  if (force) toLogin.trigger('click');
}
