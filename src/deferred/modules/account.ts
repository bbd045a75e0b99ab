import { auth } from '../../library/identity/auth';
import { openDialogs } from '../../library/ui/modal/stack';
import { openAccount } from '../accounts/modal';
import { accountHook, type LoginHook } from '../accounts/sign-in/login-hook';
import { whenRemoved } from '../ui/when-removed';

/** Has the customer sign in. The hook is dropped when they close the dialog instead. */
export function askForAccount(hook: LoginHook, onClose: () => void): void {
  const open = openDialogs().filter('[data-social-bar="profile"]').last();
  if (!open.length) {
    openAccount({ hook, onClose, noReopenAfterLogin: true });
    return;
  }
  // Opening it again would close it.
  const drop = accountHook(hook);
  whenRemoved(open, () => auth.isRealUser() || drop());
}
