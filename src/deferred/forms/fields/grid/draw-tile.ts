import { getText } from '../../../../library/core/get-text';
import { safeMarkup } from '../../../../library/core/safe-markup';
import { div, newElement } from '../../../../library/ui/elements/element';
import { imgBlock } from '../../../../library/ui/elements/img';
import { escapeHtml } from '../../../../pure/escape-html';
import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import { asLength } from '../../../../pure/length';
import { isUnset } from '../../../../pure/nothing';
import { guarded } from '../../../../pure/run-all';
import { findRow } from '../../../rows/cached-rows';
import { element } from '../../element';
import type { Options } from '../../options';
import { type Styles, storedBy, type Tile, tileTitle } from './tiles';

/** A hook may make its tiles of what guests have written, so all their words pass the sanitizer. */
export function createTile(option: Options, key: string, tile: Tile): JQuery {
  const made = element('div', {
    class: `grid-entry ${option('grid_class') || ''} ${isOn(option('grid_new_style')) ? 'grid-new-style' : ''}`,
    style: option('grid_style'),
    role: 'button',
    tabindex: 0,
    'aria-pressed': 'false',
    'data-key': key,
    'data-value': storedBy(key, tile),
  });
  made.style.width = isOn(option('prepend_store_name')) ? 'calc(33% - 6px)' : asLength(option('grid_width'));
  made.style.minHeight = asLength(option('grid_height'));
  return fillTile(option, $(made).css(parseJson(tile.grid_entry_css) as Styles), tile);
}

/** Also draws a tile anew that stays where it is, and as chosen as it is. */
export function fillTile(option: Options, made: JQuery, tile: Tile): JQuery {
  made.children('.grid-entry-face, .grid-entry-title').remove();
  made[0].prepend(...faceOf(option, tile), createTitle(option, made.attr('data-key') ?? '', tile));
  return made;
}

function faceOf(option: Options, tile: Tile): JQuery {
  if (tile.img) {
    const attributes = { class: 'grid-entry-face', style: option('localCache_img_css') || '' };
    return imgBlock(tile.img, attributes).css(parseJson(tile.img_css) as Styles);
  }
  if (!tile.icon && isUnset(tile.text)) return $();
  const symbol = tile.icon ? newElement('i', '', tile.icon) : div('', safeMarkup(tile.text));
  symbol.css({ fontSize: asLength(option('icon_size')), color: tile.color || '' });
  symbol[0].style.cssText += option('icon_css') || '';
  return div('grid-entry-face', symbol.css(parseJson(tile.icon && tile.icon_css) as Styles));
}

function createTitle(option: Options, key: string, tile: Tile): HTMLElement {
  const isFinal = isOn(option('localCache_localize')) && !isOn(option('localCache_no_localize'));
  const words = tileTitle(tile, isFinal);
  const store =
    isOn(option('prepend_store_name')) && guarded(() => kesto_call_function('stores', 'getStoreForDataName'));
  const showsKey = isOn(option('localCache_show_id')) || kesto_is_user_debug_mode_enabled();
  const parts = [
    safeMarkup(`${store || ''}${words ?? ''}`),
    !!tile.helper && newElement('span', safeMarkup(getText(tile.helper)), 'grid-entry-helper'),
    !isUnset(tile.badge) && newElement('span', safeMarkup(tile.badge), `badge ${tile.badgeClass || 'button-grey'}`),
    showsKey && newElement('span', escapeHtml(keyWithStore(option, key)), 'badge button-grey'),
  ];
  const title = div('grid-entry-title', parts, { style: option('font_style') || null });
  // The style sheet's own size follows the browser's text size.
  const { font_size: size } = option('');
  if (size) title.css('font-size', asLength(size));
  if (option('font_color')) title.css('color', option('font_color'));
  if (option('font_bg_color')) title.css('background', option('font_bg_color'));
  return title[0];
}

function keyWithStore(option: Options, key: string): string {
  const store = findRow('cms_stores', findRow(option('localCache'), key)?.cms_stores_id)?.store_name;
  return store ? `#${key} - ${store}` : `#${key}`;
}

export function setChosen(tiles: JQuery, isChosen: boolean): void {
  tiles.toggleClass('checked', isChosen).attr('aria-pressed', String(isChosen));
}
