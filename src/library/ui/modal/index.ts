import { afterAnimation } from '../../../pure/after-animation';
import { isOn } from '../../../pure/flag';
import { giveFocusBack } from '../focus';
import { parseColour } from '../read-colour';
import { dropSecondPress } from '../second-tap';
import { newModal } from './new';
import type { Modal } from './options';
import { openDialogs, removeOverlays, returningDialogs, uncoverDialog } from './stack';
import { templates } from './templates';

/** Dialogs, stacked. Whoever opens one keeps its handle to fill or close it later. */
export const modal = {
  /** Defaults for all dialogs of an app; nothing sets them by itself. */
  globalBackground: null as string | null,
  globalFontColor: null as string | null,
  globalOverlay: null as string | null,
  modal_transform_interval: 0,

  new: newModal,
  templates,

  /**
   * Closes one dialog or a list of them, and brings back the one below. Only a success spares `onCancel`, which may
   * close the dialog once more, or open the next.
   */
  close(dialog: JQuery | JQuery[] | null, success = false): void {
    if (Array.isArray(dialog)) for (const one of dialog) modal.close(one, success);
    else if (dialog) {
      const warn = (error: unknown): void => console.warn('ERR:', error);
      const closing = $(dialog)
        .not('[data-success]')
        .attr('data-success', success ? 1 : 0);
      modal.fixOverflow();
      vrel.try(() => closing.trigger('close'), warn);
      vrel.try(() => leave(closing), warn);
    }
  },

  /** Clears the page of dialogs and popups at once; nobody is told. A blocked dialog protects them all. */
  closeAll(force = false): void {
    if (!isOn(force) && $('.vrelModal[data-blocked="1"]').length) return;
    const first = $('.vrelModal').first();
    $('.vrelModal, .vrelModal-overlay, .popup-classic, .plainmodal-overlay').remove();
    modal.fixOverflow();
    giveFocusBack(first);
  },

  /** The last one that people know of: what is `data-at-work` will end by itself. */
  closeLast(spared = $()): void {
    modal.close(openDialogs().not('.mutliple_processes, [data-at-work]').not(spared).last());
  },

  /** Gives the page its scroll bars back; what hides them may still be at work. */
  fixOverflow(): void {
    const fix = (): void => void $('body, html').css('overflow', 'unset');
    fix();
    setTimeout(fix, 200);
    setTimeout(fix, 400);
  },

  /** Gives a dialog the business's colours, and returns them as options for another. */
  corporate_design(dialog?: JQuery | null): { headerColor: string; overlayColor: string; background: string } {
    const { mobile_color, mobile_done_color } = global_settings as Required<typeof global_settings>;
    dialog?.css('background', mobile_color).find('h1, h2').css('color', mobile_done_color);
    // What its caller has chosen stays.
    if (parseColour(mobile_color) && !dialog?.[0]?.style.color) dialog?.css('color', 'var(--on-main)');
    return { headerColor: mobile_color, overlayColor: 'rgba(255,255,255,0.9)', background: '#fff' };
  },

  scroll(dialog: JQuery, target: JQuery | HTMLElement | number): void {
    vrel.try(() => {
      const wrap = dialog.find('.vrelModal-wrap');
      const offset = (element: JQuery): number => element.offset()?.top ?? 0;
      const top =
        typeof target === 'number' ? target : offset($(target as HTMLElement)) - offset(wrap) + (wrap.scrollTop() ?? 0);
      wrap[0].scrollTo({ top, behavior: 'smooth' });
    });
  },

  block(dialog: JQuery): void {
    vrel.try(() => dialog.attr('data-blocked', 1));
  },

  helpers: {
    transparent(dialog: JQuery): void {
      dialog.css({ background: 'transparent', boxShadow: 'none' });
      dialog.find('.vrel-modal-footer').css('background', 'transparent');
      dialog.find('.vrelModal-header').addClass('vHidden');
    },
    /** Hides a dialog until `show`, whatever closes above it. */
    hide(dialog: JQuery): void {
      dialog.attr({ 'aria-hidden': 'true', 'data-closed-manually': 1 });
      removeOverlays();
    },
    show(dialog: JQuery): void {
      uncoverDialog(dialog.removeAttr('data-closed-manually'));
    },
  },
};

export type { Modal };

/** Wide layouts let a dialog go at once; on phones it leaves the way it came, unless nobody saw it. */
function leave(dialog: JQuery): void {
  if (dialog.length) dropSecondPress();
  const hadFocus = !!dialog[0]?.contains(document.activeElement);
  // It lies over all others, also over one that was left in sight.
  const hadOverlay = dialog.prev().is('.vrelModal-overlay');
  const top = returningDialogs().last();
  if (isMobileSize() && dialog.attr('aria-hidden') !== 'true') {
    dialog.removeClass('animated slideInUp vrel-animate-in-left').attr('aria-hidden', 'true');
    dialog.addClass(openDialogs().length ? 'vrel-animate-is-closing' : 'animated slideOutDown');
    // The keyboard would be lost with it. The dialog itself stays to be hit, or taps would reach what lies behind.
    dialog.children().prop('inert', true);
    afterAnimation(dialog, () => dialog.remove());
  } else dialog.remove();

  const isHidden = top.attr('aria-hidden') === 'true';
  if (isHidden) top.removeClass('vrel-animate-out-left').addClass('vrel-animate-in-left').css('--from', '-30%');
  if (!top.length) removeOverlays();
  else if (isHidden || hadOverlay) uncoverDialog(top);
  if (hadFocus) giveFocusBack(dialog);
}
