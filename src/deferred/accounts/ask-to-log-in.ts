import { auth } from '../../library/identity/auth';
import { btn } from '../../library/ui/elements/button';
import { popup } from '../../library/ui/popup';
import type { Unset } from '../../pure/nothing';

/** Sends a guest to the login first. `force` does so without asking. */
export function askToLogIn(
  loggedInCallback?: (() => void) | Unset,
  cancelLoginCallback?: (() => void) | Unset,
  onAccept?: (() => void) | Unset,
  force = false,
): void {
  const toLogin = btn('button-no-bg go success', label('login/register'), () => {
    // The guest stays where they are: the account's page doesn't open after the login.
    const noReopenAfterLogin = true;
    vrel.play.methods.bars.profile.click_profile(cancelLoginCallback, false, '', '', '', noReopenAfterLogin);
    if (loggedInCallback) auth.callbacks.loggedIn.after = () => setTimeout(loggedInCallback, 1000);
    if (onAccept) onAccept();
  });
  popup.classic(label('social_login_required_title'), label('social_login_required_text'), true, [toLogin]);
  if (force) toLogin.trigger('click');
}
