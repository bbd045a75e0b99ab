import { type Content, div } from '../../../library/ui/elements/element';
import type { Unset } from '../../../pure/nothing';
import type { Side } from './box';
import { addOverlay } from './overlay';
import { closeAllPanels, openPanel } from './panel';
import { type PointerPlace, placeAtPointer } from './pointer';

type Callback = (() => void) | Unset;

export const templates = {
  /** A list of buttons. A click on one closes the list after the button's own work, unless it is marked `menu` or `keep`. */
  buttons(
    target: JQuery | null | undefined,
    side?: Side | Unset,
    buttons?: (JQuery | Unset)[] | Unset,
    _unused?: unknown,
    minWidth?: number | string,
    extraTheme?: string | Unset,
    onClose?: Callback,
  ): JQuery {
    const close = (): void => {
      closeAllPanels();
      if (onClose) onClose();
    };
    const shown = (buttons || []).filter((button): button is JQuery => !!button);
    for (const button of shown)
      button.off('click.popoverList').on('click.popoverList', () => {
        if (!button.is('.menu, .keep')) close();
      });
    const theme = `popover-btn-template-base ${extraTheme || ''}`;
    const content = div('popover-btn-template', shown);
    const inner = openPanel(target, { side: side || 'top', content, minWidth, theme, no_close_button: true });
    inner.attr('tabindex', -1).on('keydown', (event) => {
      if (event.key === 'Escape') close();
    });
    // Whoever types into a field, and is offered a list for it, goes on typing.
    const isTyping = $(document.activeElement ?? []).is('input, textarea, [contenteditable]');
    if (!isTyping) inner[0]?.focus({ preventScroll: true });
    return inner;
  },

  /** A panel for anything, where the pointer is. For plug-ins. */
  fixedContainer(
    target: JQuery | null | undefined,
    event: PointerPlace,
    withOverlay: boolean,
    content: Content,
    width?: number | Unset,
    minHeight?: number | string | null,
    onClose?: Callback,
    onOverlayClose?: Callback,
    height?: string | null,
  ): JQuery {
    const inner = templates.buttons(target, 'right', [], null, 0, '', onClose);
    if (!inner.length) return inner;
    const box = inner.parent();
    inner.children('.popover-btn-template').append(content as any);
    box.find('.plainmodal-close').remove();
    if (withOverlay === true) addListOverlay(box, onClose, onOverlayClose);
    placeAtPointer(box, event, { width: width || 350, isFixed: true, minHeight, height });
    return inner;
  },
};

export function addListOverlay(box: JQuery, onClose?: Callback, onOverlayClose?: Callback): JQuery {
  return addOverlay(box, () => {
    closeAllPanels();
    if (onClose) onClose();
    if (onOverlayClose) onOverlayClose();
  });
}
