import { shownPage } from '../../core/active';
import { covers, leaveCover } from '../../ui/pages/covers';

/**
 * The device's back button: dialogs keep the page, and a menu over it closes. Then the app's own way back counts, at a
 * station that out of an open order. Else the pages turn back, and at the first one the app ends. Popups are no obstacle.
 */
export function listenToBackButton(): void {
  document.addEventListener('backbutton', (event) => {
    if ($('.vrelModal').length) return;
    if (covers().not('.popup-classic').length) {
      leaveCover();
      return;
    }
    const back = $('.kesto-element-bars [data-designer="bar_back"], .station .back-button:visible').not('.displayNone');
    if (back.length) {
      back.trigger('click');
      return;
    }
    event.preventDefault();
    const page = shownPage();
    // A device that has become a station still holds a guest's pages.
    if (page?.isConnected && page.previousElementSibling) mySwiper?.slidePrev();
    else (navigator as { app?: { exitApp(): void } }).app?.exitApp();
  });
}
