/** Keeps a custom property of the page equal to an element's size, in pixels, so that others can leave room for it. */
export function announceSize(
  element: HTMLElement | undefined,
  property: string,
  side: 'offsetWidth' | 'offsetHeight',
): void {
  if (!element || typeof ResizeObserver === 'undefined') return;
  const observer = new ResizeObserver(() => {
    document.documentElement.style.setProperty(property, `${element[side]}px`);
    if (!element.isConnected) observer.disconnect();
  });
  observer.observe(element);
}
