import type { Unset } from '../../../pure/nothing';
import { asButton } from '../elements/as-button';
import { type Content, div, newElement } from '../elements/element';
import { icon } from '../elements/icon';
import { icons } from '../icons/icons';
import { say } from '../say';
import { CHECK, forget, show, type Toast } from './show';

/** Short notices that need no answer and go away by themselves. */
export const toast = {
  /** Holds the real `new` while toasts are switched off. */
  save_function: null as typeof show | null,
  new: show,

  close(notice: JQuery | null | undefined): void {
    vrel.try(() => {
      if (notice?.is('.kesto-toasts')) forget(notice);
      else notice?.trigger('leave');
    });
  },

  /** Without a farewell: nobody is told. */
  closeAll(): void {
    forget($('.kesto-toasts'));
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
    /** For plug-ins. */
    start_saving(): Toast {
      const text = label('saving_changes');
      return toast.new(text, 'ion-ios-more-outline', 'kesto-1 saving', '', 6000);
    },
    /** Turns the notices of `start_saving` into "Saved". For plug-ins. */
    stop_saving(): void {
      const saving = $('.kesto-toaster.saving');
      saving.find('.kesto-toast-icon').html(icon(`${CHECK} animated flipInX`));
      saving.find('.kesto-toast-title').html(label('saved'));
      if (saving.length) say(label('saved'));
      setTimeout(toast.closeAll, 3000);
    },
    /** For plug-ins. */
    longProcess(text?: Content, classes?: string | Unset): void {
      toast.new(text || label('saving'), globalThis.icon.load, ` ${classes || 'button-dark'}`, '', 5 * 60 * 1000);
    },
    success(onRefresh?: (() => void) | Unset): void {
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
      toast.new(label('copied'), icons.copy, ' button-new-blue');
    },
    pasted(): void {
      toast.new(label('pasted'), icons.paste, ' button-paypal');
    },
  },
};
