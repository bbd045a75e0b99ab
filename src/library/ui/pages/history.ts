import { openDialogs } from '../modal/stack';

/** Number of the history entry that the browser is on. Positions can't tell: they are used again after a page has gone. */
let here = Number(history.state?.step) || 0;

/** Gives a page an entry in the browser's history, whose two buttons then turn the pages. */
export function addToHistory(position: number): void {
  here += 1;
  history.pushState({ state: position, step: here }, `State ${position}`, `#p${position}`);
  $(window).off('popstate.pages').on('popstate.pages', turnPage);
  window.addEventListener('popstate', closeDialog, true); // before anybody changes what lies behind the dialog
}

/** The state of an entry for something that changes within the shown page: stepping to it turns none. */
export const stateWithinPage = (more: object): object => ({ ...history.state, step: here, ...more });

/** The first entry has no state: whoever steps back to it is about to leave the app, and the page stays. */
function turnPage(): void {
  const { state } = history;
  if (state?.step === undefined || state.step === here) return;
  if (state.step > here) mySwiper?.slideNext();
  else mySwiper?.slidePrev();
  here = state.step;
}

/** People go back to be rid of a dialog. The page behind it, which they can't see, stays. */
function closeDialog(event: PopStateEvent): void {
  const dialog = $('.popup-classic').length ? $() : openDialogs().filter('[aria-hidden="false"]');
  const way = dialog.find('.vrelModal-button-close, .goes-back:visible').not('.vHidden').last();
  if (!way.length || (event.state?.step ?? 0) >= here) return;
  event.stopImmediatePropagation();
  history.forward();
  way.trigger('click');
}
