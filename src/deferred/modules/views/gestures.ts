import { swipe } from '../../../library/ui/gestures';

type Bind = (element: JQuery, fn: (event?: any) => void) => void;

/** What can start a workflow on an element of a designed view. */
export const clickEvents: Record<'click' | 'swipeLeft' | 'swipeRight', { bind: Bind }> = {
  click: { bind: (element, fn) => void element.on('click', fn) },
  swipeLeft: { bind: (element, fn) => void swipe.bind(element, 'swipeLeft', fn) },
  swipeRight: { bind: (element, fn) => void swipe.bind(element, 'swipeRight', fn) },
};
