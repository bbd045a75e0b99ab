import { setActive } from '../../../library/content/bottom-bar/active-entry';
import { bottomBar } from '../../../library/content/bottom-bar/registry';
import { auth } from '../../../library/identity/auth';
import { div } from '../../../library/ui/elements/element';
import { part } from '../../../library/ui/elements/part';
import { modal } from '../../../library/ui/modal';
import { barDialogs, isClosed, openDialogs } from '../../../library/ui/modal/stack';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { whenRemoved } from '../../ui/when-removed';
import { onLeaving } from '../on-leaving';
import { editData, stopWaitingForProfile } from '../profile/edit';
import { signIn } from '../sign-in/authenticate';
import { accountHook, type LoginHook } from '../sign-in/login-hook';
import type { Account, Pages } from './account';
import { cardsPage } from './cards';
import { confirmEmailPage } from './confirm-email';
import { loginAction, loginPage } from './login';
import { accountDialog } from './parts';
import { forgotPasswordPage } from './password';
import { registerPage } from './register';
import { settingsPage } from './settings';
import { signedInPage } from './signed-in';

/** The dialogs that close have left the screen by then. */
const REOPEN_AFTER = 500;

/** A new page is a function of `account` in a file beside this one, a line here, and one in `Pages`. */
const pagesOf = (account: Account): Pages => ({
  loginAction: (skipPlugins, then) => loginAction(account, skipPlugins, then),
  login: () => loginPage(account),
  logged_in: (callback) => signedInPage(account, callback),
  settings: () => settingsPage(account),
  register: () => registerPage(account),
  forgot_password: forgotPasswordPage,
  changePassword: forgotPasswordPage,
  editProfile: () => editData('', () => account.pages.logged_in()),
  confirmEmail: () => confirmEmailPage(account),
  credit_cards: { manage: cardsPage, add() {} },
});

interface Wishes {
  /** Runs when the dialog is closed, unless somebody has signed in. */
  onClose?: (() => void) | Unset;
  /** Runs after a sign-in in this dialog, however many tries it takes, and is dropped when the dialog closes without. */
  hook?: LoginHook;
  startPage?: string | Unset;
  /** The customer stays where they were: the account doesn't open again after the sign-in. */
  noReopenAfterLogin?: boolean | Unset;
}

/** Opens the customer's account, or the way into it. A second call closes what the first has opened. */
export function openAccount(wishes: Wishes = {}): void {
  setActive('bottom_bar_profile');
  const own = barDialogs().filter('[data-social-bar="profile"]');
  if (own.length) {
    modal.close(own.last());
    return;
  }
  bottomBar.methods._all.closeAll();

  /** What must not outlive the dialog, unless a sign-in is about to use it. */
  const owned = { hook: (): void => {}, attempt: (): void => {} };
  let wasAskedToSignIn = false;
  const hasSignedIn = (): boolean => wasAskedToSignIn && auth.isRealUser();
  const account = newAccount(wishes, (attempt) => {
    owned.attempt();
    owned.attempt = signIn(attempt);
  });
  const onClose = (): void => {
    if (!hasSignedIn() && wishes.onClose) wishes.onClose();
  };
  const dialog = accountDialog('', account.container.append(div('kesto-block kesto-is-loading')), { onClose });
  account.dialog = dialog;

  let stopFollowing = (): void => {};
  const end = (): void => {
    dialog.off('close', end);
    stopFollowing();
    if (hasSignedIn()) return;
    owned.hook();
    owned.attempt();
    stopWaitingForProfile();
  };
  dialog.on('close', end).on('close', () => delete window.loginShowTitle);
  whenRemoved(dialog, () => !isClosed(dialog) && end());

  const showLogin = (): void => {
    wasAskedToSignIn = true;
    account.pages.loginAction();
  };
  const begin = (): void => {
    if (!isOpen(account)) return;
    if (auth.isRealUser()) account.pages.logged_in();
    else {
      owned.hook = accountHook(wishes.hook);
      showLogin();
    }
    stopFollowing = onLeaving(() => {
      for (const above of barDialogs().not(dialog).get().reverse()) modal.close($(above));
      if (auth.isRealUser()) account.pages.logged_in();
      else showLogin();
    });
  };
  auth.isLoggedIn(begin, begin);
}

/** `openAccount` as plug-ins call it. With `renderOnly` they get the page of a signed-in customer, and no dialog. */
export function click_profile(
  onClose?: (() => void) | Unset,
  renderOnly?: boolean | Unset,
  _unused?: unknown,
  _unusedToo?: unknown,
  startPage?: string | Unset,
  noReopenAfterLogin?: boolean | Unset,
  hook?: LoginHook,
): JQuery | undefined {
  if (renderOnly !== true) {
    // A tap may hand its event on.
    openAccount({ onClose: typeof onClose === 'function' && onClose, startPage, noReopenAfterLogin, hook });
    return undefined;
  }
  setActive('bottom_bar_profile');
  const { container, pages } = newAccount({}, signIn);
  pages.logged_in();
  const stop = onLeaving(() => (auth.isRealUser() ? pages.logged_in() : pages.loginAction()));
  whenRemoved(container, stop);
  return container;
}

function newAccount({ startPage, noReopenAfterLogin }: Wishes, attempt: Account['attempt']): Account {
  const account: Account = {
    container: part('div', 'login_container', { class: 'kesto-account' }),
    pages: {} as Pages,
    startPage,
    attempt,
    finishSignIn(after) {
      globalThis.loginDisableCancel = false;
      if (!account.dialog) account.pages.logged_in(); // a plug-in has placed it, where it stays
      // Whoever has closed the dialog meanwhile is busy with something else.
      const wasOpen = isOpen(account);
      if (wasOpen) bottomBar.methods._all.closeAll();
      const reopens = wasOpen && !noReopenAfterLogin && !isOn(global_settings.appflow_home_after_login);
      setTimeout(() => {
        if (reopens) reopen();
        after?.();
      }, REOPEN_AFTER);
    },
  };
  account.pages = pagesOf(account);
  return account;
}

/** Never over a message that is yet to be read, nor in place of what the customer has opened meanwhile. */
function reopen(): void {
  const message = $('.popup-classic').last();
  if (message.length) whenRemoved(message, () => setTimeout(reopen));
  else if (!barDialogs().length) openAccount();
}

const isOpen = ({ dialog }: Account): boolean => !!dialog && openDialogs().is(dialog);
