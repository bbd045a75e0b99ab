import { press } from '../../../../library/ui/elements/as-button';
import { searchIn } from '../../../../library/ui/elements/controls/search';
import { div } from '../../../../library/ui/elements/element';
import { isOn } from '../../../../pure/flag';
import { isUnset } from '../../../../pure/nothing';
import { itemsOf } from '../../../pickers/sorting';
import { popover } from '../../../ui/popover';
import { whenRemoved } from '../../../ui/when-removed';
import { blockOf, partsOf } from '../../blocks';
import type { Form } from '../../form';
import { optionsOf } from '../../options';
import { refuse } from '../../saving/errors';
import { isKept } from '../../values';
import { defaults as ofCachedRows } from '../local-cache';
import { minimumOf, minimumText, restoreTile, tap } from './choosing';
import { createTile } from './draw-tile';
import { SelectedBox } from './selected-box';
import { findTile, type Grid, hasVariants, PLAIN, TILE, tilesOf, valueIn } from './tiles';
import { chooseVariant, explainVariants, variantIn } from './variants';

/** Choices as tiles, of which one or several are chosen. */
export function render(form: Form): JQuery {
  const [option, root] = [optionsOf(form), form.current.block as JQuery];
  const grid: Grid = { form, option, root, tiles: tilesOf(form, option), element: div('grid-tiles') };
  const box = isOn(option('grid_show_only_selected')) ? new SelectedBox(grid) : undefined;
  if (box) blockOf(root)?.classList.add('grid_show_only_selected');

  drawTiles(grid);
  for (const element of box ? [grid.element, box.element] : [grid.element])
    setUp(grid, element, (tile) => (box ? box.tap(tile) : tap(grid, tile)));
  // The hook that hears of the stored tiles may ask the form for them.
  const field = (box ?? grid).element.appendTo(root);
  restore(grid, box);
  if (!box && grid.element.hasClass('tapholdable')) explainVariants(grid);
  return field;
}

export function collect(form: Form): string {
  const root = form.form_collect.current;
  const option = optionsOf(form, root);
  const isBox = isOn(option('grid_show_only_selected'));
  const chosen = itemsOf(partsOf(root, '.grid-tiles'), isBox ? TILE : `${TILE}.checked`);
  const asPairs = !isBox && isOn(option('with_taphold'));
  if (chosen.length < minimumOf(option)) refuse(form, `text:${minimumText(option)}`);
  // The one choice that is no tile any more stays until somebody makes another.
  if (!chosen.length) return partsOf(root, '.grid-tiles').attr('data-unmatched') ?? '';
  return Array.from(chosen, (tile) => valueIn($(tile)) + (asPairs ? `:${variantIn($(tile)) ?? PLAIN}` : '')).join();
}

export const defaults = {
  ...ofCachedRows,
  selectable: 1,
  grid_width: '100px',
  grid_height: '80px',
  icon_size: '30px',
  font_size: '13px',
  localCache_img_key: '',
  localCache_img_css: '',
  grid_disable_edit: [],
};

export const example = '1,2';

function drawTiles({ option, tiles, element }: Grid): void {
  if (isOn(option('searchable')) || option('values') === 'icons') {
    const disable_search_by_key = isOn(option('disable_search_by_key'));
    element.append(searchIn({ list: element, items: TILE, disable_search_by_key }));
  }
  const entries = Object.entries(tiles).filter(([, tile]) => tile);
  for (const [key, tile] of entries) element[0].append(createTile(option, key, tile)[0]);
  element.toggleClass(
    'tapholdable',
    entries.some(([, tile]) => hasVariants(tile)),
  );
}

function setUp({ form, option }: Grid, element: JQuery, onTap: (tile: JQuery) => void): void {
  const { grid_width, prepend_store_name, formWidth } = form.current;
  // A block that is as wide as its tiles has no room to share out among them.
  element.toggleClass(
    'is-even',
    !grid_width && !isOn(prepend_store_name) && (form.args.formWidth || formWidth) !== 'auto',
  );
  element.toggleClass('o-scroll', !isOn(option('no_scroll')));
  element.toggleClass('is-limited', !isOn(option('no_scroll')) && !isOn(option('no_max_height')));
  element.on('click', TILE, ({ currentTarget }) => onTap($(currentTarget))).on('keydown', TILE, press);
  whenRemoved(element, () => popover.destroy(element.children(`${TILE}.popover-bound`)));
}

function restore(grid: Grid, box?: SelectedBox): void {
  const { form, option } = grid;
  const stored = form.helpers.getVal();
  if (isUnset(stored)) return;
  const tiles = grid.element.children(TILE).get();
  const choose = (tile: HTMLElement): void => (box ? box.add($(tile)) : restoreTile(grid, $(tile)));
  if (stored === 'all' && !form.isEdit) {
    for (const tile of tiles) choose(tile);
    return;
  }

  // A box takes any number of tiles, whatever its column says.
  const isSingle = !box && Number(option('selectable')) === 1;
  let hasMatch = false;
  for (const entry of isSingle ? [String(stored)] : String(stored).split(',')) {
    const { key, variant } = findTile(grid.tiles, entry);
    const tile = tiles.find(({ dataset }) => dataset.key === key);
    if (!tile) continue;
    hasMatch = true;
    if (box || !variant) choose(tile);
    else chooseVariant(grid, $(tile), variant);
  }
  if (isKept(form, stored) && !hasMatch) grid.element.attr('data-unmatched', String(stored));
}
