const PARTS = ['menu_container', 'back_container', 'logo_container'].map((name) => `> [data-designer="${name}"]`);

/** Keeps `--header-start` equal to how far menu, Back and logo reach, for the bar that stands behind them. */
export function announceStart(header: JQuery): void {
  if (typeof ResizeObserver === 'undefined') return;
  const parts = header.find(PARTS.join()).get();
  const announce = (): void => {
    const end = Math.max(...parts.map(({ offsetLeft, offsetWidth }) => offsetLeft + offsetWidth));
    document.documentElement.style.setProperty('--header-start', `${end}px`);
    if (!header[0].isConnected) observer.disconnect();
  };
  // Not at once: it may change the size of the bar, which others observe.
  const observer = new ResizeObserver(() => requestAnimationFrame(announce));
  // The margins of a wide screen move the parts without changing their size.
  for (const element of [header[0], ...parts]) observer.observe(element);
}
