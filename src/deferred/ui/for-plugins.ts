// Plug-ins pass arguments by position. Our own code calls what lies behind.
import type { Unset } from '../../pure/nothing';
import { type PrintLook, printMarkup } from './print';
import { type Square, type SquareOptions, squareTile } from './tiles/square';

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
    return printMarkup(content || '', look);
  },
};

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
