import { leaveFor } from '../../../library/apps/other-apps/own-host';
import { askIfMember } from '../../../library/apps/other-apps/standing';
import { readRecord } from '../../../library/apps/record';
import { appId } from '../../../library/core/running-app';
import { firebase } from '../../../library/identity/firebase';
import type { Verification } from '../../../library/lifecycle/session/verify';
import { HOSTS, PACKAGE_PREFIX } from '../../../pure/deployment';
import { isWhiteLabel } from '../../../pure/package-id';
import { isPresent } from '../../../pure/url-parameter';

/** Whether the address of a browser orders a login. Anybody can write such a link, also for an app of their own. */
export const isLoginLinked = (): boolean => !isDeviceApp && ['h', 'las', 'darida'].some(isPresent);

/**
 * A session brings content with scripts, which would reach the passwords and tokens that this page keeps for another
 * business. So a link goes to the host of its app. A typed or scanned login can't be taken there: as at a switch of
 * apps, nobody stays signed in.
 */
export function guardSecrets({ auth, hotel }: Verification, start: () => void): void {
  const host = fqdn;
  const answered = (isAtHome: boolean): void => {
    if (isAtHome) start();
    else if (!isLoginLinked()) signOut(start);
    else {
      login.logout(true, true, true);
      leaveFor(host, { config: null });
    }
  };
  if (auth[1]) askIfAtHome(PACKAGE_PREFIX + hotel, host, answered);
  else start(); // only to end at once
}

/** The page lives on: a temporary user who stayed in it would have no token to order with. */
function signOut(ended: () => void): void {
  firebase.auth.endTemporaryUser();
  firebase.auth.logout(ended, ended);
}

/** A session is at home in its own app, in a group that lists it, and on a host that belongs to no business. */
function askIfAtHome(sessionApp: string, host: string, answered: (isAtHome: boolean) => void): void {
  const isOwn = sessionApp === appId() || [host, HOSTS.developerWeb].includes(location.host);
  if (isOwn || vrel.app.not_whitelabel) answered(true);
  else if (!isWhiteLabel())
    answered(false); // any host may be asked for a previewer
  else
    readRecord(appId(), {}, (running) => {
      if (!running) answered(true);
      else readRecord(sessionApp, {}, (other) => (other ? askIfMember(other.uid, answered, running) : answered(false)));
    });
}
