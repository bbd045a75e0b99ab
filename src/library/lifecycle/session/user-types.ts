import { parseJson } from '../../../pure/json';
import { replaceSettings, writeSettings } from '../../apps/settings';
import { styles } from '../../content/colour-sheet';
import { appflow } from '../../core/appflow';
import { deferredScripts } from '../../core/deferred-scripts';
import { isGroupApp } from '../../core/running-app';
import { storage } from '../../core/storage';
import { content } from '../../customer/content';
import { init_global_settings } from '../../customer/group-apps/settings';
import { tellContentReady } from '../../customer/shown-view/show';
import { showChange } from '../../ordering/basket/store';
import { modal } from '../../ui/modal';
import { isApp } from '../white-label/is-app';

/** What waits for the running platform finds the screen drawn. */
const SETTLING = 201;

/** Shows the content to staff or to a guest: anew, or after a poll by bringing the screen in line with it. */
export function selectUserType(polled?: boolean, silent?: boolean, isCheckedIn?: boolean): void {
  if (silent === true) return;
  const show = (): void => showContent(polled === true, isCheckedIn);
  if (app.station_enabled) deferredScripts.withTools(show);
  else show();
}

function showContent(isPolled: boolean, isCheckedIn?: boolean): void {
  const session = vrel.app.backend_user_types;
  const isStation = app.station_enabled;
  if (!isStation) app.customer_enabled = true;
  vrel.whitelabel.online();
  sidebar.set(isCheckedIn);
  if (isPolled) {
    vrel.app.helpers.reload();
    showChange();
  } else if (isStation) {
    modal.closeAll();
    session.station.init();
    tellContentReady();
  } else {
    tellContentReady();
    session.checked_in.init();
  }

  // Those that a poll has brought may have changed while they were on their way.
  if (!isStation) deferredScripts.when('deferred', () => vrel.firebase.auth.renewOrders());
  $('body').addClass(global_settings.header_style as string);
  setTimeout(() => vrel.app.platformIsRunning(), SETTLING);
  appflow.ready('appReady');
  if (isStation || !isPolled) return;
  vrel.whitelabel.active = false;
  init_global_settings();
}

export const station = {
  init(): void {
    vrel.log('-- Station init --');
    const { station_type: type } = app;
    app.station_opts.view = !type || type === 'station' ? 'default' : type;
    view.header = () => {}; // plug-ins of older stations call it
    vrel.platforms.station.init().init();
  },
};

export const checked_in = {
  init(): void {
    vrel.log('-- Customer init --');
    document.body.classList.add('HAPP-2');
    styles(); // stored settings have come back without a word to the colour sheet
    content.show();
    vrel.try(() => isApp(false, false, { callback: leaveStartView, try_live_version: false, no_loader: true }));
  },
};

/**
 * The app's record has been read, and has put its host and its settings in place. Those of the session count: in a group
 * they are a member's, and the device's copy of the record isn't kept current while somebody is logged in.
 */
function leaveStartView(): void {
  const { settings } = whitelabel.data;
  vrel.whitelabel.active = false;
  login.setVars();
  const stored = parseJson(storage.get('global_settings'));
  if (settings.fqdn === fqdn) {
    settings.global_settings = stored;
    writeSettings();
  } else if (isGroupApp()) replaceSettings(stored);
  init_global_settings();
  sidebar.clear(); // its head shows the record's icon
  sidebar.set();
}
