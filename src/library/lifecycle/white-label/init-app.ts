import { sameId } from '../../../pure/same-id';
import { admit } from '../../apps/other-apps/gate';
import { forget, local, readOnce } from '../../apps/record';
import { writeSettings } from '../../apps/settings';
import { isWhiteLabelActive } from '../../core/running-app';
import { appViews } from '../../customer/app-views';
import { shownView } from '../../customer/shown-view';
import { imgCache } from '../../device/image-cache';
import { readValue } from '../../identity/database';
import { popup } from '../../ui/popup';
import { specialApps } from './special-apps';
import type { StartOptions } from './start-options';

/** Turns the record into a running app: image cache, settings, platform, start view. */
export function initApp(args: StartOptions = {}): void {
  specialApps();
  vrel.try(() => {
    for (const task of Object.values(vrel.app.onAppLoadTasks)) task();
  });
  vrel.whitelabel.setConfig();
  if (ImgCache.ready !== true) {
    imgCache(() => initApp(args));
    return;
  }
  vrel.whitelabel.initiated = true;
  vrel.whitelabel.active = true;
  if (args.try_live_version === true || !whitelabel.data.hotel_data) {
    app_types.mobile.init(args);
    return;
  }
  writeSettings();
  if (args.callback) {
    args.callback();
    return;
  }

  fqdn = whitelabel.data.settings.fqdn ?? fqdn;
  vrel.log(`2. WRITING FQDN:${fqdn}`);
  vrel.app.initPlatform();
  vrel.app.platformIsRunning();
  vrel.whitelabel.setConfig();
  sidebar.set();
  followSettings();
  if (whitelabel.connect.public === true) vrel.whitelabel.callback?.();
  else appViews.getActiveAppView(whitelabel.connect.uid);
  args.onStarted?.();
}

/** The settings step: makes sure that there are settings, and starts the app with them. */
export const app_types = {
  mobile: {
    init(args: StartOptions): void {
      const { uid } = whitelabel.connect;
      const go = (): void => {
        const { settings } = whitelabel.data;
        vrel.log(`1. WRITING FQDN:${settings.fqdn}`);
        vrel.try(() => {
          fqdn = settings.fqdn;
          shownView.set_pApi_settings(settings, uid);
        });
        local.save();
        initApp({ ...args, try_live_version: false });
      };
      if (whitelabel.data.settings) {
        whitelabel.data.hotel_data ??= { [uid]: {} };
        go();
        return;
      }
      whitelabel.data.hotel_data = { [uid]: {} };
      readOnce(`hotel_data/${uid}/settings`, args, (settings) => {
        if (!isThere(uid)) return; // the guest has left before the visited app was there
        if (!settings) {
          noSettings(args);
          return;
        }
        whitelabel.data.settings = admit(uid, settings);
        go();
      });
    },
  },

  /** Group apps keep their settings elsewhere, and start anew with their member list when an owner asks for it. */
  groupapp: {
    init(args: StartOptions): void {
      const { uid } = whitelabel.connect;
      const present = whitelabel.data.settings;
      const go = (): void => initApp({ ...args, try_live_version: false });
      if (present) go();
      readOnce(`group_data/${uid}/settings`, args, (settings) => {
        if (!settings) {
          noSettings(args);
          return;
        }
        if (present && sameId(present.force_reload, settings.force_reload)) return;
        vrel.log(present ? 'group_data/ WL force_reload changed ! reloading' : 'group_data/ WL is fresh go ');
        if (present) sidebar.clear();
        whitelabel.data = { settings: admit(uid, settings), hotel_data: {} };
        local.save();
        go();
      });
    },
  },
};

/** Whether the page still shows this app. Visited ones come and go. */
const isThere = (uid: string): boolean => sameId(whitelabel.connect?.uid, uid);

function noSettings({ no_loader }: StartOptions): void {
  if (no_loader) vrel.log('No Settings found');
  else popup.unknown_error_with_reload(label('no_settings'));
}

/** Live settings take effect at once; only when the owner asks for a reload does the app start anew. */
function followSettings(): void {
  const { uid } = whitelabel.connect;
  const path = `hotel_data/${uid}/settings`;
  readValue(path, 'on', (settings) => {
    if (!settings || !isThere(uid) || (login.isLoggedIn() && !isWhiteLabelActive())) return;
    const { settings: present } = whitelabel.data;
    if (present && !sameId(present.force_reload, settings.force_reload)) {
      reloadWhenIdle();
      return;
    }
    whitelabel.data.settings = admit(uid, settings);
    writeSettings();
    local.save();
  });
}

let idleCheck = 0;

/** Nobody loses what they are doing: the reload waits until nothing covers the page. */
function reloadWhenIdle(): void {
  idleCheck ||= window.setInterval(() => {
    if (disturbing() || $('.vrelModal, .kesto-loader').length) return;
    clearInterval(idleCheck);
    forget(() => location.reload());
  }, 5000);
}
