import { getUrlParameter } from '../../pure/url-parameter';
import { appflow } from '../core/appflow';
import { asksForPublicView } from '../core/running-app';
import { appViews } from '../customer/app-views';

/**
 * Whether the address names a view other than the start page. Without the flag it is no question: that view opens, or
 * the start goes on. Plug-ins know it by this name; our own code asks `asksForPublicView`.
 */
export function isPublicView(returnStatus?: boolean): 'public' | false {
  if (returnStatus) return asksForPublicView() && 'public';
  const view = getUrlParameter('pub');
  if (!view) {
    appflow.ready('public');
    return false;
  }
  if (asksForPublicView()) appViews.load.public_view(`app?pub=${view}`);
  else {
    appflow.ready('public');
    loader.stop();
    vrel.log('[PULBIC VIEW] Public view is same as start page - NOT LOADING');
  }
  return 'public';
}
