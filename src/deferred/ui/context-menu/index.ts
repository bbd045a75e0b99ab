import { btn } from '../../../library/ui/elements/button';
import { icon } from '../../../library/ui/elements/icon';
import { swipe } from '../../../library/ui/gestures';
import { icons } from '../../../library/ui/icons/icons';
import type { Unset } from '../../../pure/nothing';
import { overlays } from '../popover/overlay';
import { closePanel } from '../popover/panel';
import { type PointerPlace, placeAtPointer } from '../popover/pointer';
import { addListOverlay, openButtons } from '../popover/templates';
import { HEARS_HOLD, hearHeldTouch } from './held-touch';

type Callback = (() => void) | Unset;
type Event = JQuery.TriggeredEvent;

/** An entry that opens a menu of its own, or a line that only says something. */
interface Descriptor {
  type: 'menu' | 'title' | 'text';
  title?: string;
  text?: string;
  el?: JQuery;
  btns?: MenuItem[];
  condition?: () => unknown;
  withOverlay?: boolean;
  minHeight?: number | string;
  onClose?: Callback;
}
export type MenuItem = JQuery | Descriptor | Unset;

export interface MenuLook {
  withOverlay?: boolean;
  onRender?: ((content: JQuery) => void) | Unset;
  width?: number | Unset;
  minHeight?: number | string | null;
  height?: string | null;
  onClose?: Callback;
  onOverlayClose?: Callback;
}

/** Menus of buttons where the pointer is. */
export const rightClick = {
  /** Hears the right click, which then no longer opens the browser's menu, and a held touch. */
  bind<Elements extends JQuery>(element: Elements, handler: (event: Event) => void): Elements {
    element.not(`.${HEARS_HOLD}`).each((_index, one) => hearHeldTouch(one));
    element.on('contextmenu', (event) => {
      event.preventDefault();
      handler(event);
    });
    return element;
  },

  /** Gives an element one menu. Code that opens it by itself says where, in `data-page-x` and `data-page-y`. */
  bindMenu(
    element: JQuery,
    items: MenuItem[] | (() => MenuItem[]),
    withOverlay?: boolean,
    onRender?: ((content: JQuery) => void) | Unset,
    width?: number | Unset,
    guard?: (() => unknown) | Unset,
    beforeOpen?: Callback,
    minHeight?: number | string | null,
  ): void {
    element.attr('data-contextmenu-binded', 1).off('contextmenu');
    rightClick.bind(element, (event) => {
      for (const [axis, mark] of [
        ['pageX', 'data-page-x'],
        ['pageY', 'data-page-y'],
      ] as const) {
        const given = element.attr(mark);
        if (given) event[axis] = Number(given);
        element.removeAttr(mark);
      }
      if (guard && guard() === false) return;
      if (beforeOpen) beforeOpen();
      const shown = typeof items === 'function' ? items() : items;
      openMenu(element, shown, event, { withOverlay, onRender, width, minHeight });
    });
  },

  /** Closes as a click beside each menu would. */
  closeAll(): void {
    overlays().trigger('click');
  },

  templates: {
    are_you_sure(target: JQuery, event: PointerPlace, onYes: () => void): JQuery {
      const rows = [
        { type: 'title', title: label('are_you_sure') } as const,
        btn('error-red', `${icon(icons.check)} ${label('yes')}`, onYes),
        btn('', `${icon(icons.close)} ${label('no')}`),
      ];
      return openMenu(target, rows, event);
    },
  },
};

/**
 * Opens a menu where the pointer is, with what stands in `vrel.plugins.rightClick`: a plug-in may have put menus of its
 * own there. Beside it lies an overlay, whose click closes it, unless `look` has none.
 */
export function openMenu(
  target: JQuery | null | undefined,
  items: MenuItem[],
  event?: PointerPlace,
  look: MenuLook = { withOverlay: true },
): JQuery {
  const { withOverlay, onRender, width, minHeight, onClose } = look;
  return vrel.plugins.rightClick.openMenu(target, items, event, withOverlay, onRender, width, minHeight, onClose);
}

export function drawMenu(
  target: JQuery | null | undefined,
  items: MenuItem[],
  event: PointerPlace | undefined,
  look: MenuLook,
): JQuery {
  const { onRender, width, minHeight, height, onClose } = look;
  const inner = openButtons(target, { side: 'right', buttons: items.map(entry), minWidth: 0, onClose });
  if (!inner.length) return inner;
  const box = inner.parent();
  if (onRender) onRender(inner);
  box.find('.plainmodal-close').remove();
  if (look.withOverlay === true) {
    const overlay = addListOverlay(box, onClose, look.onOverlayClose);
    const close = (): void => void overlay.trigger('click');
    if (isMobileSize()) swipe.verticalDraggableToBottom(box, box, close, null, false, true);
  }
  placeAtPointer(box, event, { width: width || 200, isFixed: !!width, minHeight, height });
  return inner;
}

function entry(item: MenuItem): JQuery | null {
  if (!item) return null;
  if (!('type' in item)) return item;
  if (item.type !== 'menu') return btn(item.type, item.text ?? item.title ?? '');
  const isLeftOut = item.condition && item.condition() !== true;
  return isLeftOut || !item.el ? null : submenu(item, item.el);
}

/** One menu is open at each level. */
function submenu({ btns = [], withOverlay, minHeight, onClose }: Descriptor, el: JQuery): JQuery {
  el.addClass('menu').off('.submenu');
  return el.on('click.submenu contextmenu.submenu', (event) => {
    event.preventDefault();
    closePanel(el.parent().children('.popover-bound'));
    openMenu(el, btns, event, { withOverlay, minHeight, onClose });
  });
}
