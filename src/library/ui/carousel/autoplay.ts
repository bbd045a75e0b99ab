import type { Swiper } from 'swiper';
import { prefersStillness } from '../../../pure/stillness';

/** Turns to the next item from time to time, but not while somebody looks closely, takes a screenshot, or can't bear motion. */
export function playByItself(slider: Swiper, element: JQuery, pause: number): void {
  if (prefersStillness()) return;
  // Where nothing hovers, what was tapped last counts as hovered.
  const hovered = window.matchMedia?.('(hover: none)').matches ? '' : ':hover, ';
  const timer = setInterval(() => {
    if (!document.hidden && !element.is(`${hovered}:focus-within, .html2canvas-taking-photo`)) slider.slideNext();
  }, pause);
  slider.on('destroy', () => clearInterval(timer));
}
