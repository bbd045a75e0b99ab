import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';
import { temp } from '../../content/renderer/state';
import { appflow } from '../../core/appflow';
import { forage } from '../../core/forage';
import { asksForPublicView, isPublicViewActive, isWhiteLabelActive } from '../../core/running-app';
import { arrive, presentTrip, setOff } from '../../core/trip';
import { readValue, stopReading } from '../../identity/database';
import { firebase } from '../../identity/firebase';
import { awaitValue } from '../../identity/patience';
import { modal } from '../../ui/modal';
import { shownView } from '../shown-view';
import { drawView } from '../shown-view/show';
import { showNoView } from './no-view';
import { public_view } from './public-view';
import { tellNotFound } from './read-view';
import { newStatistic } from './scan-record';
import { start_page } from './start-page';
import { forgetView, storedView } from './stored-view';
import { sub_app } from './sub-app';
import { isId, keepOfferOfLink, parseViewLink, viewLink, viewOfAddress } from './view-link';

/** Finds out which view of an app the guest is to see, and loads it. */
export const appViews = {
  /** Shows an app's start view, or only tells its id. */
  getActiveAppView(uid: string, partOfGroupApp = false, returnCallback?: (view: Id) => void): void {
    if (!isId(uid)) {
      tellNotFound();
      return;
    }
    temp.header_instance.setState(false);
    const isOwn = partOfGroupApp !== true;
    // That of a member waits for its settings, or what is ordered there would go to the group.
    const renewed = isOwn && !returnCallback ? showStored(uid) : undefined;
    if (isOwn) keepOfferOfLink();
    if (renewed) {
      shownView.whitelabel_public_view = renewed;
      start_page(renewed);
    }

    const path = `hotel_data/${uid}/public_views/active`;
    // A path has one listener: who only asks must not end the one that follows the owner's choice.
    const mode = isOwn && !returnCallback ? 'on' : 'once';
    // Who only asks for the id goes nowhere by it: the guest's own way goes on, and no message covers what they do.
    const trip = isOwn || returnCallback ? undefined : setOff();
    const use = (record: { data: Id } | null): void => {
      if (trip?.isOff) return;
      arrive(trip);
      const id: Id = record?.data || 0;
      if (renewed) {
        if (viewLink(uid, id) !== renewed) startAnew();
        return;
      }
      loader.stop();
      if (returnCallback && record) returnCallback(record.data);
      else if (isWhiteLabelActive()) open(uid, id, isOwn);
    };
    if (renewed || (returnCallback && !presentTrip())) readValue(path, mode, use);
    else awaitValue(path, mode, use);
  },
  load: { public_view, start_page, sub_app },
  helpers: { newStatistic },
};

/** Shows what the device has of the start view, and returns the link that it came from. */
function showStored(uid: string): string | undefined {
  const { public: data, qr } = storedView(uid) ?? {};
  if (!data) return undefined;
  vrel.try(() => drawView(data, { content: !asksForPublicView() }));
  return qr;
}

/** The owner has chosen another start view. Whoever visits a view stays there. */
function startAnew(): void {
  const isVisiting = isPublicViewActive() || asksForPublicView();
  forage.delete('whitelabel', () => {
    if (isVisiting) return;
    modal.closeAll();
    vrel.app.isApp(false, false, { dont_throw_error: true });
  });
}

function open(uid: string, id: Id, isOwn: boolean): void {
  if (isOwn) stopFollowingOtherViews();
  if (sameId(id, 0)) {
    forgetView(uid, isOwn);
    if (!isOwn)
      tellNotFound(); // the guest stays in the group
    else if (!isPublicViewActive()) showNoView();
    return;
  }
  shownView.whitelabel_public_view = `${uid}:::${id}`;
  const link = viewLink(uid, id);
  if (!isOwn) public_view(link);
  // A path has one listener: the guest who came for this very view has it already.
  else if (viewOfAddress()?.path === parseViewLink(link)?.path) appflow.ready('whitelabel');
  else start_page(link);
}

/** Save for the view that the address names. */
function stopFollowingOtherViews(): void {
  for (const path of Object.keys(firebase.data.listeners))
    if (/\/public_views\/(?!active)/.test(path) && path !== viewOfAddress()?.path) stopReading(path);
}
