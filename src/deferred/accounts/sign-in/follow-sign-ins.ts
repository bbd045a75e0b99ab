import { dialogWish } from '../../../library/core/dialog-wish';
import { isAmongApps } from '../../../library/core/running-app';
import { leaveClosedCategories } from '../../../library/customer/content/protected';
import { auth } from '../../../library/identity/auth';
import { TEMPORARY_UID } from '../../../library/identity/auth/stored';
import { firebase } from '../../../library/identity/firebase';
import { emptyBasket } from '../../../library/ordering/basket/store';
import { isRegistered } from '../../../pure/rows/customer';
import type { CustomerIdentity } from '../../../types/customer';
import { CONTEXT } from '../../expressions/context';
import { dropData, renewOrders } from '../live-data';
import { onLeaving } from '../on-leaving';
import { within } from '../within';
import { type Failure, showSignInFailure } from './failure';
import { type Conflict, check_for_links, offerLink } from './linking';
import { dropUnusedTask, isMigrationDue, migrate } from './migration';

/** The result of a redirect comes through a script from outside, which some networks hold back. */
const PATIENCE = 10_000;

/**
 * Every sign-in and sign-out of the hosted service arrives here, also those of other tabs. `known` runs once, when it
 * has told whom it remembers.
 */
export function followSignIns(known: () => void): void {
  followTemporaryUsers();
  onLeaving(() => {
    kesto_reset_global_variable(CONTEXT); // the rows that they have clicked would travel on with the next one's requests
    dialogWish.drop();
  });
  const service = firebase.init().auth();
  // Until the result is read, somebody who comes back from another service counts as nobody.
  const result = service.getRedirectResult().catch(tellRefusal);
  const listen = (isRead: boolean): void => {
    let isFirst = true;
    service.onAuthStateChanged((account) => {
      vrel.try(() => (account ? welcome(account) : findNobody()), console.error);
      if (!isFirst) return;
      isFirst = false;
      if (isRead && !auth.isRealUser()) dropUnusedTask();
      known();
    });
  };
  within(PATIENCE, result).then(
    () => listen(true),
    () => listen(false),
  );
}

/**
 * The service doesn't know the platform's temporary users. Another tab may make one, and so may the page from which the
 * browser's Back leads here.
 */
function followTemporaryUsers(): void {
  const find = (): void => {
    if (!auth.user && !app.station_enabled) auth.secrets.load(() => auth.isNewFakeUser());
  };
  window.addEventListener('storage', ({ key, newValue }) => key === TEMPORARY_UID && newValue && find());
  window.addEventListener('pageshow', ({ persisted }) => persisted && find());
}

function tellRefusal(failure: Failure): void {
  if (failure.code === 'auth/account-exists-with-different-credential') offerLink(failure as Conflict);
  else if (failure.code !== 'auth/operation-not-supported-in-this-environment') showSignInFailure(failure);
}

function welcome(account: CustomerIdentity): void {
  const before = auth.user;
  if (before?.uid !== account.uid) dropData();
  // Also where another tab moves the orders: this one would bring the guest back after a logout.
  if (before?.isNewFakeSystem) auth.endTemporaryUser();
  auth.user = account;
  // A tab that was asleep hears of the next customer, and never of the sign-out between.
  if (before && before.uid !== account.uid) leaveClosedCategories();
  const finish = (): void => {
    if (auth.user?.uid !== account.uid) return; // gone again while the orders moved
    if (isRegistered(account)) auth.callbacks.loggedIn.check_for_links = check_for_links;
    auth.finalizeLogin();
  };
  if (isMigrationDue()) migrate(finish);
  else finish();
}

/** The platform's temporary users are nobody to the service, and stay. */
function findNobody(): void {
  if (auth.user && !auth.user.isNewFakeSystem) {
    auth.user = null;
    dropData();
    if (!app.station_enabled) renewOrders(); // the room's go on
    // The basket belongs to the device, but that of a group would tell where somebody has been.
    if (isAmongApps() && !login.isLoggedIn()) emptyBasket();
    leaveClosedCategories();
  }
  auth.isNewFakeUser();
}
