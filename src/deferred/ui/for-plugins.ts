// Plug-ins pass arguments by position. Our own code calls what lies behind.
import type { Unset } from '../../pure/nothing';
import { type Square, type SquareOptions, squareTile } from './tiles/square';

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
