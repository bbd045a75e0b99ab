import { vi } from 'vitest';

/** The simulated page has no layout: this has the entries of each list stand one below the other, 100 px high. */
export function stackEntries(scrolled = () => 0): void {
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: Element) {
    const { children = [], scrollTop = 0 } = this.parentElement ?? {};
    const top = 100 * [...children].indexOf(this) - scrollTop - scrolled();
    return { left: 0, right: 100, top, bottom: top + 100 } as DOMRect;
  });
}

/** Presses where the element stands, as a finger does, and tells whether it has heard of that. */
export function press(element: Element, detail = 1): boolean {
  let isHeard = false;
  const hear = () => {
    isHeard = true;
  };
  const clientY = element.getBoundingClientRect().top + 50;
  element.addEventListener('click', hear, { once: true });
  element.dispatchEvent(new MouseEvent('click', { bubbles: true, detail, clientX: 50, clientY }));
  element.removeEventListener('click', hear);
  return isHeard;
}
