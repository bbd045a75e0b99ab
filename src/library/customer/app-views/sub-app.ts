import { loadView, type Road } from './load-view';
import { stopFollowingViews, tellNotFound } from './read-view';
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
  const { uid, key } = view;
  const road: Road = {
    show(data, isFirst) {
      vrel.public.active = key;
      if (!vrel.app.isPublicViewActive()) showStartView(view, data, isFirst);
    },
    useSettings(settings) {
      if (settings) storeView(uid, { settings });
    },
    finalize() {
      vrel.appflow.ready('subApp');
      vrel.try(() => vrel.public.set_pApi_settings(storedView(uid)?.settings, uid, true));
      vrel.appflow.ready('whitelabel');
    },
  };

  stopFollowingViews();
  const { public: data, qr, lastLoad } = storedView(uid) ?? {};
  if (!data || qr !== link) {
    loadView(view, link, 'on', road);
    return;
  }
  vrel.public.active = key;
  if (lastLoad && time.timestamp.UTC() - lastLoad <= FRESH) {
    road.finalize();
    return;
  }
  loader.start();
  followStamp(view, (isCurrent) => {
    loader.stop();
    if (isCurrent) road.finalize();
    else loadView(view, link, 'once', road);
  });
}
