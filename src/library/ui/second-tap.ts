import { div } from './elements/element';

/** Some people tap twice. The second tap must not press what the first has opened or uncovered. */
export function swallowSecondTap(): void {
  const cover = div('invisible-prevent').appendTo(document.body);
  setTimeout(() => cover.remove(), 300);
}
