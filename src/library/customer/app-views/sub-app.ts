import { appflow } from '../../core/appflow';
import { isPublicViewActive } from '../../core/running-app';
import { arrive, setOff } from '../../core/trip';
import { shownView } from '../shown-view';
import type { ViewData } from '../shown-view/show';
import { readSettings, readView, stopFollowingViews, tellNotFound } from './read-view';
import { newStatistic } from './scan-record';
import { showStartView } from './start-page';
import { followStamp, storedView, storeOfApp, storeView } from './stored-view';
import { parseViewLink, type View } from './view-link';

/** For so many seconds a stored view counts as current without asking. */
const FRESH = 60;

/** Loads the start view of a member app. The group stays the app that runs. */
export function sub_app(link: string): void {
  const view = parseViewLink(link);
  if (!view) {
    tellNotFound();
    return;
  }
  const isOnScreen = shownView.active === view.key;
  stopFollowingViews();
  const { public: data, qr, lastLoad } = storedView(view.uid) ?? {};
  // What is not on the screen any more is read anew: the member may have left the group meanwhile.
  if (!isOnScreen || !data || qr !== link) {
    load(view, link, 'on');
    return;
  }
  shownView.active = view.key;
  if (lastLoad && time.timestamp.UTC() - lastLoad <= FRESH) {
    finalize(view);
    return;
  }
  loader.start();
  followStamp(view, (isCurrent) => {
    loader.stop();
    if (isCurrent) finalize(view);
    else load(view, link, 'once');
  });
}

function load(view: View, link: string, mode: 'on' | 'once'): void {
  const done = (): void => finalize(view);
  const trip = mode === 'on' ? setOff() : undefined;
  const use = (data: ViewData, ts: unknown, isFirst: boolean): void => {
    arrive(trip);
    storeView(view, link, data, ts);
    shownView.active = view.key;
    if (!isPublicViewActive()) showStartView(view, data, isFirst);
    readSettings(view.uid, (settings) => {
      if (settings) storeOfApp(view.uid, { settings });
      done();
    });
    newStatistic(view.id);
    appflow.ready('whitelabel');
  };
  readView(view, mode, done, use, trip);
}

function finalize({ uid }: View): void {
  appflow.ready('subApp');
  vrel.try(() => shownView.set_pApi_settings(storedView(uid)?.settings, uid, true));
  appflow.ready('whitelabel');
}
