import { css } from '../../core/style-tags';

const STYLE = 'splash-css';

/** Intro slides have the whole screen. */
export function hideBars(isStill = false): void {
  const page = isStill ? 'body, #main { overflow: hidden !important; }' : 'body { overflow: hidden; }';
  css.new(`.kesto-element-headers, .kesto-element-bars { display: none !important; } ${page}`, STYLE);
}

export const areBarsHidden = (): boolean => $(`#${STYLE}`).length > 0;

export function showBars(): void {
  $(`#${STYLE}`).remove();
}
