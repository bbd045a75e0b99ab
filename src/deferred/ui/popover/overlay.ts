import { div } from '../../../library/ui/elements/element';

const OVERLAY = 'kesto-rightclick-overlay';

/** Catches every click beside a box, and beside those from which it was opened: they stay in use. */
export function addOverlay(box: JQuery, onClick: () => void): JQuery {
  const first = firstOf(box);
  const overlay = div(OVERLAY, '', { 'data-of': box.attr('r') });
  return overlay
    .css('--layer', first.css('--layer'))
    .insertBefore(first)
    .on('click contextmenu', (event) => {
      event.preventDefault();
      onClick();
    });
}

function firstOf(box: JQuery): JQuery {
  const opener = $(`[data-tt="${box.attr('r')}"]`).closest('.popover-base');
  return opener.length ? firstOf(opener) : box;
}

export const hasOverlay = (box: JQuery): boolean => overlays().is(`[data-of="${box.attr('r')}"]`);

export const overlays = (): JQuery => $(`.${OVERLAY}`);

/** Their handlers stay: whoever clicks one overlay after the other reaches them all. */
export function removeOverlays(): void {
  for (const overlay of overlays().toArray()) overlay.remove();
}
