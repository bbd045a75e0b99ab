import { div } from '../../../../library/ui/elements/element';
import type { Unset } from '../../../../pure/nothing';

export type Callback<Values extends unknown[]> = ((...values: Values) => void) | Unset;

/** On an element while it is being changed. */
export const HIGHLIGHT = 'highlightDesign';

/** In ms: the click that ends a gesture still finds the element marked. */
export const AFTERGLOW = 200;

/** The element's child of a class, which is made when it has none. */
export function partOf(element: JQuery, name: string): JQuery {
  const found = element.children(`.${name}`);
  return found.length ? found : div(name).appendTo(element);
}

const MOUSE_EVENTS = {
  pointerover: 'mouseover',
  pointerdown: 'mousedown',
  pointermove: 'mousemove',
  pointerup: 'mouseup',
  pointercancel: 'mouseup',
};

/** The widgets for moving and resizing know only the mouse: on their handles a finger stands in for it. */
export function obeyFingers(handles: JQuery): void {
  for (const [name, mouseName] of Object.entries(MOUSE_EVENTS))
    handles.off(`${name}.fingers`).on(`${name}.fingers`, ({ target, originalEvent }) => {
      const { pointerType, clientX, clientY } = originalEvent as PointerEvent;
      if (pointerType === 'touch')
        target.dispatchEvent(
          new MouseEvent(mouseName, { bubbles: true, cancelable: true, buttons: 1, clientX, clientY }),
        );
    });
}
