import { readSettings } from './read-settings';
import { readView, stopFollowingViews, tellNotFound } from './read-view';
import { newStatistic } from './scan-record';
import { showStartView } from './start-page';
import { followStamp, storedView, storeView } from './stored-view';
import { parseViewLink } from './view-link';

/** For so many seconds a stored view counts as current without asking. */
const FRESH = 60;

/** Loads the start view of a member app. The group stays the app that runs. */
export function sub_app(link: string): void {
  const view = parseViewLink(link);
  if (!view) {
    tellNotFound();
    return;
  }
  const { uid, id, key } = view;
  const finalize = (): void => {
    vrel.appflow.ready('subApp');
    vrel.try(() => vrel.public.set_pApi_settings(storedView(uid)?.settings, uid, true));
    vrel.appflow.ready('whitelabel');
  };
  const load = (mode: 'on' | 'once'): void => {
    let isFirst = mode === 'on';
    loader.start();
    readView(
      view,
      mode,
      (data, ts) => {
        vrel.public.active = key;
        storeView(uid, { public: data, ts, lastLoad: time.timestamp.UTC(), qr: link });
        if (!vrel.app.isPublicViewActive()) showStartView(view, data, isFirst);
        readSettings(uid, (settings) => {
          if (settings) storeView(uid, { settings });
          finalize();
        });
        newStatistic(id);
        vrel.appflow.ready('whitelabel');
        isFirst = false;
      },
      finalize,
    );
  };

  stopFollowingViews();
  const { public: data, qr, lastLoad } = storedView(uid) ?? {};
  if (!data || qr !== link) {
    load('on');
    return;
  }
  vrel.public.active = key;
  if (lastLoad && time.timestamp.UTC() - lastLoad <= FRESH) {
    finalize();
    return;
  }
  loader.start();
  followStamp(view, (isCurrent) => {
    loader.stop();
    if (isCurrent) finalize();
    else load('once');
  });
}
