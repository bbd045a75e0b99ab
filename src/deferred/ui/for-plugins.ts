// Plug-ins pass arguments by position. Our own code calls what lies behind.
import type { Unset } from '../../pure/nothing';
import { drawMenu, type MenuItem, type MenuLook, rightClick as ownRightClick } from './context-menu';
import { type Select, type SelectOptions, selectField } from './controls/select';
import { files as ownFiles } from './files/store';
import type { NewFile } from './files/upload';
import { closeSidePanels, openLeftPanel, openRightPanel, type SidePanel } from './navigation/side-panel';
import { websiteMobile } from './navigation/website-menu';
import { popover as ownPopover } from './popover';
import { openPanel, type PanelOptions } from './popover/panel';
import { type PointerPlace, placeAtPointer } from './popover/pointer';
import { addListOverlay, type ButtonList, openButtons } from './popover/templates';
import { openPrintWindow, type PrintLook } from './print';
import { type Square, type SquareOptions, squareTile } from './tiles/square';

/** What can be done with stored files, with the client ready. Each gets a record of its own, which it may change. */
export function files(): Omit<typeof ownFiles, 'upload'> & { upload: typeof upload } {
  vrel.firebase.init();
  return { ...ownFiles, upload };
}

function upload(
  file: NewFile['file'],
  type: NewFile['type'],
  onSuccess: NewFile['onSuccess'],
  folder?: NewFile['folder'],
  extension?: NewFile['extension'],
  name?: unknown,
  onError?: NewFile['onError'],
  onProgress?: NewFile['onProgress'],
  noLoader?: boolean,
  _unused?: unknown,
  offline?: unknown,
): void {
  const place = { folder, extension, name };
  ownFiles.upload({ file, type, ...place, onSuccess, onError, onProgress, noLoader, offline });
}

/** Panels that slide in from the edges of the screen. */
export const menu = {
  left(
    onClose?: SidePanel['onClose'],
    _unused?: unknown,
    withOverlay?: unknown,
    wide?: unknown,
    noCloseButton?: unknown,
    extraWide?: unknown,
  ): JQuery {
    return openLeftPanel({ onClose, withOverlay, wide, noCloseButton, extraWide });
  },
  right(
    onClose?: SidePanel['onClose'],
    noAnimation?: unknown,
    withOverlay?: unknown,
    wide?: unknown,
    noCloseButton?: unknown,
    extraWide?: unknown,
  ): JQuery {
    return openRightPanel({ onClose, noAnimation, withOverlay, wide, noCloseButton, extraWide });
  },
  closeAll: closeSidePanels,
  templates: { websiteMobile },
};

export const popover = Object.assign(ownPopover, {
  /** Opens a panel beside the target, to stay until it is closed, and returns the element that holds its content. */
  container(
    target: JQuery | null | undefined,
    side?: PanelOptions['side'],
    content?: PanelOptions['content'],
    animation?: string | Unset,
    minWidth?: number | string | Unset,
    theme?: string | Unset,
    options?: PanelOptions | Unset,
  ): JQuery {
    return openPanel(target, { ...(options || {}), side, content, animation, minWidth, theme });
  },

  templates: {
    /** A list of buttons. */
    buttons(
      target: JQuery | null | undefined,
      side?: ButtonList['side'],
      buttons?: ButtonList['buttons'],
      _unused?: unknown,
      minWidth?: number | string,
      theme?: string | Unset,
      onClose?: ButtonList['onClose'],
    ): JQuery {
      return openButtons(target, { side, buttons, minWidth, theme, onClose });
    },

    /** A panel for anything, where the pointer is. */
    fixedContainer(
      target: JQuery | null | undefined,
      event: PointerPlace,
      withOverlay: boolean,
      content: PanelOptions['content'],
      width?: number | Unset,
      minHeight?: number | string | null,
      onClose?: MenuLook['onClose'],
      onOverlayClose?: MenuLook['onOverlayClose'],
      height?: string | null,
    ): JQuery {
      const inner = openButtons(target, { side: 'right', minWidth: 0, onClose });
      if (!inner.length) return inner;
      const box = inner.parent();
      inner.children('.popover-btn-template').append(content as any);
      box.find('.plainmodal-close').remove();
      if (withOverlay === true) addListOverlay(box, onClose, onOverlayClose);
      placeAtPointer(box, event, { width: width || 350, isFixed: true, minHeight, height });
      return inner;
    },
  },
});

export const rightClick = Object.assign(ownRightClick, {
  /** Opens a menu where the pointer is. */
  openMenu(
    target: JQuery | null | undefined,
    items: MenuItem[],
    event?: PointerPlace,
    withOverlay?: boolean,
    onRender?: MenuLook['onRender'],
    width?: number | Unset,
    minHeight?: number | string | null,
    onClose?: MenuLook['onClose'],
    onOverlayClose?: MenuLook['onOverlayClose'],
    height?: string | null,
  ): JQuery {
    return drawMenu(target, items, event, { withOverlay, onRender, width, minHeight, onClose, onOverlayClose, height });
  },
});

export const print = {
  /** Opens a window that prints the markup. */
  container(
    height?: PrintLook['height'],
    width?: PrintLook['width'],
    content?: string | Unset,
    _unused?: unknown,
    _unusedToo?: unknown,
    noPadding?: boolean,
    noPageSize?: boolean,
    landscape?: boolean,
    narrowGrid?: boolean,
    fitToWidth?: boolean,
    style?: string | Unset,
  ): Window {
    const look = { height, width, noPadding, noPageSize, landscape, narrowGrid, fitToWidth, style };
    return openPrintWindow(content || '', look);
  },
};

/** One choice out of many. */
export function select(
  name: string,
  source: Select['source'],
  title?: Select['title'],
  labelWidth?: string,
  options?: SelectOptions | Unset,
  onChange?: Select['onChange'],
  _rowFilter?: unknown,
  attributes?: Select['attributes'],
  style?: Select['style'],
): JQuery {
  return selectField({ ...(options || {}), name, source, title, labelWidth, onChange, attributes, style });
}

/** A large tile for one of a few choices. */
export function square(
  title: Square['title'],
  visual: Square['visual'],
  columns?: Square['columns'],
  height?: Square['height'],
  onClick?: Square['onClick'],
  buttons?: Square['buttons'],
  animatedBorder?: unknown,
  hoverScale?: unknown,
  scrollable?: unknown,
  sideSpace?: Square['sideSpace'],
  options?: SquareOptions | Unset,
): JQuery {
  const look = { animatedBorder, hoverScale, scrollable, sideSpace };
  return squareTile({ ...(options || {}), title, visual, columns, height, onClick, buttons, ...look });
}
