import { afterAnimation } from '../../pure/after-animation';

/** A busy phone begins to move late. Back in the flow while it still moves, the page would widen the window. */
const SLOW = 2000;

let focusBefore: Element | null = null;

/** Opens or closes the menu. While it moves, further clicks are dropped. */
export function toggleMenu(): void {
  const panel = $('#menu');
  const isOpening = !$('#menu-icon').hasClass('open');
  if (panel.hasClass('animated') || (isOpening && standsBesidePages())) return;
  $('#menu-icon').toggleClass('open', isOpening);
  document.body.classList.toggle('kesto-menu-open', isOpening);

  if (isOpening) {
    focusBefore = document.activeElement;
    vrel.ele.div('kesto-menu-veil').on('click', toggleMenu).appendTo(document.body);
    panel.removeClass('hidden');
  } else $('.kesto-menu-veil').remove();
  page().addClass('pos-fixed');
  around().prop('inert', isOpening);

  const slide = isOpening ? 'slideInLeft' : 'slideOutLeft';
  const rest = (): void => {
    panel.removeClass(`${slide} animated`).toggleClass('hidden', !isOpening);
    page().toggleClass('pos-fixed', isOpening);
    if (isOpening) closeBesidePages();
  };
  if (standsBesidePages()) rest();
  else {
    panel.addClass(`${slide} animated`);
    afterAnimation(panel, rest, SLOW);
  }
  if (isOpening) panel.attr('tabindex', -1).trigger('focus');
  else if (focusBefore instanceof HTMLElement) focusBefore.focus();
}

/** In a wide window the menu of some apps stands there for good, and has no closer. */
const standsBesidePages = (): boolean => $('#sidebar-closer').css('display') === 'none';

/** A tablet may be turned while the menu is open, also while it moves. */
export function closeBesidePages(): void {
  if (standsBesidePages()) sidebar.close();
}

/** What moves aside: the guest's pages, or the one area of a station. */
const page = (): JQuery => (app.station_enabled === true ? $('#content.main.station') : $('#slider'));
const around = (): JQuery => page().add('.kesto-element-headers, .kesto-element-bars');
