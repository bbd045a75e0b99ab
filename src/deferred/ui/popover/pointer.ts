import { css } from '../../../library/core/style-tags';
import type { Unset } from '../../../pure/nothing';

interface Place {
  /** How wide the box is taken to be, and whether it is made so. */
  width: number;
  isFixed: boolean;
  minHeight?: number | string | null;
  height?: string | null;
}

/** Where a pointer event happened. One that a key caused has no place. */
export type PointerPlace = { pageX?: number; pageY?: number } | Unset;

/** What stays free between the box and the window's edge. */
const MARGIN = 5;

/** Puts a list's box where the pointer is, or as near as the window allows. Without a pointer it stays beside its target. */
export function placeAtPointer(box: JQuery, event: PointerPlace, { width, isFixed, minHeight, height }: Place): void {
  const id = box.attr('r');
  const selector = `.popover-btn-template-base[r="${id}"]`;
  const rules: string[] = [];
  const write = (...more: string[]): void => {
    rules.push(...more);
    css.new(rules.join('\n'), `contextmenu-${id}`, () => $(`[r="${id}"]`).length > 0);
  };

  const inWindow = `min(${width}px, 100vw - ${2 * MARGIN}px)`;
  if (isFixed)
    write(
      `${selector} { max-width: ${inWindow} !important }`,
      `${selector} .popover-btn-template { min-width: ${inWindow} }`,
    );
  if (height) write(`${selector} { height: ${height} }`);
  if (!event || event.pageX === undefined || event.pageY === undefined) return;

  const { innerWidth, innerHeight, scrollX, scrollY } = window;
  const x = event.pageX - scrollX;
  const y = event.pageY - scrollY;
  if (!x && !y) return; // the click of a key has the window's corner for its place
  const room = Number.parseFloat(String(minHeight ?? '')) || (box.outerHeight() ?? 0) + MARGIN;
  const left = Math.max(x + width > innerWidth ? innerWidth - width - MARGIN : x, MARGIN);
  const top = Math.max(innerHeight - y < room ? innerHeight - room : y, MARGIN);
  write(
    `${selector} { left: ${left}px !important; top: ${top}px !important }`,
    `${selector} { max-height: calc(100vh - ${MARGIN}px - ${top}px); overflow: auto }`,
    `${selector} > .popover-arrow { display: none }`,
  );
}
