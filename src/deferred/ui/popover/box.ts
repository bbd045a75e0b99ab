import { arrow, autoUpdate, computePosition, flip, offset, shift } from '@floating-ui/dom';
import { type Content, div } from '../../../library/ui/elements/element';
import { highestLayer } from '../../../library/ui/in-front';
import type { Unset } from '../../../pure/nothing';

export type Side = 'top' | 'right' | 'bottom' | 'left';

export interface BoxSettings {
  /** A list names those to try, the best first. */
  side: Side | Side[];
  /** Between target and box, in px. */
  distance?: number | string | Unset;
  minWidth?: number | string;
  theme: string | string[];
}

/** Room for the arrow. */
const DISTANCE = 12;
/** What stays free at the window's edges. */
const MARGIN = 8;

/** How to let go of the target again, and who had the focus before the box. */
const opened = new WeakMap<Element, { letGo: () => void; focused: Element | null }>();

/** Opens a box beside its target. It stays there whatever scrolls or changes its size, and always inside the window. */
export function openBox(target: JQuery, content: Content, settings: BoxSettings, onLost?: () => void): JQuery {
  const { distance, minWidth } = settings;
  const [side] = [settings.side].flat();
  const pointer = div('popover-arrow', '<span></span>');
  const box = div(`popover-base ${[settings.theme].flat().join(' ')}`, [div('popover-content', content), pointer]);
  if (minWidth) box.css('--min-width', `${Number.parseFloat(String(minWidth))}px`);

  const place = async (): Promise<void> => {
    // A target that has gone leaves its box where it is.
    if (!target[0].getClientRects().length) return onLost?.();
    const { x, y, placement, middlewareData } = await computePosition(target[0], box[0], {
      strategy: 'fixed',
      placement: side,
      middleware: [
        offset(Number(distance) || DISTANCE),
        // Near an edge it slides along its side: beside a target that grows, its buttons would leave the pointer.
        flip({ padding: MARGIN, crossAxis: false, fallbackAxisSideDirection: 'end' }),
        shift({ padding: MARGIN }),
        arrow({ element: pointer[0], padding: DISTANCE }),
      ],
    });
    box.css({ left: x, top: y });
    pointer
      .attr('class', `popover-arrow popover-arrow-${placement}`)
      .css({ left: middlewareData.arrow?.x ?? '', top: middlewareData.arrow?.y ?? '' });
  };

  const focused = document.activeElement;
  box.css('--layer', highestLayer(target)).appendTo(document.body);
  opened.set(box[0], { letGo: autoUpdate(target[0], box[0], place), focused });
  return box;
}

/** Takes boxes out of the page. What is in them keeps its handlers, as menus show the same buttons again. */
export function closeBoxes(boxes: JQuery): void {
  for (const box of boxes.toArray()) {
    const { letGo, focused } = opened.get(box) ?? {};
    const hadFocus = box.contains(document.activeElement);
    letGo?.();
    box.remove();
    if (hadFocus && focused instanceof HTMLElement && focused.isConnected) focused.focus({ preventScroll: true });
  }
}
