import { inFront, updateReach } from './in-front';

/** What had the focus before something lay over it, the latest first: that may have gone with what it was in. */
const before = new WeakMap<Element, Element[]>();

/** Whether the keyboard has brought the focus here. Safari knows no such selector before 15.4, and throws. */
export function hasRing(element: Element | null): boolean {
  try {
    return !!element?.matches(':focus-visible');
  } catch {
    return false;
  }
}

/** What gets the focus back from the dialogs and messages that lie over it. */
export const focusedBelow = (): Element[] => before.get(inFront() as Element) ?? [];

/** Whoever draws a control anew under a dialog says so, as the focus may go back to it. */
export function replaceInFocus(former: Element | undefined, successor: Element | undefined): void {
  for (const cover of $('.vrelModal, .popup-classic')) {
    const noted = before.get(cover) ?? [];
    const place = noted.indexOf(former as Element);
    if (successor && place >= 0) noted[place] = successor;
  }
}

/** On a phone a closed dialog takes a moment to leave. */
const stays = (element: Element): boolean => element.isConnected && !element.closest('[data-success]');

/** Moves the focus into what has just opened. */
export function takeFocus(cover: JQuery): void {
  noteFocus(cover);
  cover[0].focus({ preventScroll: true });
}

export function noteFocus(cover: JQuery): void {
  const element = document.activeElement;
  const around = element?.closest('body > *');
  const earlier = (around && before.get(around)) ?? [];
  before.set(cover[0], [...(element ? [element] : []), ...earlier.filter(stays)]);
}

/** The browser lays the page out for it, so whoever opens a dialog draws its content first, and may focus a part of it. */
export function focusFrontSoon(): void {
  queueMicrotask(() => {
    const front = inFront();
    if (!front?.contains(document.activeElement)) front?.focus({ preventScroll: true });
  });
}

/** Puts the focus back to where it was before the cover came, or to what is in front now. */
export function giveFocusBack(cover: JQuery): void {
  updateReach(); // else what was covered couldn't take it
  const element = before.get(cover[0])?.find(stays);
  if (element instanceof HTMLElement) element.focus({ preventScroll: true });
  if (document.activeElement === document.body) inFront()?.focus({ preventScroll: true });
}

/** Takes a cover out of the page, and gives back the focus that it had. */
export function removeCover(cover: JQuery): void {
  const hadFocus = !!cover[0]?.contains(document.activeElement);
  cover.remove();
  if (hadFocus) giveFocusBack(cover);
}

const FOCUSABLE = 'a[href], button, input, select, textarea, [tabindex]';

const isShown = (element: Element): boolean => getComputedStyle(element).visibility !== 'hidden';

/** Keeps the tabulator inside. */
export function keepFocus(cover: JQuery): void {
  cover.on('keydown', (event) => {
    if (event.key !== 'Tab') return;
    const reachable = cover
      .find(FOCUSABLE)
      .filter(':visible')
      .not('[disabled], [tabindex="-1"]')
      .toArray()
      .filter(isShown);
    const [first, last] = [reachable[0], reachable[reachable.length - 1]];
    const isAtEnd = document.activeElement === (event.shiftKey ? first : last);
    if (!isAtEnd && document.activeElement !== cover[0]) return;
    event.preventDefault();
    (event.shiftKey ? last : first)?.focus();
  });
}
