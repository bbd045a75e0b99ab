/** Owners write for wide screens. On a phone their pictures shrink, and each wide table scrolls by itself. */
export function fitOwnersMarkup(written: JQuery): JQuery {
  written.find('table').not('table table').wrap('<div class="owners-table swiper-no-swiping">');
  return written.addClass('owners-markup');
}
