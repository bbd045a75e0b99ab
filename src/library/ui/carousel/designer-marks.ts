/**
 * By these keys a business designs the parts. Later ones win where an element is found twice. Both arrows share a key,
 * so that one design serves them.
 */
const PARTS: [selector: string, key: string, en: string, de: string][] = [
  ['.owl-dots', 'owl-dots', 'Dots Container', 'Punkte Behälter'],
  ['.owl-dot span', 'owl-dot-span', 'Dot', 'Punkt'],
  ['.owl-dot.active span', 'owl-dot-span-active', 'Active dot', 'Aktiver Punkt'],
  ['.owl-carousel', 'owl', 'Container', 'Behälter'],
  ['.owl-nav', 'owl-nav', 'Navigation Container', 'Navigation Behälter'],
  ['.owl-stage-outer', 'owl-stage-outer', 'Owl Stage Outer', 'Owl Stage Outer'],
  ['.owl-stage', 'owl-stage', 'Owl Stage', 'Owl Stage'],
  ['.owl-item', 'owl-item', 'Owl Item', 'Owl Item'],
  ['.owl-item img', 'owl-item-img', 'Owl Image', 'Owl Image'],
  ['.owl-next', 'owl-next', 'Button Next', 'Button Next'],
  ['.owl-prev', 'owl-prev', 'Button Prev', 'Button Prev'],
  ['.owl-next i', 'owl-icon-next', 'Next Icon', 'Next Icon'],
  ['.owl-prev i', 'owl-icon-next', 'Prev Icon', 'Prev Icon'],
];

export function markForDesigner(element: JQuery): void {
  for (const [selector, key, en, de] of PARTS)
    element
      .find(selector)
      .add(element.filter(selector))
      .attr({ 'data-designer': key, 'data-designer-label': JSON.stringify({ en, de }) });
}
