import { focusFrontSoon, noteFocus } from '../focus';
import { keepCoveredOutOfReach } from '../in-front';
import { dropSecondPress } from '../second-tap';

/**
 * The stack is the page itself: the last dialog element is the top. One dialog is shown at a time, over one overlay;
 * those below wait in the page with what was typed into them.
 */

/** Dialogs that are there to stay, as against those on their way out. */
export const openDialogs = (): JQuery => $('.vrelModal').not('[data-success]');

/** Those that come into sight again when the ones above them close: not what was hidden by hand. */
export const returningDialogs = (): JQuery => openDialogs().not('[data-closed-manually="1"]');

/** On a phone a closed dialog takes a moment to leave, and its buttons can still be pressed. */
export const isClosed = (dialog: JQuery): boolean => dialog.is('[data-success]');

/** Those that belong to an entry of the bottom bar. */
export const barDialogs = (): JQuery => openDialogs().filter('[data-social-bar]');

export function showDialog(dialog: JQuery): void {
  dropSecondPress();
  noteFocus(dialog);
  uncoverDialog(dialog);
}

/** Shows a dialog that is in the page already, and no other. */
export function uncoverDialog(dialog: JQuery): void {
  const isFirst = removeOverlays().length === 0;
  openDialogs().not(dialog).attr('aria-hidden', 'true');
  dialog.attr('aria-hidden', 'false');
  // Where one dialog follows another, the page stays dark.
  overlayOf(dialog)
    ?.addClass(isFirst ? 'animated fadeIn' : '')
    .insertBefore(dialog);
  keepCoveredOutOfReach();
  focusFrontSoon();
}

export const removeOverlays = (): JQuery => $('.vrelModal-overlay').remove();

function overlayOf(dialog: JQuery): JQuery | undefined {
  const colour = dialog.attr('data-overlay');
  if (colour === 'none') return undefined;
  const overlay = $('<div class="vrelModal-overlay">').css('z-index', dialog[0].style.zIndex);
  if (colour) overlay.css('background', colour);
  if (dialog.hasClass('show-social-header')) overlay.addClass('show-social-header');
  return overlay.on('click', () => dialog.trigger('overlayClick'));
}
