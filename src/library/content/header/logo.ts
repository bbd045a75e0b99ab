import { isOn } from '../../../pure/flag';
import type { Settings } from '../../../types/settings';
import { active } from '../../core/active';
import { isGroupApp, isWhiteLabelActive } from '../../core/running-app';
import { cacheImage } from '../cache-image';

/** The address of the logo in the header: the app's own, else the one that its host serves. */
export function getLogo(): string {
  const own = globalThis.temporaryLogo || global_settings.qk_logo;
  return cacheImage(own || `${protocol}//${logoHost()}/images/customer_mobile.png?${qk_cacheVersion}`);
}

/** In a group app the group decides whether its members show their own logo. */
function logoHost(): string {
  if (!isGroupApp()) return fqdn;
  const group = whitelabel.data.settings;
  const isSet = (setting: keyof Settings): boolean => isOn(group.global_settings?.[setting]);
  const isMember = !!active.hotel();
  if (isWhiteLabelActive())
    return isMember && isSet('qk_hotelgroup_useSubAppCD') ? (globalThis.pApi_fqdn ?? fqdn) : group.fqdn;
  return login.isLoggedIn() && !isMember && !isSet('qk_hotelgroup_checkedInCD') ? fqdn : group.fqdn;
}
