import { div } from './elements/element';

/** The class of what lies over the whole page, unseen. */
export const COVER = 'invisible-prevent';

/** Lets nothing be pressed for as long as the second half of a double tap may take. */
export function swallowSecondTap(): void {
  const cover = div(`${COVER} is-brief`).appendTo(document.body);
  setTimeout(() => cover.remove(), 300);
}

/**
 * Many people tap or click twice everywhere. The second half must not close the dialog that the first has opened, answer
 * its question, or press what stands there now.
 */
export function dropSecondPress(): void {
  for (const half of ['mousedown', 'click']) addEventListener(half, dropSecond, { capture: true, once: true });
  if (isMobileSize()) swallowSecondTap(); // some phones take each tap for a first one
}

function dropSecond(event: Event): void {
  if ((event as MouseEvent).detail < 2) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}
