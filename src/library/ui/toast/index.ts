import { isMissing } from '../../../pure/nothing';
import { asButton } from '../elements/as-button';
import { type Content, div, newElement } from '../elements/element';
import { icon } from '../elements/icon';
import { icons } from '../icons/icons';

type Toast = JQuery & { close(): void };

const CHECK = 'ion-ios-checkmark-empty';

/** Short notices that need no answer and go away by themselves. */
export const toast = {
  /** Holds the real `new` while toasts are switched off. */
  save_function: null as typeof show | null,
  new: show,

  close(notice: JQuery | null | undefined): void {
    vrel.try(() => notice?.trigger('leave'));
  },

  closeAll(): void {
    $('.kesto-toasts').remove();
  },

  disable(): void {
    if (toast.save_function) return;
    toast.save_function = toast.new;
    toast.new = (() => undefined) as any;
  },

  enable(): void {
    if (!toast.save_function) return;
    toast.new = toast.save_function;
    toast.save_function = null;
  },

  templates: {
    saved(): void {
      toast.new(label('saved'), 'ion-ios-checkmark', ' button-new-dark');
    },
    start_saving(): Toast {
      const text = vrel.helpers.getText({ en: 'Saving changes', de: 'Wird gespeichert' });
      return toast.new(text, 'ion-ios-more-outline', 'kesto-1 saving', '', 6000);
    },
    /** Turns the notices of `start_saving` into "Saved". */
    stop_saving(): void {
      const saving = $('.kesto-toaster.saving');
      saving.find('.kesto-toast-icon').html(icon(`${CHECK} animated flipInX`));
      saving.find('.kesto-toast-title').html(label('saved'));
      setTimeout(toast.closeAll, 3000);
    },
    longProcess(text: Content = label('saving'), classes = 'button-dark'): void {
      toast.new(text, globalThis.icon.load, ` ${classes}`, '', 5 * 60 * 1000);
    },
    success(onRefresh?: (() => void) | false | null): void {
      if (!onRefresh) {
        toast.new(label('success_completed'), 'ion-ios-checkmark', ' button-new-dark');
        return;
      }
      const refresh = asButton(newElement('u', label('click_to_refresh'), 'pointer'));
      refresh.on('click', () => {
        onRefresh();
        toast.closeAll();
      });
      toast.new(
        div('', [`${label('success_completed')}&nbsp;&nbsp;`, refresh]),
        'ion-ios-checkmark',
        ' button-new-dark',
        '',
        30000,
      );
    },
    copied(): void {
      toast.new(vrel.helpers.getText({ en: 'Copied', de: 'Kopiert' }), icons.copy, ' button-new-blue');
    },
    pasted(): void {
      toast.new(vrel.helpers.getText({ en: 'Pasted', de: 'Eingefügt' }), icons.paste, ' button-paypal');
    },
  },
};

/** `iconClasses` null means no icon; a type that begins with a blank holds colour classes; `timeout` false means for ever. */
function show(
  content: Content,
  iconClasses?: string | null,
  type = 'success',
  position?: string,
  timeout?: number | false | null | '',
  _unused?: unknown,
  onClosed?: (() => void) | null | '',
  closeOthers?: boolean,
  closeOnClick?: boolean,
): Toast {
  if (closeOthers) toast.closeAll();
  const notice = div(`kesto-toaster alert-${type}`, [
    iconClasses !== null && div('kesto-toast-icon', icon(iconClasses || CHECK)),
    div('kesto-toast-title', content),
    newElement('button', icon('ion-close'), 'kesto-toast-close', { type: 'button', 'aria-label': label('close') }),
  ]).attr('role', 'status');

  let timer = 0;
  const leave = (): void => {
    clearTimeout(timer);
    notice.off().addClass('leaving');
    setTimeout(() => {
      const wrapper = notice.parent();
      notice.remove();
      if (!wrapper.children().length) wrapper.remove();
      if (onClosed) onClosed();
    }, 200);
  };
  const wait = (): void => {
    clearTimeout(timer);
    if (timeout !== false) timer = window.setTimeout(leave, timeout || 2000);
  };
  notice
    .on('leave', leave)
    .on('mouseenter', () => clearTimeout(timer))
    .on('mouseleave', wait);
  notice.find('.kesto-toast-close').on('click', leave);
  if (isMissing(closeOnClick) || closeOnClick) notice.find('.kesto-toast-icon, .kesto-toast-title').on('click', leave);
  wrapperAt(position || 'bottomRight').append(notice);
  wait();
  return Object.assign(notice, { close: () => toast.close(notice) });
}

/** Toasts of one place share a wrapper. */
function wrapperAt(position: string): JQuery {
  const wrapper = $(`.kesto-toasts.${position}`);
  return wrapper.length ? wrapper : div(`kesto-toasts ${position}`).appendTo(document.body);
}
