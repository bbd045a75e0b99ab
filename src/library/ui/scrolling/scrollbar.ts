import type { Unset } from '../../../pure/nothing';
import { div } from '../elements/element';
import { icon } from '../elements/icon';
import { holdToScroll } from './hold-to-scroll';

/** Two round buttons at the right of what scrolls: up and down while they are pressed, pale where there is no way on. */
export function scrollbar(host: JQuery, upAtBottom = false, scrolled?: JQuery | Unset, fixed?: boolean | Unset): void {
  const scroller = scrolled || host;
  const button = (way: 'up' | 'down'): JQuery =>
    div(`kesto-scrollbar kesto-scrollbar-${way}`, icon(`ion-android-arrow-${way}`)).toggleClass('fixed', !!fixed);
  const up = holdToScroll(button('up'), scroller, () => ({ scrollTop: 0 }), 1000);
  const down = holdToScroll(button('down'), scroller, () => ({ scrollTop: scroller[0].scrollHeight }), 2000);

  const update = (): void => {
    const top = scroller.scrollTop() ?? 0;
    up.toggleClass('inactive', top === 0);
    // Zoomed pages scroll by parts of a pixel.
    down.toggleClass('inactive', scroller[0].scrollHeight - top <= window.innerHeight + 1);
  };
  scroller.on('scroll', update);
  up.addClass('inactive');
  setTimeout(() => {
    if (upAtBottom === true) host.append(up.addClass('force-down'));
    else host.prepend(up);
    host.append(down);
    update();
  }, 500);
}
