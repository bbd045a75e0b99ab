import { swipe } from '../../../library/ui/gestures';
import { swallowSecondTap } from '../../../library/ui/second-tap';

export const HEARS_HOLD = 'hears-hold';

/** Browsers that take a held touch for a right click have told it by then. */
const HELD = 700;

/** On iPhones and iPads a held touch is no right click: the element hears of one in its place. */
export function hearHeldTouch(element: HTMLElement): void {
  let lastRightClick = 0;
  element.addEventListener('contextmenu', ({ timeStamp }) => {
    lastRightClick = timeStamp;
  });
  const hold = (down: JQuery.TriggeredEvent): void => {
    const { pointerType, pageX, pageY } = down.originalEvent as PointerEvent;
    if (pointerType !== 'touch' || lastRightClick > down.timeStamp) return;
    $(element).trigger($.Event('contextmenu', { pageX, pageY }));
    // The finger lies on what has opened, which must not be pressed when it is lifted.
    $(document).on('pointerup.held pointercancel.held', () => {
      $(document).off('.held');
      swallowSecondTap();
    });
  };
  swipe.bind($(element).addClass(HEARS_HOLD), 'hold', hold, HELD);
}
