import { isUnset, type Unset } from '../../../pure/nothing';

/** Gives what scrolls a slim bar in the app's colours. Some browsers have one anyway: then only Firefox is meant. */
export function customScrollbar(
  target: JQuery | Element | string,
  wheelSpeed?: number | Unset,
  onlyFirefox = false,
): void {
  if (onlyFirefox === true && !isFirefox()) return;
  const element = $(target as Element).addClass('vrel-ps-init');
  if (isUnset(wheelSpeed) || wheelSpeed === 1) return;
  element.on('wheel', ({ originalEvent }) => {
    // The browser has added the plain way already.
    element.scrollTop((element.scrollTop() ?? 0) + (originalEvent as WheelEvent).deltaY * (wheelSpeed - 1));
  });
}
