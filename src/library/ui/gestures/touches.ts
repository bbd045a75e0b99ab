type Listener = (event: TouchEvent) => void;

/** Follows the fingers on an element for as long as it lives. A touch that the system breaks off ends as `touchcancel`. */
export function onTouches(element: HTMLElement, start: Listener, move: Listener, end: Listener): void {
  const waitsForNothing = { passive: true };
  element.addEventListener('touchstart', start, waitsForNothing);
  element.addEventListener('touchmove', move, { passive: false });
  element.addEventListener('touchend', end, waitsForNothing);
  element.addEventListener('touchcancel', end, waitsForNothing);
}

/** Keeps the browser from scrolling what lies behind, or from loading the page anew, with the same movement. */
export function claim(event: TouchEvent): void {
  if (event.cancelable) event.preventDefault();
}
