import { newElement } from '../../../../library/ui/elements/element';
import { isOff } from '../../../../pure/flag';
import { tellHook } from '../../../expressions/hook-code';
import { popover } from '../../../ui/popover';
import { whenRemoved } from '../../../ui/when-removed';
import { childOf } from '../../blocks';
import type { Options } from '../../options';
import { setChosen } from './draw-tile';
import { editButton, isEditable, openMenu } from './menu';
import { type Grid, TILE, valueIn } from './tiles';
import { dropVariant, isSecondTap, offerVariants, variantIn } from './variants';

/** Somebody taps a tile. */
export function tap(grid: Grid, tile: JQuery): void {
  if (isSecondTap(grid, tile)) {
    offerVariants(grid, tile);
    return;
  }
  const hadVariant = variantIn(tile) !== undefined;
  dropVariant(tile);
  popover.destroy(grid.element.children(`${TILE}.popover-bound`).not('.taphold').not(tile));
  if (isCustom(grid)) {
    tell(grid, tile);
    return;
  }
  if (isEditable(grid, tile)) openMenu(tile, [editButton(grid, tile)]);
  if (tile.hasClass('checked') && chosenIn(grid).length === minimumOf(grid.option)) {
    showMinimum(grid);
    if (hadVariant) grid.form.helpers.changed(tile);
    return;
  }
  toggle(grid, tile);
  grid.form.helpers.changed(tile);
  tell(grid, tile);
}

/** The stored value names a tile. */
export function restoreTile(grid: Grid, tile: JQuery): void {
  if (tile.hasClass('checked')) return;
  if (!isCustom(grid)) toggle(grid, tile);
  if (!isOff(grid.option('trigger_onClick_onInit'))) tell(grid, tile);
}

export const minimumOf = (option: Options): number => Number(option('min_selectable')) || 0;
export const minimumText = (option: Options): string => `${label('select_at_least')} ${minimumOf(option)}`;

/** The owner's hook does all that a tap does. */
const isCustom = ({ option }: Grid): boolean => option('selectable') === 'custom';

const chosenIn = ({ element }: Grid): JQuery => element.children(`${TILE}.checked`);

/** Where there is no room for one more, the chosen tile that stands last gives way. */
function toggle(grid: Grid, tile: JQuery): void {
  const selectable = grid.option('selectable');
  if (selectable === 'none') return;
  const wasChosen = tile.hasClass('checked');
  const leaving = wasChosen ? tile : selectable === 'unlimited' ? $() : chosenIn(grid).slice(Number(selectable) - 1);
  dropVariant(leaving);
  setChosen(leaving, false);
  setChosen(tile, !wasChosen);
  grid.element.removeAttr('data-unmatched');
}

function tell(grid: Grid, tile: JQuery): void {
  const named = { value: valueIn(tile), form: grid.form };
  tellHook(
    grid.option('onClick'),
    isCustom(grid) ? { ...named, tile } : { ...named, chosen: tile.hasClass('checked') },
  );
}

function showMinimum({ root, option }: Grid): void {
  const caption = childOf(root[0], '.vrel-form-label') ?? root[0];
  if (childOf(caption, '.error-msg')) return;
  const badge = newElement('span', minimumText(option), 'badge button-red error-msg grid-minimum', { role: 'alert' });
  const timer = setTimeout(() => badge.remove(), 5000);
  whenRemoved(badge.appendTo(caption), () => clearTimeout(timer));
}
