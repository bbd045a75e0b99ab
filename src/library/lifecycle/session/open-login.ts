import type { Unset } from '../../../pure/nothing';
import { isPresent } from '../../../pure/url-parameter';
import { appNotFound } from '../../apps/not-found';
import { deferredScripts } from '../../core/deferred-scripts';

/** With these in the address staff name their app themselves. */
const FOR_STAFF = ['station', 'darida', 'preview'];

/** Opens the login dialog as soon as its script is there. An app that the platform doesn't know has nobody to log in. */
export function openLogin(loginType?: string | Unset, allowClose?: boolean): void {
  if (vrel.app.not_whitelabel && !FOR_STAFF.some(isPresent)) {
    appNotFound();
    return;
  }
  deferredScripts.withTools(() => vrel.app.modals.loginDialog(loginType, allowClose));
}
