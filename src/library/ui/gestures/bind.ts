import { isUnset, type Unset } from '../../../pure/nothing';

type Handler = (event: JQuery.TriggeredEvent) => void;

/** How a finger, or a mouse, was moved from where it was pressed to where it was lifted. */
interface Press {
  x: number;
  y: number;
  duration: number;
  /** Since the tap before this one. */
  pause: number;
}

/** What a tap may stray. */
const STILL = 10;

const isStill = ({ x, y }: Press): boolean => Math.hypot(x, y) < STILL;

/** Whether a press was the gesture. The limit is a length in px for swipes, else a time in ms. */
const GESTURES: Record<string, (press: Press, limit: number) => boolean> = {
  swipe: ({ x, y }, limit) => Math.hypot(x, y) >= limit,
  swipeLeft: ({ x, y }, limit) => -x >= limit && -x > Math.abs(y),
  swipeRight: ({ x, y }, limit) => x >= limit && x > Math.abs(y),
  swipeUp: ({ x, y }, limit) => -y >= limit && -y > Math.abs(x),
  swipeDown: ({ x, y }, limit) => y >= limit && y > Math.abs(x),
  tap: isStill,
  doubleTap: (press, limit) => isStill(press) && press.pause <= limit,
  longTap: (press, limit) => isStill(press) && press.duration >= limit,
};

/** `hold` is heard while the finger still rests, every other gesture when it is lifted. */
export function bind<Elements extends JQuery>(
  element: Elements,
  gesture: string,
  handler: Handler,
  threshold?: number | Unset,
): Elements {
  const isSwipe = gesture.startsWith('swipe');
  const usual = isSwipe ? 150 : 500;
  const limit = isUnset(threshold) ? usual : threshold;
  // The pages stay where they are, and the browser scrolls only across the gestures.
  element.addClass('swiper-no-swiping').css('touch-action', (_index, given) => together(given, touchAction(gesture)));
  if (isSwipe) element.on('dragstart', keepFromDragging);

  let lastTap = Number.NEGATIVE_INFINITY;
  element.on('pointerdown', (down) => {
    const events = `.${random.string()}`;
    const press = (event: JQuery.TriggeredEvent): Press => ({
      x: (event.pageX ?? 0) - (down.pageX ?? 0),
      y: (event.pageY ?? 0) - (down.pageY ?? 0),
      duration: event.timeStamp - down.timeStamp,
      pause: event.timeStamp - lastTap,
    });
    const holding = gesture === 'hold' ? window.setTimeout(() => handler(down), limit) : 0;
    const end = (): void => {
      clearTimeout(holding);
      $(document).off(events);
    };
    $(document)
      .on(`pointermove${events}`, (event) => {
        if (!isStill(press(event))) clearTimeout(holding);
      })
      .on(`pointercancel${events}`, end)
      .on(`pointerup${events}`, (event) => {
        end();
        const done = press(event);
        const isMeant = GESTURES[gesture]?.(done, limit);
        lastTap = isStill(done) && !isMeant ? event.timeStamp : Number.NEGATIVE_INFINITY;
        if (isMeant) handler(event);
      });
  });
  return element;
}

function touchAction(gesture: string): string {
  if (gesture === 'swipe') return 'none';
  if (!gesture.startsWith('swipe')) return 'manipulation';
  return /Left|Right/.test(gesture) ? 'pan-y' : 'pan-x';
}

/** What the browser may do with a finger, when another gesture on the element has left it only so much. */
function together(given: string, added: string): string {
  if (['', 'auto', 'manipulation', added].includes(given)) return added;
  return added === 'manipulation' ? given : 'none';
}

/** A mouse would carry pictures and links away, and the swipe would never end. */
function keepFromDragging(event: JQuery.TriggeredEvent): void {
  if (!$(event.target).is('[draggable="true"]')) event.preventDefault();
}
