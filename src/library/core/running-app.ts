import { isOn } from '../../pure/flag';
import { isWhiteLabel, packageId } from '../../pure/package-id';
import { sameId } from '../../pure/same-id';
import { getUrlParameter } from '../../pure/url-parameter';
import { active } from './active';

// Which app runs, and whose content it shows. The few switches behind the answers stand on `vrel`, where the start and
// plug-ins set them.

/** One customer's app goes by another id. */
const RENAMED = { word: 'lakeside-pilot', id: 'com.vrelhaven.lakeside' };

/** The package id under which the platform keeps the app's record. */
export function appId(): string {
  const id = packageId();
  const renamed = id.includes(RENAMED.word) ? RENAMED.id : id;
  // Stations are reached under a name of their own.
  return renamed.includes('darida') ? renamed.replace('-darida', '') : renamed;
}

/** Whether this is the app of a business, and the platform hasn't said that it knows none. */
export function isWhiteLabelApp(): boolean {
  return isWhiteLabel() && !vrel.app.not_whitelabel;
}

/** Whether the members of this app are apps themselves. */
export function isGroupApp(): boolean {
  return sameId(whitelabel?.connect?.type, 2);
}

/** Whether the guest visits another app than the one that was started, as a group's members are: its record lacks the id. */
export function isVisitor(): boolean {
  return isPublicViewActive() && !whitelabel.connect.packageName;
}

/** Whether the guest goes from app to app in this page. At a member the group's own record is not there to tell. */
export function isAmongApps(): boolean {
  return isGroupApp() || isVisitor();
}

/** Whether the guest sees the app's own start view, and not the content of a login. */
export function isWhiteLabelActive(): boolean {
  return vrel.whitelabel.active;
}

/** Whether the group's own main screen shows, and not a member, a visited view or the content of a login. */
export function isGroupAppAndActive(): boolean {
  const isLoginOpen = login.isLoggedIn() && !isWhiteLabelActive();
  return isGroupApp() && !isLoginOpen && whitelabel.connect.public === false && sameId(active.hotel(), 0);
}

/** Whether the address names a view other than the app's start page. */
export function asksForPublicView(): boolean {
  const view = getUrlParameter('pub');
  if (!view) return false;
  const startPage = whitelabel.data?.hotel_data?.[String(view).split(':::')[0]]?.qr;
  return !isWhiteLabelApp() || startPage !== `app?pub=${view}`;
}

/** Whether the guest visits a view that a link or a scanned code has opened. */
export function isPublicViewActive(): boolean {
  return isOn(globalThis.whitelabel?.connect?.public);
}

/** Whether a visited view has a way back. One that the address names is all there is. */
export function leadsOutOfView(): boolean {
  try {
    const isAll = !isDeviceApp && (!!getUrlParameter('pub') || !!globalThis.$BACK_DISABLED);
    return isPublicViewActive() && !isPlaceActive() && !isAll;
  } catch {
    return false;
  }
}

/** Whether the guest is at a place that a plug-in knows. */
export function isPlaceActive(): boolean {
  if (vrel.app.invalid_place) return false;
  return getUrlParameter('P') !== undefined || Object.keys(vrel.places?.currentPlace ?? {}).length > 0;
}
