import { div } from '../../../library/ui/elements/element';
import { giveFocusBack, takeFocus } from '../../../library/ui/focus';
import { afterAnimation } from '../../../pure/after-animation';
import { column, drawer, entriesWithId, lines } from './parts';

const OVERLAY = 'station-sidebar-show';
const HEADER_ICON = '.kesto-header-toggle i';

/** Ways to open and close the station's menu, on phones and beside the dashboard. */
export const drawerOperations = {
  activate,

  /** Opens or closes the menu of a phone. */
  show(): void {
    const isOpening = !drawer().hasClass('show');
    $('#kesto-wrap').toggleClass('sidebar-mobile-opened', isOpening);
    $(HEADER_ICON).attr('class', isOpening ? icon.close : icon.burger);
    if (!isOpening) {
      drawer().removeClass('show');
      return;
    }
    drawer().removeClass('displayNone').addClass('slideInLeft animated show');
    afterAnimation(drawer(), () => drawer().removeClass('slideInLeft animated'));
  },

  hide(): void {
    drawer().addClass('slideOutLeft animated');
    afterAnimation(drawer(), () => drawer().addClass('displayNone').removeClass('slideOutLeft animated show'));
  },

  /** Folds the menu away from wide pages, or back. */
  toggle(): void {
    const isFolding = !drawer().hasClass('toggled');
    drawer().add('#kesto-header').toggleClass('toggled', isFolding);
    $('#kesto-wrap').attr('style', isFolding ? 'margin-left:0;width:100%;' : null);
    const look = isFolding ? 'category button-dark' : 'close button-kestova';
    $('.sidebar-toggler i').attr('class', `kesto-icon kesto-icon-${look}`);
  },

  open(): void {
    document.body.classList.toggle('sidebar-open');
  },
  close(): void {
    document.body.classList.remove('sidebar-open');
  },

  desktopOpen(): void {
    document.body.classList.add(OVERLAY);
    div(OVERLAY).on('click', drawerOperations.desktopClose).appendTo(document.body);
    if (drawer().length) takeFocus(drawer());
  },
  desktopClose(): void {
    const wasOpen = document.body.classList.contains(OVERLAY);
    document.body.classList.remove(OVERLAY);
    $(`div.${OVERLAY}`).remove();
    if (wasOpen) giveFocusBack(drawer());
  },

  // Menus that other code draws may carry a mark that tells whether they are open.
  closeAll(): void {
    drawer().find('i.minimizer.ion-chevron-up').closest('.top:not(.displayNone)').trigger('click');
  },
  /** For plug-ins. */
  openNavigation(kind: string, title: string): void {
    if (kind !== 'top') return;
    const menus = drawer()
      .find('.top span')
      .filter((_index, span) => $(span).attr('text') === title)
      .closest('.top');
    if (!menus.has('i.ion-chevron-up').length) menus.trigger('click');
  },
  scrollTo(entryId: unknown): void {
    const line = entriesWithId(lines(), entryId);
    for (const menu of line.parents('.top').has('i.minimizer.ion-chevron-down'))
      $(menu).find('span').first().trigger('click');
    column().scrollTo(line, 200, 300);
  },
};

/** Closes the menu of a phone once something was chosen in it. */
export function activate(): void {
  drawerOperations.close();
  drawer().removeClass('show');
  $(HEADER_ICON).attr('class', icon.burger);
  $('#customize-container').removeClass('vertical-scrollable');
}
