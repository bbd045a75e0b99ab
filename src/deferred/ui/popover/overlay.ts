import { div } from '../../../library/ui/elements/element';

const OVERLAY = 'kesto-rightclick-overlay';

/** A layer behind a box that catches every click beside it. */
export function addOverlay(box: JQuery, onClick: () => void): JQuery {
  const overlay = div(OVERLAY).insertBefore(box);
  return overlay.on('click contextmenu', (event) => {
    event.preventDefault();
    onClick();
  });
}

export const hasOverlay = (box: JQuery): boolean => box.prev().hasClass(OVERLAY);

export const overlays = (): JQuery => $(`.${OVERLAY}`);

/** Their handlers stay: whoever clicks one overlay after the other reaches them all. */
export function removeOverlays(): void {
  for (const overlay of overlays().toArray()) overlay.remove();
}
