import { appNotFound } from '../apps/not-found';
import { leavesForNamedApp } from '../apps/other-apps/own-host';
import { loadFakeArticles, resetLocalCache } from '../content/cache/reset';
import { isPlaceActive, isPublicViewActive, isWhiteLabelActive } from '../core/running-app';
import { intervals, setIntervals } from './intervals';
import { makeReady } from './make-ready';
import { initPlatform, platformIsRunning } from './platform-start';
import { isPublicView } from './public-view';
import { reload } from './reload';
import { backend_user_types } from './session';
import { openLogin } from './session/open-login';
import { polling, userTypeIsRunning } from './session/polling';
import { loadCallBack } from './start/load-call-back';
import { getApp } from './white-label/get-app';
import { app_types, initApp } from './white-label/init-app';
import { isApp } from './white-label/is-app';
import { specialApps } from './white-label/special-apps';

/** Carries the app from the start to a running platform, and keeps it running. */
export const appLifecycle = {
  loadCallBack,
  makeReady,
  isApp,
  leavesForNamedApp,
  getApp,
  /** Run before a white-label app starts. */
  onAppLoadTasks: { clearDesignerStyles } as Record<string, () => void>,
  initApp,
  appNotFound,
  specialApps,
  app_types,
  initPlatform,
  platformIsRunning,
  backend_user_types,
  userTypeIsRunning,

  /** Has a plug-in's function run when the platform runs next. */
  ready(fn: () => void): void {
    app.init.after.push(() => fn());
  },

  /** The platform has no record of this app. */
  not_whitelabel: false,
  isWhiteLabelActive,
  isPublicView,
  isPublicViewActive,
  isPlaceActive,
  invalid_place: false,
  resetLocalCache,
  steps: { intervals, setIntervals },
  helpers: { reload, loadFakeArticles },
  modals: { login: openLogin },
  /** Handles of the repeating work, by name. */
  temp_data: { intervals: {} as Record<string, number> },
  polling,
};

/** Designs of an app that was shown before must not colour this one. */
function clearDesignerStyles(): void {
  const isStation = app.station_enabled === true;
  const isCheckedIn = app.customer_enabled === true && login.isLoggedIn();
  if (!isStation && !isCheckedIn) $('style[scope]').remove();
}
