const TAPS = 16;

/** Many taps on the element lead to the experimental mode. */
export function leadToBeta(element: JQuery): JQuery {
  return element.on('click', () => {
    const taps = Number(element.attr('data-click') ?? 0) + 1;
    element.attr('data-click', taps < TAPS ? taps : null);
    if (taps >= TAPS) vrel.beta();
  });
}
