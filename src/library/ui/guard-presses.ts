/** Milliseconds in which a finger may still be on its way to what it has set out for. */
const ON_ITS_WAY = 400;

/** Lists that have been painted since they were last changed. */
const painted = new WeakSet<Element>();

/**
 * Call it before entries of a list come, go or move. A press that follows at once was meant for the entry that stands
 * there now, so it doesn't count for another one. `frame` is what stays in its place when something pushes the list down.
 */
export function guardPresses(list: HTMLElement, frame = list): void {
  const isSeen = painted.delete(list);
  requestAnimationFrame(() => setTimeout(() => painted.add(list)));
  if (!isSeen) return;

  const start = startOf(list, frame);
  const places = Array.from(list.children, (entry) => ({ id: idOf(entry), place: entry.getBoundingClientRect() }));
  const drop = (event: MouseEvent): void => {
    const { clientX, clientY, detail } = event;
    const path = event.composedPath();
    const pressed = idOf(path[path.indexOf(list) - 1]);
    // Keyboards and screen readers, which count no presses, mean the entry itself.
    if (!detail || !pressed) return;
    const isMeant = (x: number, y: number): boolean => {
      const meant = places.find(({ place }) => isWithin(place, x, y));
      return !meant || meant.id === pressed;
    };
    const { left, top } = startOf(list, frame);
    const hasOnlyScrolled = (): boolean => isMeant(clientX - left + start.left, clientY - top + start.top);
    if (isMeant(clientX, clientY) || hasOnlyScrolled()) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  list.addEventListener('click', drop, true);
  setTimeout(() => list.removeEventListener('click', drop, true), ON_ITS_WAY);
}

/** Moves as people scroll, also within the list. */
function startOf(list: HTMLElement, frame: HTMLElement): { left: number; top: number } {
  const { left, top } = frame.getBoundingClientRect();
  return { left: left - list.scrollLeft, top: top - list.scrollTop };
}

const idOf = (entry?: EventTarget): string | undefined => (entry as HTMLElement | undefined)?.dataset.id;

const isWithin = ({ left, right, top, bottom }: DOMRect, x: number, y: number): boolean =>
  x >= left && x < right && y >= top && y < bottom;
