import { div } from './elements/element';

/** The class of what lies over the whole page, unseen. */
export const COVER = 'invisible-prevent';

/** Some people tap twice. The second tap must not press what the first has opened or uncovered. */
export function swallowSecondTap(): void {
  const cover = div(COVER).appendTo(document.body);
  setTimeout(() => cover.remove(), 300);
}

/**
 * The same for a double click, as many people make it everywhere. Its second half would close the dialog that the first
 * has opened, answer the question, or press what stands there now.
 */
export function dropSecondClick(): void {
  for (const half of ['mousedown', 'click']) addEventListener(half, dropSecond, { capture: true, once: true });
}

function dropSecond(event: Event): void {
  if ((event as MouseEvent).detail < 2) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}
