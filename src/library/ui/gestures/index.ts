import type { Unset } from '../../../pure/nothing';
import { bind } from './bind';
import { dragAway } from './drag-away';

type OnClose = (() => void) | Unset;
type OnMove = ((distance: number, x: number) => void) | Unset;

/** How near to an edge a drag must begin that pulls in from there. */
const EDGE = 50;

/** Gestures of a finger on single elements. The three drags are in force half a second after they were asked for. */
export const swipe = {
  bind,

  /** Pulls a sheet down and away, as long as what scrolls in it is at its top. */
  verticalDraggableToBottom(
    element: JQuery,
    scroller?: JQuery | Unset,
    onClose?: OnClose,
    _unused?: unknown,
    fromTop = false,
    noFollow = false,
  ): void {
    const inner = scroller || $();
    const follows = noFollow !== true;
    const own = inner[0]?.style?.overflow ?? ''; // the window has no style
    const lockScrolling = (isLocked: boolean): void => void inner.css('overflow', isLocked ? 'hidden' : own);
    dragAway(
      element,
      { property: 'top', sign: 1, slack: 50, far: 1 / 3, quick: 1 / 5, quickTime: 500, outside: '100vh' },
      {
        marks: { 'data-swipe-close-v': '1', 'data-swipe-v': `v-${random.string()}` },
        accepts: (_touch, touched) =>
          !element.find('.picker.timepicker-fixed').length &&
          !inner.scrollTop() &&
          !isInScroller(touched, element.add(inner)),
        rest: follows && (() => (fromTop === true ? 0 : Number.parseFloat(element.css('top')) || 0)),
        onMove: follows ? (distance) => lockScrolling(distance > 0) : null,
        onClose: () => {
          lockScrolling(false);
          if (onClose) onClose();
        },
      },
    );
  },

  /** For plug-ins. */
  horizontalDraggableEdgeToLeft(element: JQuery, onMove?: OnMove, onClose?: OnClose): void {
    dragAway(
      element,
      { property: 'left', sign: -1, slack: 50, far: 1 / 2, quick: 1 / 3, quickTime: 300, outside: '-100vw' },
      {
        marks: { 'data-swipe-close-h': '1', 'data-swipe-h': `v-${random.string()}` },
        accepts: ({ pageX }) => pageX >= (element.outerWidth() ?? 0) - EDGE,
        onMove,
        onClose,
      },
    );
  },

  horizontalDraggableEdgeToRight(element: JQuery, onMove?: OnMove, onClose?: OnClose): void {
    dragAway(
      element,
      { property: 'left', sign: 1, slack: 20, far: 1 / 2, quick: 1 / 4, quickTime: 300, outside: '100vw' },
      {
        marks: { 'data-swipe-hde': `hde-${random.string()}` },
        accepts: ({ pageX }) => pageX <= EDGE,
        onMove,
        onClose,
      },
    );
  },
};

/** A list or a long text keeps the finger at its top too, or the pull after the one that led there would take the sheet. */
function isInScroller(touched: Element, sheet: JQuery): boolean {
  for (let part: Element | null = touched; part && !sheet.is(part); part = part.parentElement)
    if (part.scrollHeight > part.clientHeight + 1 && /auto|scroll/.test(getComputedStyle(part).overflowY)) return true;
  return false;
}
