/*
 * Builds an overlay with an icon and perhaps a text, puts it above the topmost overlay and removes
 * it when its time is up. With a target, the heading shrinks towards it during that same time.
 */
import { isUnset, type Unset } from '../pure/nothing';
import { prefersStillness } from '../pure/stillness';

const FLASH = '.plainmodal-overlay.loader';

/** Flashes a large icon over the page, as the answer to what the user has just done. It may fly to a target. */
export function flashIcon(
  kind?: string | Unset,
  extraClass?: string | Unset,
  text?: string | Unset,
  duration?: number | Unset,
  target?: any,
): void {
  $(FLASH).remove();
  // Read after the old flash is gone, or each flash would climb above the last. Without a number
  // this is NaN, and the style sheet's own level stays.
  const top = Number.parseInt($('.plainmodal-overlay').last().css('z-index'), 10);
  const time = isUnset(duration) ? (text ? 2000 : 500) : duration;

  const heading = $('<h2 class="isLoading animateIcon">').append($('<i>').addClass(iconClasses(kind)));
  if (text) heading.append(document.createTextNode(text));
  const overlay = $('<div class="plainmodal-overlay anim-icon loader no-bg">')
    .addClass(extraClass || '')
    .append(heading);
  if (top) overlay.css('z-index', top + 1);
  overlay.appendTo(document.body);

  const goal = $(target)[0];
  // The overlay must be in the page by now, as `fly` measures where the heading stands.
  if (goal) vrel.try(() => fly(heading.addClass('button-no-bg')[0], goal, time));
  setTimeout(() => overlay.remove(), time);
}

function iconClasses(kind: string | Unset): string {
  if (!kind || kind === 'success') return `${icon.check} error-dark`;
  // Any other kind is taken as the icon's class names.
  return kind === 'error' ? `${icon.close} error-red` : kind;
}

/** Shrinks towards the middle of the target. */
function fly(heading: HTMLElement, target: Element, duration: number): void {
  if (prefersStillness()) return;
  const from = heading.getBoundingClientRect();
  const to = target.getBoundingClientRect();
  // From middle to middle: a heading at 100, 200 wide, and a target at 300, 40 wide, give 320 -
  // 200 = 120.
  const x = to.left + to.width / 2 - (from.left + from.width / 2);
  const y = to.top + to.height / 2 - (from.top + from.height / 2);
  heading.animate({ transform: ['none', `translate(${x}px, ${y}px) scale(0.1)`] }, { duration, easing: 'ease-in' });
}
