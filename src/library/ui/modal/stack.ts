/**
 * The stack is the page itself: the last dialog element is the top. One dialog is shown at a time, over one overlay;
 * those below wait in the page with what was typed into them.
 */

export const isPhone = (): boolean => window.innerWidth < 480;

/** Dialogs that are there to stay, as against those on their way out. */
export const openDialogs = (): JQuery => $('.vrelModal').not('.vrel-animate-is-closing, .slideOutDown');

/** What had the focus before a dialog took it. */
const focusBefore = new WeakMap<Element, Element | null>();

export const rememberFocus = (dialog: JQuery): void => void focusBefore.set(dialog[0], document.activeElement);

export function showDialog(dialog: JQuery): void {
  rememberFocus(dialog);
  for (const other of openDialogs().not(dialog)) hideDialog($(other));
  uncoverDialog(dialog);
}

/** Shows a dialog that is in the page already. */
export function uncoverDialog(dialog: JQuery): void {
  removeOverlays();
  dialog.attr('aria-hidden', 'false');
  overlayOf(dialog)?.insertBefore(dialog);
  dialog[0].focus({ preventScroll: true });
}

export function hideDialog(dialog: JQuery): void {
  dialog.attr('aria-hidden', 'true');
}

export const removeOverlays = (): JQuery => $('.vrelModal-overlay').remove();

function overlayOf(dialog: JQuery): JQuery | undefined {
  const colour = dialog.attr('data-overlay');
  if (colour === 'none') return undefined;
  const overlay = $('<div class="vrelModal-overlay">');
  if (colour) overlay.css('background', colour);
  if (dialog.hasClass('show-social-header')) overlay.addClass('show-social-header');
  return overlay.on('click', () => dialog.trigger('overlayClick'));
}

/** Takes a dialog out of the page and gives the focus back to where it was. */
export function removeDialog(dialog: JQuery): void {
  const before = focusBefore.get(dialog[0]);
  const hadFocus = dialog[0]?.contains(document.activeElement);
  dialog.remove();
  if (hadFocus && before instanceof HTMLElement && before.isConnected) before.focus({ preventScroll: true });
}

const FOCUSABLE = 'a[href], button, input, select, textarea, [tabindex]:not([tabindex="-1"])';

/** Keeps the tabulator inside the dialog. */
export function keepFocus(dialog: JQuery): void {
  dialog.on('keydown', (event) => {
    if (event.key !== 'Tab') return;
    const reachable = dialog.find(FOCUSABLE).filter(':visible').not('[disabled]').toArray();
    const [first, last] = [reachable[0], reachable[reachable.length - 1]];
    const isAtEnd = document.activeElement === (event.shiftKey ? first : last);
    if (!isAtEnd && document.activeElement !== dialog[0]) return;
    event.preventDefault();
    (event.shiftKey ? last : first)?.focus();
  });
}
