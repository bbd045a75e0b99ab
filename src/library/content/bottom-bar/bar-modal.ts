import { MAY_LEAVE_SIGN_IN } from '../../../pure/deployment';
import { isOff, isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import type { Text } from '../../../types/content';
import { getText } from '../../core/get-text';
import type { Content } from '../../ui/elements/element';
import { modal } from '../../ui/modal';
import type { Modal, ModalOptions } from '../../ui/modal/options';
import { openDialogs } from '../../ui/modal/stack';
import { renewMarks } from './active-entry';

/**
 * Opens the dialog of an entry. It leaves the bar in sight, so that a second tap closes it and another entry leads on;
 * `kind` says whose it is.
 */
export function openBarModal(
  title: Text | null | undefined,
  content: Content,
  kind: string,
  buttons?: JQuery[] | Unset,
  onClose?: (() => void) | Unset,
  options?: ModalOptions | Unset,
): Modal {
  const mustSignIn = kind === 'profile' && globalThis.loginDisableCancel === true;
  const mayLeave = !mustSignIn || MAY_LEAVE_SIGN_IN.includes(fqdn);
  const settings: ModalOptions = {
    social_bar: !mustSignIn && !isBarHidden() && !(kind === 'profile' && isProfileInHeader()),
    no_cancel_button: true,
    title_no_shadow: true,
    beforeCancel: mayLeave ? undefined : leaveOnceAllowed,
    ...options,
  };
  const heading = getText(title) || '&nbsp;';
  const dialog = modal.new(heading, content, !isOff(settings.cancel), buttons, onClose, settings);
  if (mustSignIn) closerOf(dialog).css('opacity', 0).toggleClass('vHidden', !mayLeave);
  dialog.attr('data-social-bar', kind).on('close', renewMarks);
  renewMarks(); // closing the dialog of another entry has just taken this one's mark away
  return dialog;
}

const closerOf = (dialog: JQuery): JQuery => dialog.find('.vrelModal-button-close');

/** The page of whoever has signed in shows the close button again. */
function leaveOnceAllowed(dialog: Modal, leave: () => void): void {
  if (!closerOf(dialog).hasClass('vHidden')) leave();
}

/** Below another kind of dialog the page has stepped back, and its bar with it. */
const isBarHidden = (): boolean =>
  isOn(global_settings.disable_bottom_bar) ||
  isHidden($('.kesto-element-bars')) ||
  openDialogs().is(':not([data-social-bar])');

function isProfileInHeader(): boolean {
  const entry = $('.kesto-element-headers [data-designer="header_bottom_bar_profile"]');
  return entry.length > 0 && !isHidden(entry);
}
