import { labelHtml } from '../../../pure/label-html';
import type { Unset } from '../../../pure/nothing';
import { btn } from '../elements/button';
import type { Content } from '../elements/element';
import { removeCover } from '../focus';
import { dropSecondPress } from '../second-tap';
import { classic } from './classic';

/** Small message boxes. Failures reach the user through them, and short questions are asked. */
export const popup = {
  classic,

  close(box: JQuery | null | undefined): void {
    const marker = $(box as JQuery).attr('r');
    if (!marker) return;
    $(`.plainmodal-overlay.${marker}`).remove();
    removeCover($(`.popup-classic.${marker}`));
    dropSecondPress();
  },

  /** `text` is a text key or what a server said, which is shown as it was written. */
  unknown_error(
    text?: string | Unset,
    overrideable?: boolean | Unset,
    btns?: (JQuery | Unset)[] | Unset,
    onCancel?: (() => void) | Unset,
  ): void {
    const cancelled = (): void => {
      if (onCancel) vrel.try(onCancel);
    };
    loader.stop();
    const message = labelHtml(text || 'unknown_error');
    popup.classic(label('failed'), message, true, btns, '', overrideable ? 'overrideable' : '', cancelled);
  },

  /** The caller closes it. */
  just_a_moment(): JQuery | undefined {
    return popup.classic(' ', `<div class="kesto-block kesto-is-loading p-10">${label('just_a_moment_please')}</div>`);
  },

  /** Several requests fail at once when the connection is lost: there is one message to close. */
  no_internet(): void {
    loader.stop();
    popup.classic(label('failed'), label('no_inet_text'), true, [], '', 'overrideable');
  },

  unknown_error_with_reload(labeled_text: Content): void {
    loader.stop();
    popup.classic(label('failed'), labeled_text, false, [btn('info', label('reload'), () => location.reload())]);
  },

  /** For plug-ins. */
  please_use_QR_or_these_apps(): void {
    popup.classic(label('wrong_place'), label('please_scan_a_place_by_these_apps'), true);
  },

  please_use_app(): void {
    const address = `${options.uri.wp}download?app=${encodeURIComponent(fqdn.split('.')[0])}`;
    const download = btn('success', label('download'), () => window.open(address, '_blank', 'noopener'));
    popup.classic(label('app_only_title'), label('app_only_text'), false, [btn('cancel', label('close')), download]);
  },

  thank_you(): void {
    popup.classic(label('thank_you'), '', false, [btn('button-no-bg success', label('close'))]);
  },
};
