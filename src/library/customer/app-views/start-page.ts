import { appflow } from '../../core/appflow';
import { isPublicViewActive, isWhiteLabelActive } from '../../core/running-app';
import { presentTrip } from '../../core/trip';
import { swiper } from '../../ui/pages';
import { shownView } from '../shown-view';
import { drawView, updateView, type ViewData } from '../shown-view/show';
import { readSettings, readView, stopFollowingViews, tellNotFound } from './read-view';
import { newStatistic } from './scan-record';
import { followStamp, storedView, storeView } from './stored-view';
import { parseViewLink, type View } from './view-link';

/** Owners save again and again while they work, and each time every guest would read the whole view. */
const PAUSE = 5000;

/** Loads the app's own start view and keeps it current. One that is stored is on the screen already. */
export function start_page(link: string): void {
  const view = parseViewLink(link);
  if (!view) {
    tellNotFound();
    return;
  }
  const stored = storedView(view.uid);
  const isStored = !!stored?.public && stored.qr === link;
  if (isStored) shownView.set_pApi_settings(whitelabel.data.settings, view.uid);
  if (!isPublicViewActive() && !presentTrip()) stopFollowingViews();
  if (!isStored) {
    load(view, link, 'on');
    return;
  }
  finalize();
  followStamp(view, (isCurrent) => {
    if (!isCurrent) readSparingly(() => isInUse(view, link) && load(view, link, 'once'));
  });
}

let isPausing = false;
let waiting: (() => void) | undefined;

/** At once, or when the pause is over. Of those that come meanwhile the last one stands for all. */
function readSparingly(read: () => void): void {
  if (isPausing) {
    waiting = read;
    return;
  }
  isPausing = true;
  setTimeout(() => {
    const next = waiting;
    waiting = undefined;
    isPausing = false;
    if (next) readSparingly(next);
  }, PAUSE);
  read();
}

/** Or has the owner put another view online meanwhile? */
const isInUse = ({ uid }: View, link: string): boolean => storedView(uid)?.qr === link;

function load(view: View, link: string, mode: 'on' | 'once'): void {
  readView(view, mode, finalize, (data, ts, isFirst) => {
    if (mode === 'once' && !isInUse(view, link)) return;
    storeView(view, link, data, ts);
    if (isStartViewOpen()) showStartView(view, data, isFirst);
    readSettings(view.uid, (settings) => {
      if (!isPublicViewActive()) fqdn = settings?.fqdn ?? fqdn;
      finalize();
    });
    newStatistic(view.id);
    appflow.ready('whitelabel');
  });
}

function finalize(): void {
  appflow.ready('subApp');
  appflow.ready('whitelabel');
}

/** And not a visited view, or the content of a login. */
const isStartViewOpen = (): boolean => !isPublicViewActive() && (!login.isLoggedIn() || isWhiteLabelActive());

/** What is on the screen already is only brought up to date. Another view starts anew: pages of the one before lead nowhere. */
export function showStartView({ key }: View, data: ViewData, isFirst: boolean): void {
  const shown = shownView.whitelabel_public_view?.split('?pub=').pop();
  if (!isFirst && shown === key) {
    updateView(data);
    return;
  }
  swiper.delete_all();
  drawView(data, { content: !presentTrip() }); // else it would show for a moment
}
