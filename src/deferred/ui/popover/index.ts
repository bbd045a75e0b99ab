import type { Content } from '../../../library/ui/elements/element';
import { isUnset, type Unset } from '../../../pure/nothing';
import type { BoxSettings, Side } from './box';
import { closeAllPanels, closePanel, unbind } from './panel';
import { bindTooltip } from './tooltip';

/** Small boxes beside an element: hints while the pointer is on it, and panels that stay until they are closed. */
export const popover = {
  destroy: closePanel,
  destroyAll: closeAllPanels,

  /** Binds a hint to elements. Without content each shows its title. */
  tip<Elements extends JQuery<any>>(
    elements: Elements,
    side?: string,
    content?: Content,
    settings?: (Partial<BoxSettings> & { content?: Content }) | Unset,
    minWidth?: number | string,
  ): Elements {
    unbind(elements);
    for (const element of elements.toArray().map((found) => $(found))) {
      const theme = `popover-shadow popover-max-width ${element.attr('tt-theme') ?? ''} ${random.string()}`;
      const place = (element.attr('tt-pos') || side || 'right') as Side;
      bindTooltip(element, isUnset(content) && settings ? settings.content : content, {
        side: place,
        minWidth,
        theme,
        ...settings,
      });
    }
    return elements.addClass('popover-bound') as Elements;
  },

  /** Shows an element's hint without waiting for the pointer. */
  show(element: JQuery): void {
    element.triggerHandler('openTip');
  },
  hide(element: JQuery): void {
    element.triggerHandler('closeTip');
  },
};
