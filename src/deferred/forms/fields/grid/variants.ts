import { getText } from '../../../../library/core/get-text';
import { safeMarkup } from '../../../../library/core/safe-markup';
import { btn } from '../../../../library/ui/elements/button';
import { div, newElement } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { own } from '../../../../pure/own';
import { popover } from '../../../ui/popover';
import { setChosen } from './draw-tile';
import { openMenu } from './menu';
import { type Grid, hasVariants, tileOf, type Variant, valueIn } from './tiles';

/** A tile may be chosen in one of its variants (`taphold`), which it then wears as a badge. */

const BADGE = '[data-taphold-value]';
const WAITING = 'double-tap-delay';

/** Whether this tap is the second of two. If not, it may become the first. */
export function isSecondTap(grid: Grid, tile: JQuery): boolean {
  if (tile.hasClass(WAITING)) return true;
  if (hasVariants(tileOf(grid, tile))) {
    tile.addClass(WAITING);
    setTimeout(() => tile.removeClass(WAITING), 250);
  }
  return false;
}

export function offerVariants(grid: Grid, tile: JQuery): void {
  if (tile.hasClass('no-taphold')) return;
  const buttons = Object.entries(tileOf(grid, tile)?.taphold ?? {}).map(([key, variant]) => {
    const face = [!!variant.button_icon && icon(variant.button_icon), safeMarkup(getText(variant.label))];
    const choose = (): void => {
      chooseVariant(grid, tile, key);
      grid.form.helpers.changed(tile);
    };
    return painted(btn(variant.class || 'button-grey', face, choose), variant);
  });
  openMenu(tile.addClass('taphold'), buttons, 180);
}

/** A variant that the tile no longer has leaves it chosen plainly. */
export function chooseVariant(grid: Grid, tile: JQuery, key: string): void {
  const variant = own(tileOf(grid, tile)?.taphold, key);
  dropVariant(tile);
  setChosen(tile, true);
  popover.destroy(tile);
  if (!variant) return;
  const badge = newElement('span', safeMarkup(getText(variant.label)), `badge ${variant.class || 'button-dark'}`);
  tile.attr('data-original-value', valueIn(tile)).append(painted(badge.attr('data-taphold-value', key), variant));
}

export function dropVariant(tiles: JQuery): void {
  tiles.removeAttr('data-original-value').children(BADGE).remove();
}

export const variantIn = (tile: JQuery): string | undefined => tile.children(BADGE).attr('data-taphold-value');

/** Nobody would guess the double tap. A form tells of it once. */
export function explainVariants({ form, option, element }: Grid): void {
  if (!option('tapholdable_text') || form.save_container.find('.grid-tapholdable-text').length) return;
  const picture = !!option('tapholdable_icon') && `${icon(option('tapholdable_icon'))}<br>`;
  element.append(div('grid-tapholdable-text', [picture, getText(option('tapholdable_text'))]));
}

function painted(element: JQuery, { button_bg, button_color }: Variant): JQuery {
  if (!button_bg) return element;
  element[0].style.setProperty('background', button_bg, 'important');
  element[0].style.setProperty('color', button_color ?? '', 'important');
  return element;
}
