const WORDS = '.textVisible > .kesto-element-bars-entry > span';

/** In the header, words that have no room beside their icons go below them, and closer together if they must. */
export function fitWords(bar: HTMLElement): void {
  if (typeof ResizeObserver === 'undefined') return;
  const fit = (): void => {
    bar.removeAttribute('data-stacked');
    // On a phone they stand there anyway, and measuring would hold up the first screen.
    const words = window.innerWidth >= 1024 ? [...bar.querySelectorAll(WORDS)] : [];
    for (const way of ['apart', 'close']) if (words.some(isCutOff)) bar.setAttribute('data-stacked', way);
    if (bar.isConnected) return;
    sizes.disconnect();
    room.disconnect();
  };
  // Not at once: an observer may not change the size of what it observes.
  const fitSoon = (): void => void requestAnimationFrame(fit);
  // The window gives room, and entries take it when their words change.
  const sizes = new ResizeObserver(fitSoon);
  for (const element of [document.documentElement, ...bar.children]) sizes.observe(element);
  // So does the header, which tells it in the page's style: no entry grows by itself when its word stands below.
  const room = new MutationObserver(fitSoon);
  room.observe(document.documentElement, { attributeFilter: ['style'] });
}

/** A fraction of a pixel costs a word two of its letters, and `scrollWidth` knows no fractions. */
function isCutOff(word: Element): boolean {
  const letters = document.createRange();
  letters.selectNodeContents(word);
  return letters.getBoundingClientRect().width > word.getBoundingClientRect().width + 0.05;
}
