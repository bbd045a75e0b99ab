import type { Unset } from '../../../pure/nothing';
import { btn } from '../elements/button';
import type { Content } from '../elements/element';
import { type GivenButtons, givenButtons } from '../elements/given-buttons';
import { icon } from '../elements/icon';
import { img } from '../elements/img';
import { keepFocus } from '../focus';
import { pushPageBack } from './backdrop';
import { buildDialog, dress } from './build';
import { dragToClose } from './drag-to-close';
import { type Modal, type ModalOptions, readOptions } from './options';
import { returningDialogs, showDialog } from './stack';

/** Opens a dialog on top of the stack and returns its handle. */
export function newModal(
  title?: Content,
  content?: Content,
  cancellable?: boolean | Unset,
  buttons?: GivenButtons,
  onCancel?: (() => void) | Unset,
  given?: ModalOptions | Unset,
): Modal {
  const options = readOptions(given);
  const phone = isMobileSize();
  const isFirst = returningDialogs().length === 0;
  const heading = options.corporate_design ? logo() || title : title;
  const dialog = buildDialog(heading, content, options);
  const close = (success = false, skipSteps = false): void => {
    if (options.step_system && !skipSteps && stepBack(dialog)) return;
    if (options.social_bar) clearBottomBar();
    if (options.beforeCancel) options.beforeCancel(dialog, () => vrel.modal.close(dialog, success));
    else vrel.modal.close(dialog, success);
  };

  if (cancellable) addCloseLink(dialog, () => close(false, true));
  addButtons(dialog, footerButtons(givenButtons(buttons), !!cancellable, close, options, phone), options);
  dress(dialog, title, options, phone);
  if (options.corporate_design) vrel.modal.corporate_design(dialog);

  dialog.attr('data-overlay', overlayColour(options, phone));
  dialog.on('close', () => {
    options.onCancelReal?.();
    if (options.show_social_bar) clearBottomBar();
    const cancelled = options.onCancel || onCancel;
    if (cancelled && dialog.attr('data-success') !== '1') cancelled();
  });
  if (cancellable && options.overlay_cancel) {
    const holdsWords = watchWriting(dialog);
    // A tap that slips beside the dialog must not take away what somebody has written. Who asks first still does.
    dialog.on('overlayClick', () => (!options.beforeCancel && holdsWords()) || close());
  }
  if (options.onResize) followSize(dialog, options.onResize);
  keepFocus(dialog);

  // A dialog within the page would step back with it.
  const isInPage = !!options.appendTo && !$(options.appendTo).is('body');
  if (phone && isFirst && !isInPage && !options.show_social_bar && !options.social_bar) pushPageBack();
  dialog.appendTo(options.appendTo ?? document.body);
  animateIn(dialog, phone, isFirst, options);
  showDialog(dialog);
  // A sheet that was dragged out has no way back, so one that asks first stays.
  if (phone && cancellable && !options.beforeCancel) dragToClose(dialog, isFirst);
  return dialog;
}

function logo(): JQuery | undefined {
  try {
    return img(vrel.play.methods.headers._all.getLogo()).addClass('vrel-modal-logo');
  } catch {
    return undefined; // the app has no logo yet: the title stays
  }
}

function footerButtons(
  buttons: JQuery[],
  cancellable: boolean,
  close: () => void,
  options: ModalOptions,
  phone: boolean,
): JQuery[] {
  if (!cancellable || options.no_cancel_button) return buttons;
  const cancel = btn('button-dark cancel', options.cancel_btn_text || label('cancel'), () => close());
  return phone || options.cancel_left || options.step_system ? [cancel, ...buttons] : [...buttons, cancel];
}

function addButtons(dialog: Modal, buttons: JQuery[], { top_buttons, footer_html }: ModalOptions): void {
  for (const button of buttons) {
    button.on('click', (event) => {
      event.preventDefault();
      event.stopPropagation();
    });
    dialog.find('.vrel-modal-buttons').append(button.addClass('vrel-modal-footer-btn'));
  }
  const topRow = dialog.find('.vrel-modal-top-buttons');
  for (const button of givenButtons(top_buttons))
    topRow.append(
      button
        .removeClass('btn-sx')
        .addClass('vrel-modal-footer-btn')
        .toggleClass('kesto-btn-100', buttons.length === 1),
    );
  if (footer_html) topRow.prepend(footer_html as any);
  dialog.toggleClass('shadow-h1', topRow.children().length > 0);
}

function addCloseLink(dialog: Modal, close: () => void): void {
  const link = $('<a href="#" class="vrelModal-button vrelModal-button-close">').attr('aria-label', label('close'));
  link.append(icon('ion-close')).appendTo(dialog.find('.vrelModal-header-buttons'));
  link.on('click', (event) => {
    event.preventDefault();
    close();
  });
}

/** Returns whether a field still holds what was written into it. Choices, amounts and searches are quickly made again. */
function watchWriting(dialog: Modal): () => boolean {
  const written = new Set<HTMLInputElement>();
  const quick = '[type=search], [type=number], [inputmode=none], [type=radio], [type=checkbox], .kesto-ele-search';
  const fields = `textarea, input:not(${quick})`;
  dialog.on('input', fields, ({ target }) => void written.add(target));
  return () => [...written].some(({ isConnected, value }) => isConnected && value !== '');
}

/** Whether a form of several steps went one step back in place of closing. */
function stepBack(dialog: Modal): boolean {
  const steps = dialog.find('.form-head .kesto-btn');
  const active = steps.index(steps.filter('.button-active'));
  if (active <= 0) return false;
  steps.eq(active - 1).trigger('click');
  dialog.find('.vrelModal-wrap').scrollTop(0);
  return true;
}

const clearBottomBar = (): JQuery => $('.social-header').removeAttr('style');

function overlayColour(options: ModalOptions, phone: boolean): string {
  if (!options.overlay) return 'none';
  return options.overlayColor || (phone ? '' : vrel.modal.globalOverlay || '');
}

function followSize(dialog: Modal, onResize: () => void): void {
  const observer = new ResizeObserver(() => {
    if (dialog[0].isConnected) onResize();
    else observer.disconnect();
  });
  observer.observe(dialog[0]);
}

function animateIn(dialog: Modal, phone: boolean, isFirst: boolean, { animation }: ModalOptions): void {
  const isGuestsDesktop = isDesktop() && document.body.dataset.platform === 'mobile';
  if (animation) dialog.addClass(`animated ${animation}`);
  else if (!phone) dialog.toggleClass('animated fadeIn', !isGuestsDesktop);
  else if (isFirst) dialog.addClass('firstModal animated slideInUp');
  else {
    returningDialogs()
      .not(dialog)
      .last()
      .removeClass('animated slideInUp vrel-animate-in-left')
      .addClass('vrel-animate-out-left');
    dialog.addClass('vrel-animate-in-left');
  }
}
