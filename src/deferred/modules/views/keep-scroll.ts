/** Rows, or what a plug-in's element shows, are on their way. */
const BUSY = '[aria-busy="true"], [data-loaded="0"], .on-refresh-enabled.vHidden, .kesto-contentLoader-wrapper';

const LONGEST = 10_000;

/**
 * The rows of a view that is drawn anew come later. For people to stay where they have scrolled to, it keeps its height until
 * they are back. Call the returned function when it is drawn.
 */
export function keepScroll([container]: JQuery): () => void {
  const { scrollTop, scrollHeight } = container; // what the designer has placed floats out of it
  if (!/auto|scroll/.test(getComputedStyle(container).overflowY)) {
    hold(container, scrollHeight);
    return () => {};
  }
  // A station's block would grow out of the screen, and a table in it measures its own height.
  return () => {
    const content = container.querySelector<HTMLElement>(':scope > .htmlgen-scan');
    if (!content) return;
    hold(content, scrollHeight);
    // A field that the view's script has focused stays in sight.
    if (!content.contains(document.activeElement)) container.scrollTop = scrollTop;
  };
}

function hold(element: HTMLElement, height: number): void {
  if (element.style.minHeight) return;
  // Else the browser would follow what stands higher until the rows are back.
  Object.assign(element.style, { minHeight: `${height}px`, overflowAnchor: 'none' });
  const end = Date.now() + LONGEST;
  // Between two pages of rows it is idle for a frame. What is shorter now must not leave people in an empty rest.
  const look = (wasIdle: boolean): void => {
    const isIdle = !element.querySelector(BUSY);
    if ((isIdle && wasIdle) || Date.now() > end) Object.assign(element.style, { minHeight: '', overflowAnchor: '' });
    else requestAnimationFrame(() => look(isIdle));
  };
  requestAnimationFrame(() => look(false));
}
