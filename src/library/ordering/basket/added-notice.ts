import { parseJson } from '../../../pure/json';
import { deferredScripts } from '../../core/deferred-scripts';
import { newElement } from '../../ui/elements/element';
import { say } from '../../ui/say';

const IN_HEADER = '.kesto-element-headers i[data-designer="icon_basket"]';
const IN_BAR = '.kesto-element-bars [data-designer="bar_mobile_basket"]';
const DELAY = 100;
const SHOWN = 2000;

let closing = 0;

/** Shows where the article has gone. */
export function sayAdded(): void {
  setTimeout(() => {
    say(label('added_to_basket'));
    // Where the basket is in sight a word beside it is enough: the flash would lie over a price.
    loader.animateIcon('success', findBasket().button.length ? 'displayNone' : '');
    deferredScripts.when('deferred', pointAtBasket);
  }, DELAY);
}

/** Both bars hold the button, and hide it where it isn't wanted. Intro slides show neither. */
function findBasket(): { button: JQuery; side: 'top' | 'bottom' } {
  const inHeader = $(IN_HEADER).filter(':visible');
  const isInBar = parseJson(global_settings.mobile_basket_mobile_access_type).type === 'bottom_bar' || !inHeader.length;
  return isInBar ? { button: $(IN_BAR).filter(':visible'), side: 'top' } : { button: inHeader, side: 'bottom' };
}

function pointAtBasket(): void {
  const { button, side } = findBasket();
  if (!button.length) return;

  const { popover } = vrel.plugins;
  const text = newElement('span', label('added_to_basket'));
  const options = { no_close_button: true, auto_destroy: true };
  popover.container(button, side, text, '', '', 'alert-danger kesto-basket-added', options);
  clearTimeout(closing);
  closing = window.setTimeout(() => popover.destroy(button), SHOWN);
}
