import type { ViewData } from '../shown-view/apply';
import { drawView, updateView } from './apply-view';
import { loadView, type Road } from './load-view';
import { stopFollowingViews, tellNotFound } from './read-view';
import { followStamp, storedView } from './stored-view';
import { parseViewLink, type View } from './view-link';

/** Loads the app's own start view and keeps it current. One that is stored is on the screen already. */
export function start_page(link: string): void {
  const view = parseViewLink(link);
  if (!view) {
    tellNotFound();
    return;
  }
  const road: Road = {
    show(data, isFirst) {
      if (isStartViewOpen()) showStartView(view, data, isFirst);
    },
    useSettings(settings) {
      if (!vrel.app.isPublicViewActive()) fqdn = settings?.fqdn ?? fqdn;
    },
    finalize() {
      vrel.appflow.ready('subApp');
      vrel.appflow.ready('whitelabel');
    },
  };

  const stored = storedView(view.uid);
  const isStored = !!stored?.public && stored.qr === link;
  if (isStored) vrel.public.set_pApi_settings(whitelabel.data.settings, view.uid);
  if (!vrel.app.isPublicViewActive()) stopFollowingViews();
  if (!isStored) {
    loadView(view, link, 'on', road);
    return;
  }
  road.finalize();
  followStamp(view, (isCurrent) => {
    if (!isCurrent) loadView(view, link, 'once', road);
  });
}

/** And not a visited view, or the content of a login. */
const isStartViewOpen = (): boolean =>
  !vrel.app.isPublicViewActive() && (!login.isLoggedIn() || vrel.app.isWhiteLabelActive());

/** What is on the screen already is only brought up to date. Another view starts anew: pages of the one before lead nowhere. */
export function showStartView({ key }: View, data: ViewData, isFirst: boolean): void {
  const shown = vrel.public.whitelabel_public_view?.split('?pub=').pop();
  if (!isFirst && shown === key) {
    updateView(data);
    return;
  }
  vrel.plugins.swiper.delete_all();
  drawView(data);
}
