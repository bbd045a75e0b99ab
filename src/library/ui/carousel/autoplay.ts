import type { Swiper } from 'swiper';
import { prefersStillness } from '../../../pure/stillness';

/** Turns to the next item from time to time, but not while somebody looks closely, takes a screenshot, or can't bear motion. */
export function playByItself(slider: Swiper, element: JQuery, pause: number): void {
  if (prefersStillness()) return;
  const timer = setInterval(() => {
    if (!document.hidden && !element.is(':hover, :focus-within, .html2canvas-taking-photo')) slider.slideNext();
  }, pause);
  slider.on('destroy', () => clearInterval(timer));
}
