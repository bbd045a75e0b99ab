import type { CustomerIdentity } from '../../../types/customer';

type Hooks = Record<string, () => void>;

/** Who the customer is: nobody yet, a guest, or a registered customer. */
export const auth = {
  user: null as CustomerIdentity | null,
  /** Kept up to date while a customer is there. */
  user_data: { profile: {} as Record<string, any>, qrcodes: null as any, orders: null as any },
  /** Run once and dropped: after the next login, or when the profile arrives. A later one of the same name wins. */
  callbacks: { loggedIn: {} as Hooks, cancelLogin: {} as Hooks, userDataLoaded: {} as Hooks },
  onLogout: null as (() => void) | null,
  /** Whether the hosted service has told once who is signed in. */
  login_check_done: false,
};
