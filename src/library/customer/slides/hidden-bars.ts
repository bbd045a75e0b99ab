import { css } from '../../core/style-tags';

const STYLE = 'splash-css';

/** Intro slides have the whole screen. */
export function hideBars(isStill = false): void {
  // In a smaller window, as after a turn of the phone, the way on may lie below the edge.
  const fitting = `@media (min-width: ${innerWidth}px) and (min-height: ${innerHeight}px)`;
  css.new(
    `.kesto-element-headers, .kesto-element-bars { display: none !important; }
    body { overflow: hidden; }
    ${isStill ? `${fitting} { body, #main { overflow: hidden !important; } }` : ''}`,
    STYLE,
  );
}

export const areBarsHidden = (): boolean => $(`#${STYLE}`).length > 0;

export function showBars(): void {
  $(`#${STYLE}`).remove();
}
