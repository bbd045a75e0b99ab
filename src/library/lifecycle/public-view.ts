import { getUrlParameter } from '../../pure/url-parameter';
import { asksForPublicView } from '../core/running-app';

/** Whether the address names a view other than the start page; without the flag that view opens, or the start goes on. */
export function isPublicView(returnStatus?: boolean): 'public' | false {
  if (returnStatus) return asksForPublicView() && 'public';
  const view = getUrlParameter('pub');
  if (!view) {
    vrel.appflow.ready('public');
    return false;
  }
  if (asksForPublicView()) vrel.platforms.mobile.modules.app_view.load.public_view(`app?pub=${view}`);
  else {
    vrel.appflow.ready('public');
    loader.stop();
    vrel.log('[PULBIC VIEW] Public view is same as start page - NOT LOADING');
  }
  return 'public';
}
