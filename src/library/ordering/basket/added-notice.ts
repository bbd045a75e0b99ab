import { parseJson } from '../../../pure/json';
import { deferredScripts } from '../../core/deferred-scripts';
import { newElement } from '../../ui/elements/element';

const IN_HEADER = '.kesto-element-headers i[data-designer="icon_basket"]';
const IN_BAR = '.kesto-element-bars [data-designer="bar_mobile_basket"]';
const DELAY = 100;
const SHOWN = 2000;

let closing = 0;

/** Shows where the article has gone. */
export function sayAdded(): void {
  setTimeout(() => {
    loader.animateIcon('success');
    deferredScripts.when('deferred', pointAtBasket);
  }, DELAY);
}

function pointAtBasket(): void {
  // Both bars hold the button, and hide it where it isn't wanted. Intro slides show neither.
  const inHeader = $(IN_HEADER).filter(':visible');
  const isInBar = parseJson(global_settings.mobile_basket_mobile_access_type).type === 'bottom_bar' || !inHeader.length;
  const button = isInBar ? $(IN_BAR).filter(':visible') : inHeader;
  if (!button.length) return;

  const { popover } = vrel.plugins;
  const text = newElement('span', label('added_to_basket')).attr('role', 'status');
  const options = { no_close_button: true, auto_destroy: true };
  popover.container(button, isInBar ? 'top' : 'bottom', text, '', '', 'alert-danger kesto-basket-added', options);
  clearTimeout(closing);
  closing = window.setTimeout(() => popover.destroy(button), SHOWN);
}
