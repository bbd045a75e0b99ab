import { getUrlParameter } from '../../../pure/url-parameter';
import { isPlaceActive, isPublicViewActive } from '../../core/running-app';

/** Whether a visited view has a way back. One that the address names is all there is. */
export function leadsOutOfView(): boolean {
  try {
    const isAll = !isDeviceApp && (!!getUrlParameter('pub') || !!globalThis.$BACK_DISABLED);
    return isPublicViewActive() && !isPlaceActive() && !isAll;
  } catch {
    return false;
  }
}
