import { sameId } from '../../../pure/same-id';
import { admit } from '../../apps/other-apps/gate';
import { isRunningApp, isRunningGroup } from '../../apps/other-apps/standing';
import { active } from '../../core/active';
import { appflow } from '../../core/appflow';
import { isWhiteLabelApp } from '../../core/running-app';
import { arrive, setOff, type Trip } from '../../core/trip';
import { awaitValue } from '../../identity/patience';
import { swiper } from '../../ui/pages';
import { shownView } from '../shown-view';
import { drawView, updateView, type ViewData } from '../shown-view/show';
import { readSettings, readView, stopFollowingViews, tellNotFound } from './read-view';
import { newStatistic } from './scan-record';
import { keepOfferOfLink, parseViewLink, type View } from './view-link';

/** Opens the view that a link or a scanned code names, in place of the start page. False when it may not be opened. */
export function public_view(link: string): false | undefined {
  const view = parseViewLink(link);
  if (!view || !mayOpen(view)) {
    tellNotFound();
    return false;
  }
  const trip = setOff();
  const finalize = (): void => appflow.ready('subApp');
  let current: ViewData;
  const open = (settings?: object | null): void => {
    arrive(trip);
    keepOfferOfLink(link);
    stopFollowingViews(view);
    visit(view, settings);
    readSettings(view.uid, (present) => {
      if (sameId(whitelabel.connect?.uid, view.uid)) fqdn = present?.fqdn ?? fqdn;
      newStatistic(view.id);
      finalize();
    });
    vrel.whitelabel.callback = () => {
      active.override_hotel = isRunningGroup() && !isRunningApp(view.uid) ? view.uid : null;
      vrel.whitelabel.online();
      drawView(current);
    };
    vrel.app.initApp();
  };
  const use = (data: ViewData, _stamp: unknown, isFirst: boolean): void => {
    current = data;
    if (isFirst && !trip.isOff) awaitSettings(view, trip, open);
    else if (shownView.active === view.key) {
      updateView(data);
      if (!$('#slider [data-offer]').length) swiper.home(); // it was gone, and is online again
    }
  };
  readView(view, 'on', finalize, use, trip);
  return undefined;
}

/** The app that is on the screen stays whole until all of another one is there: the guest may go on in it. */
function awaitSettings({ uid }: View, trip: Trip, open: (settings?: object | null) => void): void {
  if (sameId(whitelabel.connect?.uid, uid)) open();
  else awaitValue(`hotel_data/${uid}/settings`, 'once', (settings) => trip.isOff || open(admit(uid, settings)));
}

/** An app shows only views of its own, save for group apps, also while a member is visited. */
function mayOpen({ uid }: View): boolean {
  const isForeign = isWhiteLabelApp() && !sameId(whitelabel.connect?.uid, uid);
  return !isForeign || isRunningGroup() || globalThis.$KESTO_ALLOW_OTHER_APPS === true;
}

/** The guest is a visitor in the view's app; the app that was started stays as it is stored. */
function visit({ uid, key }: View, settings?: object | null): void {
  shownView.active = key;
  if (!sameId(whitelabel.connect?.uid, uid))
    whitelabel = { data: settings ? { settings } : {}, connect: { type: 1, uid } };
  whitelabel.connect.public = true;
}
