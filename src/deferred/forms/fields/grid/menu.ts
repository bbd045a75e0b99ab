import { btn } from '../../../../library/ui/elements/button';
import { type Content, div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { escapeHtml } from '../../../../pure/escape-html';
import { own } from '../../../../pure/own';
import { sameId } from '../../../../pure/same-id';
import { closePanel, openPanel } from '../../../ui/popover/panel';
import { fillTile } from './draw-tile';
import { type Grid, tilesOfRows, valueIn } from './tiles';

/** Offers buttons below a tile for a few seconds. */
export function openMenu(tile: JQuery, buttons: Content[], minWidth = 200): void {
  const content = div('grid-menu', buttons);
  openPanel(tile, { side: 'bottom', content, minWidth, no_close_button: true, auto_destroy: true });
}

export function isEditable({ option }: Grid, tile: JQuery): boolean {
  const spared = Object.values(option('grid_disable_edit') || []);
  return !!option('localCache_allow_edit') && !spared.some((value) => sameId(value, valueIn(tile)));
}

/** Opens the row of a tile in its server form. */
export function editButton(grid: Grid, tile: JQuery, before?: () => void): JQuery {
  return btn('button-grey', [icon(icons.edit), label('edit')], () => {
    closePanel(tile);
    before?.();
    const title = escapeHtml(wordsOf(tile.children('.grid-entry-title')));
    const saved = (): void => redraw(grid, tile);
    const onDelete = (): void => {
      tile.remove();
      grid.form.helpers.changed(grid.root);
    };
    vrel.orm.new(grid.option('localCache_allow_edit'), true, valueIn(tile), title, '', '', saved, { onDelete });
  });
}

function wordsOf(title: JQuery): string {
  // `not` would drop plain text as well.
  const parts = Array.from(title.contents()).filter((part) => !$(part).is('.badge, .grid-entry-helper'));
  const words = parts.map((part) => part.textContent);
  return words.join(' ').trim();
}

function redraw({ form, option }: Grid, tile: JQuery): void {
  const value = valueIn(tile);
  const saved = own(tilesOfRows(form, option, [value]), value);
  if (saved) fillTile(option, tile, saved);
}
