import { runAll } from '../../pure/run-all';
import { active } from '../core/active';
import { deferredScripts } from '../core/deferred-scripts';
import { storage } from '../core/storage';
import { swiper } from '../ui/pages';
import { reload } from './reload';

/** The design size of the window: 479 for phones, also held sideways, 480 for tablets, 1024 for desktops. */
export function designSize(width = window.innerWidth, height = window.innerHeight): 479 | 480 | 1024 {
  if (width < 480 || (width > height && height <= 500)) return 479;
  return width < 1024 ? 480 : 1024;
}

let hasStationLanguage = false;

/** Prepares the page for guests or for the station, as whoever is logged in needs it. */
export function initPlatform(initUserType?: boolean): void {
  const isStation = app.station_enabled === true;
  active.offer_parent = 0;
  design = designSize();
  if (!globalThis.orientationChange_binded) window.addEventListener('orientationchange', () => setTimeout(turned, 200));
  globalThis.orientationChange_binded = true;
  // A player costs a slow phone more than it seems: the browser first reads the styles of all its controls.
  deferredScripts.afterHold(() => sounds.add('success', storage.get('localUser.sound') || 'ios'));
  if (isStation && !hasStationLanguage) {
    hasStationLanguage = true;
    language.autoSet();
  }

  const main = $('#main');
  main.addClass('no-bg-change').removeClass(`bg-default bg-${main.attr('bg')}`);
  if (isStation) showStationFrame();
  else showCustomerFrame();
  runAll(window.$KESTO_REGISTER_DEVICE_READY ?? []);
  if (initUserType === true) vrel.app.backend_user_types.init(false, false);
}

function turned(): void {
  design = designSize();
  reload();
}

/** The station has one fixed area. */
function showStationFrame(): void {
  $('#slider').remove();
  $('.menu-trigger').addClass('hidden').hide();
  if ($('#main').length) return;
  $('.menu-trigger').after(
    '<div id="main" class="gradient-neutral-bg no-bg-change"><div id="content" class="main station"></div></div>',
  );
  container = $('#content');
}

/** Guests move over pages that slide. */
function showCustomerFrame(): void {
  const trigger = $('.menu-trigger');
  $('#menu').insertBefore(trigger);
  $('#main').first().remove();
  if (!trigger.next('#slider').length)
    trigger.after(
      `<div id="slider" class="swiper"><div class="swiper-wrapper">
        <div id="main" class="swiper-slide no-bg-change" data-swipe-index="0"><div id="content" class="main"></div></div>
      </div></div>`,
    );
  container = $('#main .main');
  swiper.ele();
  swiper.delete_all(false);
}

/** The last step of every start: whoever waited for it runs now, and the repeating work begins. */
export function platformIsRunning(): void {
  const waiting = app.init.after;
  app.init.after = [];
  runAll(waiting);
  app.init.finished = true;
  if (login.isLoggedIn()) vrel.app.userTypeIsRunning();
  vrel.app.steps.setIntervals();
}
