import type { CustomerIdentity, CustomerProfile } from '../../../types/customer';
import { create_fake_user } from './create-temporary-user';
import { currentUser, isNewFakeUser, isRealUser } from './current-user';
import { display } from './display';
import { endTemporaryUser, finalizeLogin, logout } from './login';
import { isLoggedIn, waitForLoginCheckDone } from './login-check';
import { save_new_user } from './save-new-user';
import { secrets } from './secrets';
import { getToken, renewToken } from './server-token';
import { isEmailVerified, setEmailVerified } from './verified-email';

type Hooks = Record<string, () => void>;

/** Who the customer is: nobody yet, a temporary user who orders without an account, or a registered customer. */
export const auth = {
  user: null as CustomerIdentity | null,
  /** Kept up to date while a customer is there. */
  user_data: { profile: {} as CustomerProfile, qrcodes: null as any, orders: null as any },
  /** Run once and dropped: after the next login, or when the profile arrives. A later one of the same name wins. */
  callbacks: { loggedIn: {} as Hooks, cancelLogin: {} as Hooks, userDataLoaded: {} as Hooks },
  onLogout: null as (() => void) | null,
  /** Whether the hosted service has told once who is signed in. */
  login_check_done: false,
  /** The uid of the temporary user whose live data runs; false when the last login was not such a user's. */
  newFakeUserLoaded: false as string | false,
  /** Whether `user_data` is being followed, and whether the profile in it has arrived: an empty one may be either. */
  userDataLoaded: false,
  isProfileLoaded: false,
  secrets,

  currentUser,
  isRealUser,
  isNewFakeUser,
  create_fake_user,
  save_new_user,
  getToken,
  renewToken,
  isLoggedIn,
  waitForLoginCheckDone,
  finalizeLogin,
  logout,
  endTemporaryUser,
  isEmailVerified,
  setEmailVerified,
  helpers: display,
};
