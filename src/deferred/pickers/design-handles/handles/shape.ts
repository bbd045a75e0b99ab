import { div } from '../../../../library/ui/elements/element';
import { AFTERGLOW, type Callback, HIGHLIGHT } from './parts';

/** Handles that change one number of an element's shape: its angle, or the radius of its corners. */

/** Both tell their number as an angle. */
interface ShapeData {
  element: JQuery;
  angle: { start: number; current: number; stop: number };
}

type Changed = Callback<[value: number, data: ShapeData]>;

interface Gesture {
  read(): number;
  /** The number after the pointer has gone from one place to another. */
  follow(start: number, from: PointerEvent, to: PointerEvent): number;
  write(value: number): void;
  onStart: Callback<[data: ShapeData]>;
  onStep: Changed;
  onStop: Changed;
}

/** Angles are in radians. */
export function addRotating(
  element: JQuery,
  onStart?: Callback<[data: ShapeData]>,
  onStop?: Changed,
  _unused?: unknown,
  onStep?: Changed,
): void {
  const bearingOf = ({ clientX, clientY }: PointerEvent): number => {
    const { left, top, width, height } = element[0].getBoundingClientRect();
    return Math.atan2(clientY - top - height / 2, clientX - left - width / 2);
  };
  addHandle(element, 'ui-rotatable-handle', {
    read() {
      const { a, b } = new DOMMatrix(element.css('transform'));
      return Math.atan2(b, a);
    },
    follow: (start, from, to) => Number((start + bearingOf(to) - bearingOf(from)).toFixed(7)),
    write: (angle) => element.css('transform', `rotate(${angle}rad)`),
    onStart,
    onStep,
    onStop,
  });
}

/** The radius keeps the unit that it has, and grows as the handle is drawn to the left. */
export function addRounding(
  element: JQuery,
  onStart?: Callback<[data: ShapeData]>,
  onStop?: Callback<[radius: string, data: ShapeData]>,
  _unused?: unknown,
  onStep?: Changed,
): void {
  const radius = (): string => element.css('border-top-left-radius') || '0px';
  const unit = radius().includes('%') ? '%' : 'px';
  const read = (): number => Number.parseFloat(radius());
  const write = (value: number): void => void element.css('border-radius', value + unit);
  addHandle(element, 'ui-radiusable-handle', {
    read,
    follow(start, from, to) {
      const scale = unit === '%' ? 100 / element[0].offsetWidth : 1;
      return Math.max(0, Math.round(start + (from.clientX - to.clientX) * scale));
    },
    write,
    onStart,
    onStep,
    onStop: onStop && ((value, data) => onStop(value + unit, data)),
  });
  write(read());
}

function addHandle(element: JQuery, name: string, { read, follow, write, onStart, onStep, onStop }: Gesture): void {
  element.children(`.${name}`).remove();
  if (element.css('position') === 'static') element.css('position', 'relative');
  const [handle] = div(name).appendTo(element);

  handle.addEventListener('pointerdown', (from) => {
    if (from.button) return;
    from.preventDefault(); // or an element that can be moved too would go along
    handle.setPointerCapture(from.pointerId);
    const start = read();
    const data: ShapeData = { element, angle: { start, current: start, stop: start } };
    element.addClass(HIGHLIGHT);
    if (onStart) onStart(data);

    handle.onpointermove = (to) => {
      const value = follow(start, from, to);
      data.angle = { start, current: value, stop: value };
      write(value);
      if (onStep) onStep(value, data);
    };
    const stop = (): void => {
      handle.onpointermove = null;
      setTimeout(() => element.removeClass(HIGHLIGHT), AFTERGLOW);
      if (onStop) onStop(data.angle.stop, data);
    };
    handle.addEventListener('lostpointercapture', stop, { once: true });
  });
}
