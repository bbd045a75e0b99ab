import { runAll } from '../../../pure/run-all';
import { sameId } from '../../../pure/same-id';
import { isRunningApp } from '../../apps/other-apps/standing';
import { active } from '../../core/active';
import { appflow } from '../../core/appflow';
import { isVisitor } from '../../core/running-app';
import { changeBasket } from '../../ordering/basket/store';
import { temp_data } from '../state';

/**
 * Makes an app's settings the ones that requests and clocks go by. In a group app, or in a view of another app, that is
 * not the app that was started.
 */
export function set_pApi_settings(settings: Record<string, any> | null | undefined, uid: string, final = false): void {
  if (settings) {
    // What a guest has done in one business's modules travels with every request, and the next one must not hear of it.
    if (globalThis.pApi_uid && !sameId(globalThis.pApi_uid, uid)) kesto_reset_global_variable('GC-DATA');
    Object.assign(window, {
      pApi_uid: uid,
      pApi_fqdn: settings.fqdn,
      pApi_serverToken: settings.serverToken,
      pApi_currentData: settings,
      timezone: settings.timezone || Intl.DateTimeFormat().resolvedOptions().timeZone,
    });
    changeBasket(isVisitor() && settings.fqdn);
    container.attr('data-active-hotel', isRunningApp(uid) ? '' : uid);
    active.override_hotel = null;
  }
  if (final !== true) return;
  const waiting = temp_data.app_view.getActiveAppView_callback;
  temp_data.app_view.getActiveAppView_callback = {};
  runAll(Object.values(waiting));
  appflow.ready('pApi_settings');
  vrel.platforms.groupapp.steps.set_global_settings();
}
