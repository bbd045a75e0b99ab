import type { Swiper } from 'swiper';

/** Turns to the next item from time to time, but not while somebody looks closely, takes a screenshot, or can't bear motion. */
export function playByItself(slider: Swiper, element: JQuery, pause: number): void {
  if (window.matchMedia?.('(prefers-reduced-motion: reduce)').matches) return;
  const timer = setInterval(() => {
    if (!document.hidden && !element.is(':hover, :focus-within, .html2canvas-taking-photo')) slider.slideNext();
  }, pause);
  slider.on('destroy', () => clearInterval(timer));
}
