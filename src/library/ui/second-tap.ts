import { div } from './elements/element';

/** The class of what lies over the whole page, unseen. */
export const COVER = 'invisible-prevent';

/** Some people tap twice. The second tap must not press what the first has opened or uncovered. */
export function swallowSecondTap(): void {
  const cover = div(COVER).appendTo(document.body);
  setTimeout(() => cover.remove(), 300);
}
