import { isOn } from '../../../pure/flag';
import { whenRemoved } from '../../ui/when-removed';
import type { Renderer } from '.';
import { isNarrow, textScale } from './columns';
import { keepFitting } from './fit-height';
import { isAllTicked, showAllTicked } from './ticks';

/** Twelve twelfths take no less, so that a table keeps its columns readable and scrolls sideways. */
const LEAST_WIDTH = 1392;
/** What the station's side menu and margins take of the window, and what margins take of a container. */
const BESIDE_WINDOW = 416;
const BESIDE_CONTAINER = 40;

/** While somebody drags the edge of a window, or a tablet turns. */
const PAUSE = 200;

/** Finds out how much room there is, and how a row can use it. */
export function measure(table: Renderer): void {
  const { parent, args } = table;
  table.isMobile = isNarrow();
  table.textScale = parent ? textScale() : 1;
  const width = parent ? (parent.width() ?? 0) - BESIDE_CONTAINER : window.innerWidth - BESIDE_WINDOW;
  const least = isOn(args.shrink) ? Math.min(width, LEAST_WIDTH) : LEAST_WIDTH;
  table.totalWidth = Math.max(width, least * table.textScale);
  // A classic table needs its box, to scroll sideways.
  const flows = table.isMobile && !isOn(args.classic) && !args.height;
  parent?.filter('.kesto-qable-frame').toggleClass('is-flowing', flows);
}

/** A turned tablet and a smaller window need other widths, and may need rows of another kind. */
export function followWidth(table: Renderer): void {
  let timer = 0;
  const resized = (): void => {
    clearTimeout(timer);
    timer = window.setTimeout(() => fitWidth(table), PAUSE);
  };
  window.addEventListener('resize', resized);
  whenRemoved(table.container, () => window.removeEventListener('resize', resized));
}

/** To be called too when a table that was hidden is shown again. */
export function fitWidth(table: Renderer): void {
  const { isMobile, totalWidth, container, head_structure } = table;
  if (!container[0].getClientRects().length) return;
  measure(table);
  if (isMobile === table.isMobile && (isMobile || totalWidth === table.totalWidth)) return;
  if (container.is('.as-lines, .as-table'))
    container.toggleClass('as-lines', table.isMobile).toggleClass('as-table', !table.isMobile);
  keepFitting(table);
  if (!table.head) return;
  const isTicked = isAllTicked(table);
  table.removeHeader();
  table.createHeader(head_structure);
  if (isTicked) showAllTicked(table);
  table.drawn.redraw();
}
