import { leaveFor } from '../../../library/apps/other-apps/own-host';
import { askIfMember } from '../../../library/apps/other-apps/standing';
import { readRecord } from '../../../library/apps/record';
import { appId } from '../../../library/core/running-app';
import type { Verification } from '../../../library/lifecycle/session/verify';
import { isWhiteLabel } from '../../../pure/package-id';
import { HOSTS, PACKAGE_PREFIX } from '../../../pure/settings';
import { isPresent } from '../../../pure/url-parameter';

/** Whether the address of a browser orders a login. Anybody can write such a link, also for an app of their own. */
export const isLoginLinked = (): boolean => !isDeviceApp && ['h', 'las', 'darida'].some(isPresent);

/**
 * Starts the session that a link has opened, or takes the link to the host of its app: a session brings content with
 * scripts, which would reach the passwords and tokens that this page keeps for another business.
 */
export function startLinkedSession(reply: Verification): void {
  const host = fqdn;
  askIfAtHome(PACKAGE_PREFIX + reply.hotel, host, (isAtHome) => {
    if (isAtHome) vrel.app.backend_user_types.auth.success(reply, false);
    else {
      login.logout(true, true, true);
      leaveFor(host, { config: null });
    }
  });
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
