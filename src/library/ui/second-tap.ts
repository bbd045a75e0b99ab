import { div } from './elements/element';

/** The class of what lies over the whole page, unseen. */
export const COVER = 'invisible-prevent';

/** Some people tap twice. The second tap must not press what the first has opened or uncovered. */
export function swallowSecondTap(): void {
  const cover = div(COVER).appendTo(document.body);
  setTimeout(() => cover.remove(), 300);
}

/**
 * The same for a double click, as many people make it everywhere: the half that follows the opening or closing of a dialog
 * would close it at once, answer its question, or press what lay below.
 */
export function dropSecondClick(): void {
  for (const half of ['mousedown', 'click']) addEventListener(half, dropSecond, { capture: true, once: true });
}

function dropSecond(event: Event): void {
  if ((event as MouseEvent).detail < 2) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}
