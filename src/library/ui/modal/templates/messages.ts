import { escapeHtml } from '../../../../pure/escape-html';
import type { Unset } from '../../../../pure/nothing';
import { safeUrl } from '../../../../pure/safe-url';
import { getText } from '../../../core/get-text';
import { copyBtnWithText } from '../../copy';
import { btn } from '../../elements/button';
import { alert as notice } from '../../elements/display/alert';
import { iconText } from '../../elements/display/tiles';
import { type Content, div, newElement } from '../../elements/element';
import { icon } from '../../elements/icon';
import { popup } from '../../popup';
import { newModal } from '../new';
import type { Modal, ModalOptions } from '../options';

type Text = string | Record<string, string>;
const shown = (text?: Text): string => getText(text, true);

/** Asks in a popup, which closes by itself. */
export function are_you_sure(
  onYes?: (() => void) | Unset,
  onNo?: (() => void) | Unset,
  text?: Content,
  _unused?: unknown,
  title?: Content,
): void {
  const yes = btn('danger', label('yes'), () => onYes && onYes());
  popup.classic(title || label('are_you_sure'), text, true, [yes], '', '', onNo);
}

const DEFAULT_LOOK = 'alert-kesto-2';

/** A message that takes the whole stage. `onClose` null leaves closing to the owner. */
export function magic(
  text: Text,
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
  const words = newElement('span', [shown(text), signature && SIGNATURE()], 'quicksand f-20');
  const content = div('p-20 content', [words, '<br><br>', onClose !== null && close, extraButtons]);
  const look = `${alertClass} w-100 m-0 fleft block ${window.innerWidth <= 575 ? 'text-center' : ''}`;
  const message = notice(look, content, iconName ? `kesto-icon ${iconName} kesto-icon-bigger m-20` : null);

  const [headings, symbols] = [message.find('h1'), message.find('i.kesto-icon')];
  headings.add(symbols).addClass('vHidden');
  const animation = alertClass === DEFAULT_LOOK ? 'slide-in-blurred-tr' : opts.animation;
  const dialog: Modal = newModal('', message, false, [], null, { ...opts, animation });
  setTimeout(() => headings.removeClass('vHidden').addClass('tracking-in-expand'), 500);
  setTimeout(() => symbols.removeClass('vHidden').addClass('rotate-in-center'), 700);
  dialog.css('background', 'transparent').addClass('no-box-shadow').attr('data-magic', 1);
  dialog.find('.vrel-modal-footer').remove();
  return dialog;
}

const SIGNATURE = (): string => {
  const heart = icon('ion-heart error-red');
  return `<br><br><span class="quicksand fw-600">${label('team_signature', null, false, { '%heart%': heart })}</span>`;
};

export function with_icon(title: Content, content: Content, iconClasses: string): void {
  const row = div('row vrel-modal-with-icon', [
    div('col-md-3 text-center', icon(`${iconClasses} f-80`)),
    div('col-md-9', content),
  ]);
  const close = btn('button-dark', label('close'), () => dialog.close());
  const dialog: Modal = newModal(title, row, true, [close], null, {
    no_cancel_button: true,
    no_fullscreen: true,
  });
}

export function alert(
  alertClasses: string | Unset,
  title: Text,
  text: Text,
  buttons?: JQuery[] | Unset,
  notCancellable = false,
  iconClasses?: string | Unset,
): Modal {
  const message = notice(`${alertClasses || ''} lato`, shown(text), iconClasses);
  const options = { cancel_btn_text: label('close'), no_fullscreen: true };
  return newModal(shown(title), message, notCancellable !== true, buttons, null, options);
}

/** Shows an address to open or to copy. */
export function link(url: string): void {
  const address = safeUrl(url);
  const open = (): unknown => address && window.open(address, '_blank', 'noopener');
  const line = newElement('a', escapeHtml(url)).on('click', (event) => {
    event.preventDefault();
    open();
  });
  const buttons = [
    btn('button-new-blue', `${label('open')} ${icon('fa fa-external-link')}`, open),
    copyBtnWithText(url),
  ];
  const content = [
    iconText('ion-earth', label('link')),
    newElement('pre', line, 'link-pre'),
    div('text-right link-buttons', buttons),
  ];
  const options = {
    headerClass: 'button-link',
    headerFontClass: 'color-white',
    cancel_btn_text: label('close'),
    no_fullscreen: true,
  };
  newModal(label('link'), content, true, [], null, options);
}
