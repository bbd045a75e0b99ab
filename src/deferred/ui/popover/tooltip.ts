import { safeMarkup } from '../../../library/core/safe-markup';
import type { Content } from '../../../library/ui/elements/element';
import { hasRing } from '../../../library/ui/focus';
import { isUnset } from '../../../pure/nothing';
import { type BoxSettings, closeBoxes, openBox } from './box';

/** Shows a text beside an element while the pointer, or the focus of the keyboard, is on it. */
export function bindTooltip(element: JQuery, content: Content, settings: BoxSettings): void {
  let box = $();
  /** The browser would show it in a box of its own. */
  let title: string | undefined;

  const close = (): void => {
    closeBoxes(box);
    box = $();
    element.removeAttr('aria-describedby');
    if (title !== undefined && !element.attr('title')) element.attr('title', title); // or it has a new one
    title = undefined;
  };
  const open = (): void => {
    const shown = isUnset(content) ? element.attr('title') : content;
    if (isUnset(shown) || box[0]?.isConnected) return;
    const id = random.string();
    box = openBox(element, typeof shown === 'string' ? safeMarkup(shown) : shown, settings, close);
    box.attr({ role: 'tooltip', id });
    element.attr('aria-describedby', id);
  };

  element
    .on('mouseenter.popover', () => {
      if (!canHover()) return;
      open();
      title ??= element.attr('title');
      element.removeAttr('title');
    })
    .on('mouseleave.popover', () => {
      if (canHover()) close();
    })
    // A finger that taps a button wants what the button does. On anything else it asks for the text.
    .on('click.popover', () => {
      if (canHover() || isButton(element)) return;
      open();
      $(document).one('pointerdown', close);
    })
    .on('focusin.popover', ({ target }) => {
      if (hasRing(target)) open();
    })
    .on('focusout.popover closeTip.popover', close)
    .on('openTip.popover', open)
    .on('mousedown.popover keydown.popover', () => {
      if (isButton(element)) close();
    });
}

const isButton = (element: JQuery): boolean => element.is('a, button, [role="button"]');
const canHover = (): boolean => !window.matchMedia?.('(hover: none)').matches;
