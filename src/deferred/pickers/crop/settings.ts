import { btn } from '../../../library/ui/elements/button';
import { icon } from '../../../library/ui/elements/icon';
import { icons } from '../../../library/ui/icons/icons';
import type { MenuItem } from '../../ui/context-menu';
import type { Size } from './parts';

export interface Settings {
  /** With 1 the box stays inside the picture. */
  viewMode: 0 | 1;
  /** Width by height; none for a box of any shape. */
  ratio: number | undefined;
}

/** The menu behind the gear. */
export function settingsMenu(now: Settings, target: Size, change: (changed: Partial<Settings>) => void): MenuItem[] {
  const lock = choice('croppie_zoom_locked', now.viewMode === 1, () => change({ viewMode: now.viewMode ? 0 : 1 }), {
    tt: label(`cropper_viewMode_${now.viewMode}`),
  });
  return [
    { type: 'title', title: label('customize') },
    lock.addClass(now.viewMode ? 'button-grey' : 'button-blue'),
    { type: 'title', title: label('cropper_aspectRatios') },
    ...ratiosOf(target).map(([ratio, key]) => choice(key, ratio === now.ratio, () => change({ ratio }))),
  ];
}

function ratiosOf({ width, height }: Size): [ratio: number | undefined, key: string][] {
  const landscape: [number, string] = [width / height, 'aspect_ratio_landscape'];
  const portrait: [number, string] = [height / width, 'aspect_ratio_portrait'];
  const both = Number.isInteger(portrait[0]) ? [portrait, landscape] : [landscape, portrait];
  const fixed = width === height ? [portrait] : both;
  return [...(width && height ? fixed : []), [undefined, 'cropper_aspectRatio_free']];
}

function choice(key: string, isTicked: boolean, choose: () => void, attributes = {}): JQuery {
  const words = `${icon(isTicked ? icons.checkbox_checked : icons.checkbox)} ${label(key)}`;
  return btn('', words, choose, { 'aria-pressed': String(isTicked), ...attributes });
}
