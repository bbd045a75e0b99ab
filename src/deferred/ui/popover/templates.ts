import { div } from '../../../library/ui/elements/element';
import type { Unset } from '../../../pure/nothing';
import type { Side } from './box';
import { addOverlay } from './overlay';
import { closeAllPanels, openPanel } from './panel';

type Callback = (() => void) | Unset;

export interface ButtonList {
  side?: Side | Unset;
  buttons?: (JQuery | Unset)[] | Unset;
  minWidth?: number | string;
  /** Further classes of the box. */
  theme?: string | Unset;
  onClose?: Callback;
}

/** A list of buttons. A click on one closes the list after the button's own work, unless it is marked `menu` or `keep`. */
export function openButtons(target: JQuery | null | undefined, list: ButtonList): JQuery {
  const { side, buttons, minWidth, onClose } = list;
  const close = (): void => {
    closeAllPanels();
    if (onClose) onClose();
  };
  const shown = (buttons || []).filter((button): button is JQuery => !!button);
  for (const button of shown)
    button.off('click.popoverList').on('click.popoverList', () => {
      if (!button.is('.menu, .keep')) close();
    });
  const theme = `popover-btn-template-base ${list.theme || ''}`;
  const content = div('popover-btn-template', shown);
  const inner = openPanel(target, { side: side || 'top', content, minWidth, theme, no_close_button: true });
  inner.attr('tabindex', -1).on('keydown', (event) => {
    if (event.key === 'Escape') close();
  });
  // Whoever types into a field, and is offered a list for it, goes on typing.
  const isTyping = $(document.activeElement ?? []).is('input, textarea, [contenteditable]');
  if (!isTyping) inner[0]?.focus({ preventScroll: true });
  return inner;
}

export function addListOverlay(box: JQuery, onClose?: Callback, onOverlayClose?: Callback): JQuery {
  return addOverlay(box, () => {
    closeAllPanels();
    if (onClose) onClose();
    if (onOverlayClose) onOverlayClose();
  });
}
