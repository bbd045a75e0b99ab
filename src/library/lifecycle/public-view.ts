import { isOn } from '../../pure/flag';
import { getUrlParameter } from '../../pure/url-parameter';

/** Whether the address names a view other than the start page; without the flag that view opens, or the start goes on. */
export function isPublicView(returnStatus?: boolean): 'public' | false {
  const view = getUrlParameter('pub');
  if (!view) {
    if (!returnStatus) vrel.appflow.ready('public');
    return false;
  }
  const link = `app?pub=${view}`;
  const isStartPage = vrel.app.isApp(true) === 'whitelabel' && startPageOf(String(view).split(':::')[0]) === link;
  if (returnStatus) return isStartPage ? false : 'public';
  if (isStartPage) {
    vrel.appflow.ready('public');
    loader.stop();
    vrel.log('[PULBIC VIEW] Public view is same as start page - NOT LOADING');
  } else vrel.platforms.mobile.modules.app_view.load.public_view(link);
  return 'public';
}

const startPageOf = (uid: string): string | undefined => whitelabel.data?.hotel_data?.[uid]?.qr;

export function isPublicViewActive(): boolean {
  const isPublic = globalThis.whitelabel?.connect?.public;
  return isOn(isPublic);
}

/** Whether the guest is at a place that a plug-in knows. */
export function isPlaceActive(): boolean {
  if (vrel.app.invalid_place) return false;
  return getUrlParameter('P') !== undefined || Object.keys(vrel.places?.currentPlace ?? {}).length > 0;
}
