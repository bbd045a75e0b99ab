import { admit } from '../../apps/other-apps/gate';
import { leaveForView } from '../../apps/other-apps/own-host';
import { askIfMember, isRunningApp, isRunningGroup } from '../../apps/other-apps/standing';
import { resetLocalCache } from '../../content/cache/reset';
import { appflow } from '../../core/appflow';
import { deferredScripts } from '../../core/deferred-scripts';
import { isWhiteLabelApp } from '../../core/running-app';
import { arrive, keepOpenMember, presentTrip, type Trip } from '../../core/trip';
import { readValue, stopReading } from '../../identity/database';
import { awaitSanitizer, awaitValue } from '../../identity/patience';
import { swiper } from '../../ui/pages';
import { isAnythingDrawn } from '../../ui/placeholder';
import { popup } from '../../ui/popup';
import { shownView } from '../shown-view';
import { useLanguages, type ViewData } from '../shown-view/show';
import { showNoView } from './no-view';
import type { View } from './view-link';
import { readViewRecord, type ViewRecord } from './view-record';

/** `isFirst`: the following has just begun, so this is no change of what was delivered before. */
type Use = (data: ViewData, stamp: unknown, isFirst: boolean) => void;

/**
 * Reads a view, or follows it. When it is gone, the guest learns of it and `finalize` ends the loading. Nothing comes of a
 * trip that was called off.
 */
export function readView(view: View, mode: 'on' | 'once', finalize: () => void, use: Use, trip?: Trip): void {
  const { uid, path, key } = view;
  let isMember = false;
  let deliveries = 0;
  const deliver = (record: ViewRecord | null): void => {
    shownView.listeners[path] = true;
    if (trip?.isOff && key !== shownView.active) return; // else it was open already, and is followed on
    loader.stop();
    if (record) {
      use(admit(uid, readViewRecord(record), isMember), record.ts, mode === 'on' && ++deliveries === 1);
      return;
    }
    if (key === shownView.active) leaveView();
    else stopReading(path);
    tellNotFound();
    finalize();
  };
  const read = (isListed: boolean): void => {
    isMember = isListed;
    // Read once, it only renews what is on the screen.
    if (mode === 'on') awaitValue(path, mode, deliver);
    else readValue(path, mode, deliver);
  };
  if (isRunningApp(uid)) read(false);
  else checkOtherApp(view, read, trip);
}

/** On the web a group shares its page only with its members. */
function checkOtherApp(view: View, read: (isMember: boolean) => void, trip?: Trip): void {
  deferredScripts.fetch('sanitizer');
  askIfMember(view.uid, (isMember) => {
    if (trip?.isOff) return;
    const stay = (): void => awaitSanitizer(() => trip?.isOff || read(isMember));
    if (isMember || !isRunningGroup() || isDeviceApp) stay();
    else leaveForView(view.uid, view.key, stay, trip);
  });
}

export function readSettings(uid: string, use: (settings: Record<string, any> | null) => void): void {
  const path = `hotel_data/${uid}/settings`;
  readValue(path, 'once', (settings) => use(admit(uid, settings)));
}

/** It may come back: then it is applied like any other change. */
function leaveView(): void {
  resetLocalCache({});
  showNoView();
}

export function tellNotFound(): void {
  loader.stop();
  arrive(presentTrip());
  keepOpenMember();
  // A first visit has no language yet: mostly a view chooses it.
  if (!loc.id_location && isWhiteLabelApp()) {
    useLanguages({});
    globalThis.lang_asked = false; // the first view may be offered in others
  }
  if (!isAnythingDrawn()) showSomethingElse();
  popup.classic(label('not_found'), label('invalid_pqr'), true);
  appflow.ready('public');
}

/** The start view was held back for the one that is missing, or has made room for it. Without an app there is none. */
function showSomethingElse(): void {
  if (loc.id_location) swiper.home();
  else if (!isWhiteLabelApp()) vrel.app.modals.login();
}

export function stopFollowingViews(save?: View): void {
  for (const path of Object.keys(shownView.listeners)) if (path !== save?.path) stopReading(path);
  shownView.listeners = save ? { [save.path]: true } : {};
  shownView.active = null; // until the next one is open
}
