import { deepMerge } from '../../../../pure/deep-merge';
import type { Unset } from '../../../../pure/nothing';
import { type Content, div, newElement } from '../../elements/element';
import type { Modal, ModalOptions } from '../options';
import { openDialogs } from '../stack';

const LIFTED = { zindex: 9999 };
const NEXT_ICON = 1000;

/** Holds the user back until its owner closes it. Several icons tell a short story, one a second. */
export function please_wait(
  text?: Content,
  extraContent?: Content,
  opts?: ModalOptions | Unset,
  cancellable = false,
  iconClasses?: string[] | Unset,
  bounce?: boolean | Unset,
): Modal {
  const words = text || label('please_wait');
  const block = div('block w-100 fleft text-center p-20', [extraContent, newElement('h4', words)], {
    'data-id': random.string(),
  });
  if (iconClasses) block.prepend(tellingIcon(iconClasses, !!bounce));
  else block.addClass('kesto-is-waiting');
  const dialog = vrel.modal.new(' ', block, cancellable === true, [], null, deepMerge({ ...LIFTED }, opts || {}));
  if (window.innerWidth >= 911) dialog.find('.vrelModal-header').addClass('kesto-is-loading');
  dialog.attr('vrel-modal-please-wait-loader', 1);
  return dialog;
}

function tellingIcon([first, ...others]: string[], bounce: boolean): JQuery {
  const symbol = newElement('i', '', `kesto-icon button-kestova kesto-icon-big ${first}`);
  symbol.toggleClass('bounce-in-bck', bounce);
  let shown = first;
  const timer = setInterval(() => {
    const next = others.shift();
    if (next === undefined || !symbol[0].isConnected) {
      clearInterval(timer);
      return;
    }
    symbol.removeClass('bounce-in-bck');
    const before = shown;
    shown = next;
    // The animation starts anew only on an element that was drawn without it.
    setTimeout(() => {
      symbol.removeClass(`${before} animated`);
      symbol.addClass(`${next} animated ${bounce ? 'rotate-in-center' : 'flipInY'}`);
    }, 50);
  }, NEXT_ICON);
  return symbol;
}

/** Like `please_wait`, for work that tells what it is at: later calls only change the text. */
export function block(text: Content, classes?: string | Unset): void {
  const open = openDialogs().filter('.loader_with_text');
  const heading = newElement('h2', text, 'text-center fw-600 montserrat');
  if (open.length) open.find('.vrel-modal-container > div').empty().append(heading);
  else
    please_wait(text)
      .addClass(`loader_with_text ${classes || ''}`)
      .find('.progress')
      .remove();
}

export function long_request(): Modal {
  return please_wait(`${label('long_request')}<br><br><strong>${label('please_wait')}</strong>`);
}
