type Listener = (event: TouchEvent) => void;

/** The browser may scroll meanwhile: it doesn't wait for these listeners. */
const OPTIONS = { passive: true };

/** Follows the fingers on an element for as long as it lives. A touch that the system breaks off ends as `touchcancel`. */
export function onTouches(element: HTMLElement, start: Listener, move: Listener, end: Listener): void {
  element.addEventListener('touchstart', start, OPTIONS);
  element.addEventListener('touchmove', move, OPTIONS);
  element.addEventListener('touchend', end, OPTIONS);
  element.addEventListener('touchcancel', end, OPTIONS);
}
