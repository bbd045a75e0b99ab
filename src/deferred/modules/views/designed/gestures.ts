import { asButton } from '../../../../library/ui/elements/as-button';
import { swipe } from '../../../../library/ui/gestures';
import type { Id } from '../../definition';
import type { Drawing } from './drawing';

type Bind = (element: JQuery, fn: (event?: any) => void) => void;
type Play = (link: { moduleId: Id; workflowId: Id }, event?: unknown) => void;

/** What can start a workflow on an element of a designed view. */
export const clickEvents: Record<string, { bind: Bind }> = {
  click: { bind: (element, fn) => void element.on('click', fn) },
  swipeLeft: { bind: (element, fn) => void swipe.bind(element, 'swipeLeft', fn) },
  swipeRight: { bind: (element, fn) => void swipe.bind(element, 'swipeRight', fn) },
};

const OPPOSITE: Record<string, string> = { swipeLeft: 'swipeRight', swipeRight: 'swipeLeft' };

/** A row stays the same element when it is filled again. */
const bound = new WeakSet<HTMLElement>();

export function bindGestures(element: HTMLElement, drawing: Drawing, args: any, play: Play): void {
  const isClickable = !!args?.click?.workflowId;
  const isSwiped = isEnabled(element, 'swipeLeft') || isEnabled(element, 'swipeRight');
  if (!(isClickable || isSwiped) || bound.has(element)) return;
  bound.add(element);
  if (isClickable) bindClick($(element), drawing, (event) => play(args.click, event));
  if (isSwiped) bindSwipes(element, (name) => args?.[name]?.workflowId && play(args[name]));
}

const isEnabled = (element: HTMLElement, name: string): boolean =>
  element.getAttribute(`data-event-enabled-${name.toLowerCase()}`) === '1';

/** The click goes on outwards, but only the innermost element answers it. */
function bindClick(element: JQuery, drawing: Drawing, clicked: (event: unknown) => void): void {
  element[0].classList.add('pointer');
  clickEvents.click.bind(asButton(element), (event) => {
    event?.preventDefault();
    if (drawing.preventClick) return;
    drawing.preventClick = true;
    setTimeout(() => {
      drawing.preventClick = false;
    }, 10);
    if (element.closest('.kesto-flow-sidebar.open').length) $('.kesto-flow-sidebar-toggle').first().trigger('click');
    clicked(event);
  });
}

/** A swipe leaves its name on the element, for the styles; one the other way only takes that back. */
function bindSwipes(element: HTMLElement, swiped: (name: string) => void): void {
  let last = Number.NEGATIVE_INFINITY;
  for (const name of Object.keys(OPPOSITE)) {
    element.setAttribute(`data-event-binded-${name.toLowerCase()}`, '1');
    clickEvents[name].bind($(element), () => {
      if (Date.now() - last < 50) return;
      last = Date.now();
      if (element.dataset.eventState === OPPOSITE[name]) delete element.dataset.eventState;
      else if (isEnabled(element, name)) {
        element.dataset.eventState = name;
        swiped(name);
      }
    });
  }
}
