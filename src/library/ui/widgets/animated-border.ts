/** Draws the moving border while the pointer is on the element. */
export function animatedBorderOnHover(element: JQuery): JQuery {
  const draw = (isLeaving: boolean): void => void vrel.plugins.animatedBorder(element, null, isLeaving);
  return element.on({ mouseenter: () => draw(false), mouseleave: () => draw(true) });
}
