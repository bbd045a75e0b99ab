import type { Modal } from '../../../library/ui/modal';
import type { Unset } from '../../../pure/nothing';
import type { Attempt } from '../sign-in/authenticate';

/** One opening of the account dialog. Each page gets it as its first argument. */
export interface Account {
  /** What the dialog shows. A page draws into it, or opens a dialog of its own on top (`accountDialog` of `parts.ts`). */
  container: JQuery;
  /** Missing where a caller has only asked for the drawn page. */
  dialog?: Modal;
  pages: Pages;
  /** Stands in once for the first page of somebody who isn't signed in. */
  startPage?: string | Unset;
  /** Runs the sign-in of a page. The next one, and closing the dialog, give it up and drop its hook. */
  attempt(attempt: Attempt): void;
  /** Closes the dialogs after a sign-in, and opens the account anew where that is wanted. Then `after` runs. */
  finishSignIn(after?: () => void): void;
}

/** Plug-ins that bring a login of their own get this object, and may open any page. */
export interface Pages {
  /** The head of the login, and below it the login of a plug-in, `then`, or the app's first page. */
  loginAction(skipPlugins?: boolean | Unset, then?: (() => void) | Unset): void;
  login(): void;
  logged_in(callback?: (() => void) | Unset): void;
  settings(): void;
  register(): void;
  forgot_password(): void;
  changePassword(): void;
  editProfile(): void;
  confirmEmail(): void;
  /** Plug-ins may call `add`, which does nothing. */
  credit_cards: { manage(): void; add(): void };
}
