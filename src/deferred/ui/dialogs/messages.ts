import { getText } from '../../../library/core/get-text';
import { btn } from '../../../library/ui/elements/button';
import { alert as notice } from '../../../library/ui/elements/display/alert';
import { type Content, div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { modal } from '../../../library/ui/modal';
import type { Modal, ModalOptions } from '../../../library/ui/modal/options';
import { labelWith } from '../../../pure/label-with';
import type { Unset } from '../../../pure/nothing';

const DEFAULT_LOOK = 'alert-kesto-2';

/** A message that takes the whole stage. `onClose` null leaves closing to the owner. */
export function magic(
  text: string | Record<string, string>,
  onClose?: ((dialog: Modal) => void) | Unset,
  givenClass?: string | Unset,
  iconName?: string | Unset,
  given?: ModalOptions | Unset,
  extraButtons?: JQuery[] | Unset,
  signature?: boolean | Unset,
): Modal {
  const alertClass = givenClass || DEFAULT_LOOK;
  const opts = given || {};
  const close = btn(
    'button-no-bg color-white no-box-shadow button-tab text-underline button-bigger',
    label('close'),
    () => {
      $(document.body).css('overflow', 'unset');
      if (onClose) onClose(dialog);
      dialog.close();
    },
  );
  const words = newElement('span', [getText(text, true), signature && SIGNATURE()], 'quicksand f-20');
  const content = div('p-20 content', [words, '<br><br>', onClose !== null && close, extraButtons]);
  const look = `${alertClass} w-100 m-0 fleft block ${window.innerWidth <= 575 ? 'text-center' : ''}`;
  const message = notice(look, content, iconName ? `kesto-icon ${iconName} kesto-icon-bigger m-20` : null);

  const [headings, symbols] = [message.find('h1'), message.find('i.kesto-icon')];
  headings.add(symbols).addClass('vHidden');
  const animation = alertClass === DEFAULT_LOOK ? 'slide-in-blurred-tr' : opts.animation;
  const dialog: Modal = modal.new('', message, false, [], null, { ...opts, animation });
  setTimeout(() => headings.removeClass('vHidden').addClass('tracking-in-expand'), 500);
  setTimeout(() => symbols.removeClass('vHidden').addClass('rotate-in-center'), 700);
  dialog.css('background', 'transparent').addClass('no-box-shadow').attr('data-magic', 1);
  dialog.find('.vrel-modal-footer').remove();
  return dialog;
}

const SIGNATURE = (): string => {
  const heart = icon('ion-heart error-red');
  return `<br><br><span class="quicksand fw-600">${labelWith('team_signature', { '%heart%': heart })}</span>`;
};

export function with_icon(title: Content, content: Content, iconClasses: string): void {
  const row = div('row vrel-modal-with-icon', [
    div('col-md-3 text-center', icon(`${iconClasses} f-80`)),
    div('col-md-9', content),
  ]);
  const close = btn('button-dark', label('close'), () => dialog.close());
  const dialog: Modal = modal.new(title, row, true, [close], null, {
    no_cancel_button: true,
    no_fullscreen: true,
  });
}
