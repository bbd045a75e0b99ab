import { getUrlParameter } from '../../../pure/url-parameter';

/** Whether a visited view has a way back. One that the address names is all there is. */
export function leadsOutOfView(): boolean {
  try {
    const isAll = !isDeviceApp && (!!getUrlParameter('pub') || !!globalThis.$BACK_DISABLED);
    return vrel.app.isPublicViewActive() && !vrel.app.isPlaceActive() && !isAll;
  } catch {
    return false;
  }
}
