import { btn } from '../elements/button';
import { div } from '../elements/element';
import { icon } from '../elements/icon';
import { holdToScroll } from './hold-to-scroll';

/** Four buttons that scroll an element in all directions while they are pressed. */
export function scrollButtons(scroller: JQuery): void {
  const button = (width: number, arrow: string, goal: () => object, duration: number): JQuery => {
    const arrowButton = btn('button-rounded button-small', icon(`ion-android-arrow-${arrow}`));
    return div(`col-xs-${width}`, holdToScroll(arrowButton, scroller, goal, duration));
  };
  const box = div('kesto-scrollButtons', [
    button(12, 'up', () => ({ scrollTop: 0 }), 1000),
    button(6, 'back', () => ({ scrollLeft: 0 }), 1000),
    button(6, 'forward', () => ({ scrollLeft: scroller[0].scrollWidth }), 2000),
    button(12, 'down', () => ({ scrollTop: scroller[0].scrollHeight }), 2000),
  ]);
  const parent = scroller.before(box).parent();
  // A panel stays where it is.
  if (!/absolute|fixed|sticky/.test(parent.css('position'))) parent.css('position', 'relative');
}
