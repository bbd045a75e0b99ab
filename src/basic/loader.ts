import { parseJson } from '../pure/json';
import { isUnset } from '../pure/nothing';
import { own } from '../pure/own';
import { isStationPage } from '../pure/station-page';
import { flashIcon } from './flash-icon';

/** The app's one busy indicator. Whoever starts it stops it: nothing times out. */
export const loader = {
  start(): void {
    if (showChosenIndicator()) return;
    const modals = $('.vrelModal[aria-hidden="false"]');
    if (modals.length) markBusy(modals);
    else if (!$('body > .kesto-loader').length)
      $('<div class="kesto-loader"><div class="kesto-loader-progress"></div></div>').appendTo(document.body);
  },

  /** Takes away one kind of sign: while a modal is marked, a bar from before stays for the next call. */
  stop(): void {
    const indicators = $('body > .kesto-loader');
    const marked = $('.vrelModal[data-loader="1"]');
    if (indicators.length && (chosenIndicator() || !marked.length)) indicators.remove();
    else unmark(marked);
  },

  isShown: (): boolean => $('body > .kesto-loader, .vrelModal[data-loader="1"]').length > 0,

  animateIcon: flashIcon,
};

/** The indicator that a plug-in offers and the owner has chosen. Stations always show the plain one. */
function chosenIndicator() {
  const name = global_settings.loading_indicators_active;
  return isUnset(name) || isStationPage() ? undefined : own(window.$KESTO_REGISTER_LOADING_INDICATOR, name);
}

function showChosenIndicator(): boolean {
  const indicator = chosenIndicator();
  if (!indicator) return false;
  try {
    const options = global_settings.loading_indicators_opts;
    const cover = $('<div class="kesto-loader kesto-loader-cover">').append(indicator.showFunction(options));
    cover[0].style.setProperty('background-color', parseJson(options).overlay ?? '', 'important');
    cover.appendTo(document.body);
    return true;
  } catch (error) {
    console.warn('The loading indicator failed.', error);
    return false;
  }
}

/** A wait modal shows already that the app is busy, and its own mark must outlast the loader's. */
const WAITING = '[vrel-modal-please-wait-loader="1"]';

function markBusy(modals: JQuery): void {
  modals.not(WAITING).attr('data-loader', 1).find('.vrelModal-header').addClass('kesto-is-loading');
}

function unmark(modals: JQuery): void {
  modals.removeAttr('data-loader').find('.vrelModal-header').removeClass('kesto-is-loading');
}
