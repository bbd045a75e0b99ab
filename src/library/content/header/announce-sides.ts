const BEFORE = ['menu_container', 'back_container', 'logo_container'];

/** Keeps `--header-start` equal to how far menu, Back and logo reach, and `--header-end` to the width of what stands behind the bar. */
export function announceSides(header: JQuery): void {
  if (typeof ResizeObserver === 'undefined') return;
  const part = (name: string): HTMLElement => header.children(`[data-designer="${name}"]`)[0];
  const [icons, ...before] = ['icon_container', ...BEFORE].map(part);
  const announce = (): void => {
    if (!header[0].isConnected) {
      observer.disconnect();
      return;
    }
    const start = Math.max(...before.map(({ offsetLeft, offsetWidth }) => offsetLeft + offsetWidth));
    const { style } = document.documentElement;
    style.setProperty('--header-start', `${start}px`);
    style.setProperty('--header-end', `${icons.offsetWidth}px`);
  };
  // Not at once: it may change the size of the bar, which others observe.
  const observer = new ResizeObserver(() => requestAnimationFrame(announce));
  // The margins of a wide screen move the parts without changing their size.
  for (const element of [header[0], icons, ...before]) observer.observe(element);
}
