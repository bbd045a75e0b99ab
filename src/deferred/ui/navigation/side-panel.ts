import { asButton } from '../../../library/ui/elements/as-button';
import { closeIcon } from '../../../library/ui/elements/close-icon';
import { div } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { keepFocus, removeCover, takeFocus } from '../../../library/ui/focus';
import { highestLayer } from '../../../library/ui/in-front';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';

export interface SidePanel {
  onClose?: (() => void) | Unset;
  noAnimation?: unknown;
  withOverlay?: unknown;
  wide?: unknown;
  noCloseButton?: unknown;
  extraWide?: unknown;
}

/** Panels that slide in from the edges of the screen, one from each. Asked for again, an open one comes back as it is. */
export function openLeftPanel(look: SidePanel): JQuery {
  const opened = findPanel('left');
  if (opened.length) return opened;
  const panel = div('kesto-menu left animated slideInLeft no-scrollbar j-shadow');
  const close = (): void => closePanel(panel, look);
  if (!isOn(look.noCloseButton)) {
    const mark = asButton($(icon(`${globalThis.icon.times} pointer f-30`))).attr('aria-label', label('close'));
    panel.append(div('close-div w-100 text-right', mark.on('click', close)));
  }
  return openPanel(panel, close, look);
}

export function openRightPanel(look: SidePanel): JQuery {
  const opened = findPanel('right');
  if (opened.length) return opened;
  const entrance = isOn(look.noAnimation) ? '' : 'animated slideInRight j-shadow';
  const panel = div(`kesto-menu right ${entrance} no-scrollbar`);
  const close = (): void => closePanel(panel, look);
  if (!isOn(look.noCloseButton)) panel.append(div('close-div p-20', closeIcon(close)));
  return openPanel(panel, close, look);
}

/** Takes all panels away; nobody is told. */
export function closeSidePanels(): void {
  for (const panel of $('.kesto-menu')) removeCover($(panel));
  $('.kesto-menu-overlay').remove();
}

const findPanel = (side: string): JQuery => $(`.kesto-menu.${side}`);

function openPanel(panel: JQuery, close: () => void, { withOverlay, wide, extraWide }: SidePanel): JQuery {
  panel.toggleClass('wide', isOn(wide)).toggleClass('extraWide', isOn(extraWide));
  panel.attr({ role: 'dialog', 'aria-label': label('menu'), tabindex: -1 }).on('keydown', (event) => {
    if (event.key === 'Escape') close();
  });
  const layer = { '--layer': highestLayer($(':focus')) }; // a plug-in's own layer may hold the button that opens it
  panel.css(layer).appendTo(document.body);
  if (isOn(withOverlay)) {
    div('kesto-menu-overlay').css(layer).on('click', close).insertBefore(panel);
    keepFocus(panel);
  }
  takeFocus(panel);
  return panel;
}

function closePanel(panel: JQuery, { withOverlay, onClose }: SidePanel): void {
  removeCover(panel);
  if (isOn(withOverlay)) $('.kesto-menu-overlay').remove();
  if (onClose) onClose();
}
