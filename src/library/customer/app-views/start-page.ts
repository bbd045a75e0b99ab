import type { ViewData } from '../shown-view/apply';
import { drawView, updateView } from './apply-view';
import { readSettings } from './read-settings';
import { readView, stopFollowingViews, tellNotFound } from './read-view';
import { newStatistic } from './scan-record';
import { followStamp, storedView, storeView } from './stored-view';
import { parseViewLink, type View } from './view-link';

/** Loads the app's own start view and keeps it current. One that is stored is on the screen already. */
export function start_page(link: string): void {
  const view = parseViewLink(link);
  if (!view) {
    tellNotFound();
    return;
  }
  const { uid, id } = view;
  const finalize = (): void => {
    vrel.appflow.ready('subApp');
    vrel.appflow.ready('whitelabel');
  };
  const load = (mode: 'on' | 'once'): void => {
    let isFirst = mode === 'on';
    readView(
      view,
      mode,
      (data, ts) => {
        storeView(uid, { public: data, ts, lastLoad: time.timestamp.UTC(), qr: link });
        if (isStartViewOpen()) showStartView(view, data, isFirst);
        readSettings(uid, (settings) => {
          if (!vrel.app.isPublicViewActive()) fqdn = settings?.fqdn ?? fqdn;
          finalize();
        });
        newStatistic(id);
        vrel.appflow.ready('whitelabel');
        isFirst = false;
      },
      finalize,
    );
  };

  const isStored = !!storedView(uid)?.public && storedView(uid)?.qr === link;
  if (isStored) vrel.public.set_pApi_settings(whitelabel.data.settings, uid);
  if (!vrel.app.isPublicViewActive()) stopFollowingViews();
  if (!isStored) {
    load('on');
    return;
  }
  finalize();
  followStamp(view, (isCurrent) => {
    if (!isCurrent) load('once');
  });
}

/** And not a visited view, or the content of a login. */
const isStartViewOpen = (): boolean =>
  !vrel.app.isPublicViewActive() && (!login.isLoggedIn() || vrel.app.isWhiteLabelActive());

/** What is on the screen already is only brought up to date. */
export function showStartView({ key }: View, data: ViewData, isFirst: boolean): void {
  const shown = vrel.public.whitelabel_public_view?.split('?pub=').pop();
  if (!isFirst && shown === key) updateView(data);
  else drawView(data);
}
