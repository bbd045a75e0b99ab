import { div } from '../../../library/ui/elements/element';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';

const CONTAINER = 'kesto-animatedBorder-container';
const STRIP = 'kesto-animatedBorder-animation';

/** Frames an element, in place of the previous one. The strips are there for the style sheets of businesses to move. */
export function animatedBorder(element: JQuery, previous?: JQuery | Unset, remove?: unknown): JQuery | undefined {
  if (previous) clear(previous);
  clear(element).removeClass(CONTAINER);
  if (isOn(remove)) return undefined;
  const strips = ['top', 'right delay', 'bottom delay', 'left'].map((side) => div(`${STRIP} ${side}`));
  return element.addClass(`${CONTAINER} active`).append(strips);
}

/** Draws the frame while the pointer is on the element. */
export function animatedBorderOnHover(element: JQuery): JQuery {
  const draw = (isLeaving: boolean): void => void animatedBorder(element, null, isLeaving);
  return element.on({ mouseenter: () => draw(false), mouseleave: () => draw(true) });
}

/** An element without a frame may be active for reasons of its own. */
function clear(element: JQuery): JQuery {
  element.filter(`.${CONTAINER}`).removeClass('active').children(`.${STRIP}`).remove();
  return element;
}
