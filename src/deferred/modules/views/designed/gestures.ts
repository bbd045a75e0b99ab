import { press } from '../../../../library/ui/elements/as-button';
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

const BUTTON = '.pointer[role="button"]';

/** A row stays the same element when it is filled again. */
const bound = new WeakSet<HTMLElement>();

export function bindGestures(element: HTMLElement, drawing: Drawing, args: any, play: Play): void {
  const isClickable = !!args?.click?.workflowId;
  const hasSwipes = isSwiped(element);
  if (!(isClickable || hasSwipes) || bound.has(element)) return;
  bound.add(element);
  if (isClickable) bindClick(element, drawing, (event) => play(args.click, event));
  if (!hasSwipes) return;
  for (const name of ['swipeleft', 'swiperight']) element.setAttribute(`data-event-binded-${name}`, '1');
  // Few rows of a list are ever touched. The press that binds them is still heard, on its way back up.
  const bind = (): void => bindSwipes(element, drawing, (name) => args?.[name]?.workflowId && play(args[name]));
  element.addEventListener('pointerdown', bind, { capture: true, once: true });
}

/** Lets the keyboard press all that will be clickable in a view. */
export const hearKeys = (root: HTMLElement): void => void $(root).on('keydown', BUTTON, press);

export const isSwiped = (element: HTMLElement): boolean =>
  isEnabled(element, 'swipeLeft') || isEnabled(element, 'swipeRight');

const isEnabled = (element: HTMLElement, name: string): boolean =>
  element.getAttribute(`data-event-enabled-${name.toLowerCase()}`) === '1';

/**
 * Shows the keyboard and screen readers what can be pressed, once all in it is ready. A button should hold no other one:
 * around some, the first words of its own are the button, if it has any, and their click goes on outwards.
 */
export function showButton(element: HTMLElement): void {
  const isFree = (part: Element): boolean => !part.matches(`${BUTTON}, .displayNone`) && !part.querySelector(BUTTON);
  const words =
    !!element.querySelector(BUTTON) && [...element.children].find((part) => part.textContent?.trim() && isFree(part));
  if (words) for (const name of ['role', 'tabindex']) element.removeAttribute(name);
  markButton(words || element);
}

/** For an element that buttons have come into. */
export function showButtonAround(element: HTMLElement): void {
  const around = element.closest<HTMLElement>(BUTTON);
  if (around) showButton(around);
}

function markButton(element: Element): void {
  element.classList.add('pointer');
  element.setAttribute('role', 'button');
  element.setAttribute('tabindex', '0');
}

/** The click goes on outwards, but only the innermost element answers it. */
function bindClick(element: HTMLElement, drawing: Drawing, clicked: (event: unknown) => void): void {
  element.classList.add('pointer');
  // Lists have hundreds of these: the page's own way is much quicker than that of `$`.
  element.addEventListener('click', (event) => {
    event.preventDefault();
    if (drawing.preventClick) return;
    holdClicks(drawing);
    // Its own toggle: the first one of the page may belong to a view behind this dialog.
    if (element.closest('.kesto-flow-sidebar.open'))
      drawing.container.find('.kesto-flow-sidebar-toggle').first().trigger('click');
    clicked(($.event as any).fix(event));
  });
}

function holdClicks(drawing: Drawing): void {
  drawing.preventClick = true;
  setTimeout(() => {
    drawing.preventClick = false;
  }, 10);
}

/** A swipe leaves its name on the element, for the styles; one the other way only takes that back. */
function bindSwipes(element: HTMLElement, drawing: Drawing, swiped: (name: string) => void): void {
  let last = Number.NEGATIVE_INFINITY;
  for (const name of Object.keys(OPPOSITE)) {
    clickEvents[name].bind($(element), () => {
      holdClicks(drawing); // a mouse ends its swipe with one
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
