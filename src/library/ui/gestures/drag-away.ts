import type { Unset } from '../../../pure/nothing';
import { claim, onTouches } from './touches';

type Callback = (() => void) | Unset;

interface Direction {
  property: 'top' | 'left';
  /** Which way along the page's axis leads out: 1 or -1. */
  sign: number;
  /** The element stays until the finger has come this far. */
  slack: number;
  /** The shares of the element's size beyond which it leaves, and the time within which the smaller one is enough. */
  far: number;
  quick: number;
  quickTime: number;
  outside: string;
}

interface Drag {
  marks: Record<string, string>;
  /** Whether a touch that begins like this may take the element away. */
  accepts: (touch: Touch, touched: Element) => boolean;
  /** Tells where the element stands at rest, if not at 0. It is `false` when it doesn't follow the finger. */
  rest?: false | (() => number);
  onMove?: ((distance: number, x: number) => void) | Unset;
  onClose?: Callback;
}

/** Longer than the way into a dialog: a finger that opened it must not take it away. */
const SET_UP = 500;
const LEAVING = 300;

/** What has this class takes nothing away when a finger pulls at it. */
export const HOLDS = 'holds-its-place';

/** Lets a finger push an element out of the window. Whoever asked for it removes the element then. */
export function dragAway(element: JQuery, direction: Direction, drag: Drag): void {
  const { property, sign, slack, outside } = direction;
  const [target] = element;
  let start: { x: number; y: number; time: number; place: number } | undefined;
  let distance = 0;
  let wasMoved = false;
  /** What its owner has written into its style. */
  let own = '';

  const moveTo = (place: string): void => target.style.setProperty(property, place, 'important');
  const springBack = (): void => {
    element.addClass('restoring-top').css(property, own);
    setTimeout(() => element.removeClass('restoring-top'), LEAVING);
    if (drag.onMove) drag.onMove(0, 0);
  };

  const onStart = (event: TouchEvent): void => {
    const [touch, second] = event.touches;
    const touched = event.target as Element;
    if (second && start && wasMoved) springBack(); // two fingers zoom
    distance = 0;
    wasMoved = false;
    const isHeld = !!touched.closest(`.${HOLDS}`) || scrollsBack(touched, target, direction);
    own = target.style[property];
    const place = drag.rest ? drag.rest() : 0;
    const isFree = !second && !isHeld && drag.accepts(touch, touched);
    start = isFree ? { x: touch.pageX, y: touch.pageY, time: event.timeStamp, place } : undefined;
  };
  const onMove = (event: TouchEvent): void => {
    if (!start) return;
    const [touch] = event.touches;
    const moved = [touch.pageX - start.x, touch.pageY - start.y];
    const [along, across] = property === 'top' ? moved.reverse() : moved;
    if (!wasMoved && (event.defaultPrevented || Math.abs(across) > Math.abs(along))) {
      start = undefined; // the finger scrolls, or pulls at something else
      return;
    }
    distance = along;
    if (distance * sign > 0) claim(event);
    if (distance * sign < slack) return;
    if (drag.rest !== false) {
      // A sheet that only stands at the bottom has no place yet to catch up from, and would jump.
      if (!wasMoved) {
        moveTo(`${start.place}px`);
        target.getBoundingClientRect();
      }
      moveTo(`${start.place + distance}px`);
    }
    wasMoved = true;
    if (drag.onMove) drag.onMove(distance, touch.pageX);
  };
  const onEnd = (event: TouchEvent): void => {
    if (!start) return;
    const size = (property === 'top' ? element.outerHeight() : element.outerWidth()) ?? 0;
    const isQuick = event.timeStamp - start.time <= direction.quickTime;
    const isOut = distance * sign > size * (isQuick ? direction.quick : direction.far);
    start = undefined;
    if (isOut && event.type === 'touchend') {
      element.addClass('restoring-top');
      moveTo(outside);
      setTimeout(() => {
        if (drag.onClose) drag.onClose();
      }, LEAVING);
    } else if (wasMoved) springBack();
  };

  setTimeout(() => {
    element.attr(drag.marks);
    onTouches(target, onStart, onMove, onEnd);
  }, SET_UP);
}

/** Whether the finger would first bring back what has been scrolled under it: a list, or a long text in its field. */
function scrollsBack(touched: Element, element: Element, { property, sign }: Direction): boolean {
  const scrolled = property === 'top' ? 'scrollTop' : 'scrollLeft';
  for (let part: Element | null = touched; part && element.contains(part); part = part.parentElement)
    if (part[scrolled] * sign > 0) return true;
  return false;
}
