import { getText } from '../../../library/core/get-text';
import { icon } from '../../../library/ui/elements/icon';
import { isRecord } from '../../../pure/deep-merge';
import { escapeHtml } from '../../../pure/escape-html';
import { isOn } from '../../../pure/flag';
import { own } from '../../../pure/own';
import { guarded } from '../../../pure/run-all';
import { findTile, storedBy, type Tiles, tileTitle } from '../../forms/fields/grid/tiles';
import { choicesOf } from '../../forms/fields/select/choices';
import type { Cell, CellType } from './cell';
import { forColumn } from './for-column';
import { asRichText, asTyped, isNone, partsOf, styleAttribute } from './markup';
import { lacksStores } from './references';
import { rowTexts } from './row-texts';

/** The chosen tiles: boxes for those of cached rows, else badges. */
export const grid: CellType = (cell) => {
  const { value, column } = cell;
  if (isNone(value) || value === 'null') return '';
  if (column.values === 'icons') return icon(`${value} m-10 text-center f-50 error-grey`);
  if (column.values !== 'localCache') return badges(cell);
  if (lacksStores(column)) return label('default');
  return partsOf(value)
    .map((id) => rowBox(cell, id))
    .join('');
};

const tilesOf = forColumn(
  (column, form) => (guarded(() => choicesOf(form, column, form.form_data.grid)) ?? {}) as Tiles,
);

/** They end at the first part that names no tile. */
function badges(cell: Cell): string {
  const tiles = tilesOf(cell);
  let markup = '';
  for (const part of partsOf(cell.value)) {
    const { key, variant } = findTile(tiles, part);
    if (key === undefined) break;
    const tile = tiles[key];
    const words = [tileTitle(tile) ?? storedBy(key, tile), variant && getText(own(tile.taphold, variant)?.label)];
    const text = asRichText(words.filter(Boolean).join(' '));
    markup += `<span class="badge fw-600 tright ${escapeHtml(tile.class)}">${text}</span> `;
  }
  return markup;
}

function rowBox(cell: Cell, id: string): string {
  const { localCache_out, localCache_qable_wauto, localCache_show_id } = cell.column;
  const size = isOn(localCache_qable_wauto) ? 'inline-block w-auto' : 'block w-100';
  const number = isOn(localCache_show_id)
    ? `<span class="badge button-dark fw-600 pos-absolute tright">#${asTyped(id)}</span>`
    : '';
  const texts = (rowTexts(cell, id) ?? []).map(({ markup, style }) =>
    isRecord(localCache_out) ? `<div${styleAttribute(style)}>${markup}</div>` : markup,
  );
  return `<div class="${size} fleft p-5 m-bottom-10 border pos-relative qable-row-box">${number}${texts.join('')}</div>`;
}
