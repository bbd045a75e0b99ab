import { afterAnimation } from '../../pure/after-animation';

/** A busy phone begins to move late. Back in the flow while it still moves, the page would widen the window. */
const SLOW = 2000;

let focusBefore: Element | null = null;

/** Opens or closes the menu. While it moves, further clicks are dropped. */
export function toggleMenu(): void {
  const panel = $('#menu');
  if (panel.hasClass('animated')) return;
  const isOpening = $('#menu-icon').toggleClass('open').hasClass('open');
  document.body.classList.toggle('kesto-menu-open', isOpening);

  if (isOpening) {
    focusBefore = document.activeElement;
    vrel.ele.div('kesto-menu-veil').on('click', toggleMenu).appendTo(document.body);
    panel.removeClass('hidden');
  } else $('.kesto-menu-veil').remove();
  page().addClass('pos-fixed');
  around().prop('inert', isOpening);

  const slide = isOpening ? 'slideInLeft' : 'slideOutLeft';
  panel.addClass(`${slide} animated`);
  const rest = (): void => {
    panel.removeClass(`${slide} animated`).toggleClass('hidden', !isOpening);
    page().toggleClass('pos-fixed', isOpening);
  };
  afterAnimation(panel, rest, SLOW);
  if (isOpening) panel.attr('tabindex', -1).trigger('focus');
  else if (focusBefore instanceof HTMLElement) focusBefore.focus();
}

/** What moves aside: the guest's pages, or the one area of a station. */
const page = (): JQuery => (app.station_enabled === true ? $('#content.main.station') : $('#slider'));
const around = (): JQuery => page().add('.kesto-element-headers, .kesto-element-bars');
