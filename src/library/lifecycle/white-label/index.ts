import type { Unset } from '../../../pure/nothing';
import { isWhiteLabel } from '../../../pure/package-id';
import { local } from '../../apps/record';
import { getSetting } from '../../apps/settings';
import { active } from '../../core/active';
import { appViews } from '../../customer/app-views';

/** The white-label app that runs. */
export const whitelabelModule = {
  /** Its start view is what the guest sees, and not the content of a login. */
  active: false,
  /** It is known whether there is one. */
  initiated: false,
  /** Set by a scanned view, which then shows in place of the start view. */
  callback: undefined as (() => void) | undefined,
  local,
  getSetting,

  /** Opens a member app of a group. */
  loadSubApp(uid: string): void {
    active.override_hotel = uid;
    whitelabelModule.online(`h:${uid}`);
    appViews.getActiveAppView(uid, true);
  },

  /** Plug-ins put their own function here to learn what goes online. */
  online(_location?: string): void {},

  /** Name, icon and push service of the app. */
  setConfig(callback?: (() => void) | Unset): void {
    vrel.try(() => {
      const { ready, qk_onesignal_app_id: id } = whitelabel.connect;
      if (isWhiteLabel() && (ready === true || (isDeviceApp && id))) qk_options.oneSignal.KEY = id;
    });
    vrel.try(() => {
      const { qk_app_icon: icon, qk_app_name: name } = whitelabel.connect;
      if (!name) return; // a view of another app is visited, whose record nobody has read
      for (const rel of ['apple-touch-icon', 'apple-touch-icon-precomposed']) {
        $(`link[rel="${rel}"]`).remove();
        $('<link>', { rel, href: icon }).prependTo(document.head);
      }
      $('link[rel="shortcut icon"], link[rel="icon"]').attr('href', icon);
      document.title = name;
    });
    if (callback) callback();
  },
};
