/** Keeps `--bar-height` equal to the bar's, so that others can leave room for it. */
export function announceHeight(bar: HTMLElement): void {
  if (typeof ResizeObserver === 'undefined') return;
  const observer = new ResizeObserver(() => {
    document.documentElement.style.setProperty('--bar-height', `${bar.offsetHeight}px`);
    if (!bar.isConnected) observer.disconnect();
  });
  observer.observe(bar);
}
