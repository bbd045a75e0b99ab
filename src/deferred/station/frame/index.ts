import { blockHeader } from '../../../library/content/block-header';
import { active } from '../../../library/core/active';
import { react } from '../../../library/core/react';
import { hasOwn } from '../../../pure/own';
import { guarded } from '../../../pure/run-all';
import { sidebar } from '../sidebar';
import { followBack } from './back-key';
import { drawHeader } from './header';
import { activePage, currentView } from './helpers';
import { chooseWhatToListenTo, listenForSignal } from './listening';
import { mergeStored } from './open-module';
import { clean, preparePage } from './page';
import { addPermittedLinks, drawSideMenu, renewSideMenu } from './side-menu';
import { followOtherTabs } from './stored-settings';
import { followSwitches } from './switches';
import { startTimers } from './timers';
import { dashboard, renewCaptions } from './top-bar';

type Steps = ReturnType<typeof newSteps>;

/** Makes the page a station's. `init` of the result starts it; a plug-in may replace single steps before that. */
export function prepareStation(): { steps: Steps; init(): void } {
  const { station } = vrel.platforms;
  station.modules.requests ??= emptyRequests();
  preparePage();
  react.on(station.container, renewWords);
  active.page = activePage;
  const steps = newSteps();
  return { steps, init: () => start(steps) };
}

/** Holds what the frame keeps in the module of orders, for a station that has none. */
const emptyRequests = (): object => ({
  temp_data: { intervals: { getOrders: null }, no_checkin_qrcode: { last_changed_user_info: {} } },
  helpers: { isMyOffer: () => false },
});

function renewWords(): void {
  react.react($('#kesto-header'));
  renewSideMenu();
  renewCaptions();
}

const newSteps = () => ({
  whitelabel: readAppAgain,
  listen_fb: listenForSignal,
  define_listen: chooseWhatToListenTo,
  load_storage(): void {
    // A workflow may add a record to a module that was never opened, and all its records are stored with that one.
    const { modules, forms } = vrel.platforms.station;
    for (const key of new Set([...Object.keys(modules), ...Object.keys(forms)])) mergeStored(key);
    followOtherTabs();
    followSwitches();
  },
  write_css(): void {
    $('style.station_version_2').remove();
    blockHeader.write_css();
  },
  header: drawHeader,
  clean,
  sidebar_permissions: addPermittedLinks,
  sidebar: drawSideMenu,
  intervals: startTimers,
  getOrders: (): void => vrel.station.rerender(),
});

function start(steps: Steps): void {
  steps.whitelabel();
  steps.listen_fb();
  steps.define_listen();
  steps.load_storage();
  steps.write_css();
  steps.header();
  const view = currentView();
  if (!view) return;
  steps.sidebar_permissions();
  steps.sidebar();
  steps.intervals();
  followBack();
  // It opens what was open last. If that fails, it would at each start.
  guarded(() => sidebar.click(view.home));
  // A plug-in may have left a gap there. Staff must see their orders all the same.
  if (hasOwn(view.sidebar_menu, view.home) && !view.sidebar_menu[view.home]) dashboard.init();
  steps.getOrders();
}

/** The stored settings may be old. The station works with them meanwhile, also when no answer ever comes. */
function readAppAgain(): void {
  const callback = (): void => {
    vrel.log('this is a custom whitelabel.init callback ');
    $('style.whitelabel').remove();
    vrel.whitelabel.active = false;
    login.setVars(); // reading has named the app's host, but in a group the session's is a member's
  };
  vrel.try(() => vrel.app.isApp(false, false, { callback, try_live_version: true, no_loader: true }));
}
