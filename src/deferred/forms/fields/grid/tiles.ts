import { getText } from '../../../../library/core/get-text';
import { isRecord } from '../../../../pure/deep-merge';
import { escapeHtml } from '../../../../pure/escape-html';
import { isOn } from '../../../../pure/flag';
import { isUnset } from '../../../../pure/nothing';
import { own } from '../../../../pure/own';
import type { Words } from '../../definition';
import type { Form } from '../../form';
import type { Options } from '../../options';
import { keptParts } from '../../values';
import { readMarkup, tableOf } from '../local-cache/rows';
import { choicesOf } from '../select/choices';

export type Styles = Record<string, string | number>;

/** One choice. It shows a picture, an icon or a short text above its title. */
export interface Tile {
  /** What is stored, if not its key. */
  value?: string | number;
  label?: Words;
  name?: string;
  img?: string;
  img_css?: Styles;
  icon?: string;
  icon_css?: Styles;
  text?: string | number;
  color?: string;
  helper?: Words;
  badge?: string | number;
  badgeClass?: string;
  grid_entry_css?: Styles;
  /** Classes of the badge that stands for it in a table. */
  class?: string;
  /** Variants, which a double tap offers. */
  taphold?: Record<string, Variant>;
}

export interface Variant {
  label?: Words;
  class?: string;
  button_icon?: string;
  button_bg?: string;
  button_color?: string;
}

export type Tiles = Record<string, Tile>;

/** What the parts of one field share. */
export interface Grid {
  form: Form;
  option: Options;
  root: JQuery;
  tiles: Tiles;
  /** Holds the tiles; where the chosen ones have a box of their own, the others. */
  element: JQuery;
}

/** The tiles of the column that is being drawn. Of several stored ones, those that are no longer on offer join them. */
export function tilesOf(form: Form, option: Options): Tiles {
  const tiles = { ...offeredTiles(form, option) };
  for (const entry of takesSeveral(option) ? keptParts(form, form.helpers.getVal()) : []) {
    if (findTile(tiles, entry).key !== undefined) continue;
    const [value, variant = PLAIN] = isOn(option('with_taphold')) ? entry.split(':') : [entry];
    const taphold = variant === PLAIN ? undefined : { [variant]: { label: variant } };
    tiles[value] = { name: escapeHtml(value), taphold };
  }
  return tiles;
}

const takesSeveral = (option: Options): boolean =>
  isOn(option('grid_show_only_selected')) || option('selectable') === 'unlimited' || Number(option('selectable')) > 1;

/** Its `values` list them, or name a source, a table or code that does. */
function offeredTiles(form: Form, option: Options): Tiles {
  try {
    if (form.current.values === 'localCache') return tilesOfRows(form, option, storedRows(form));
    return choicesOf(form, form.current, form.form_data.grid) as Tiles;
  } catch (error) {
    console.warn(`The tiles of the column ${form.current.col} fail.`, error);
    return {};
  }
}

/** A row may be stored with the variant of its tile. */
function storedRows(form: Form): string[] {
  return keptParts(form, form.helpers.getVal()).flatMap((entry) => [entry, entry.split(':')[0]]);
}

export function tilesOfRows(form: Form, option: Options, kept?: string[]): Tiles {
  const rows = tableOf(option);
  const titles = readMarkup(form, option, option('localCache_filters'), kept);
  const [iconField, pictureField] = [option('localCache_icon'), option('localCache_img_key')];
  const addressOf = (picture: string): string | undefined =>
    isOn(option('localCache_img_key_relative')) ? picture : form.envFunction('picture.get')?.(picture);

  return Object.fromEntries(
    Object.entries(titles).map(([key, title]) => {
      const row = own(rows, key);
      const picture = pictureField && own(row, pictureField);
      const icon = (iconField && own(row, iconField)) || option('defaultIcon');
      return [key, { label: title, icon, img: picture && addressOf(picture) }];
    }),
  );
}

export const storedBy = (key: string, { value }: Tile): string => String(isUnset(value) ? key : value);

/** Of a tile, as markup. Some texts are final, and name no text of the app. */
export const tileTitle = ({ label, name }: Tile, isFinal = false): string | undefined =>
  isUnset(label) ? name : getText(label, !isFinal);

/** In a stored pair of tile and variant: the tile as it is. */
export const PLAIN = '1';

/** The keys of what an entry of a stored value names: a tile, and perhaps one of its variants. */
export function findTile(tiles: Tiles, entry: string): { key?: string; variant?: string } {
  const keyOf = (value: string) => Object.keys(tiles).find((key) => tiles[key] && storedBy(key, tiles[key]) === value);
  const whole = keyOf(entry);
  // A value may have a colon of its own, as a time of day has.
  if (whole !== undefined) return { key: whole };
  const [value, variant = PLAIN] = entry.split(':');
  if (variant === PLAIN) return { key: keyOf(value) };
  return { key: keyOf(value) ?? (own(tiles, value) && value), variant };
}

export const hasVariants = (tile?: Tile): boolean => isRecord(tile?.taphold) && Object.keys(tile.taphold).length > 0;

export const TILE = '.grid-entry';

export const valueIn = (element: JQuery): string => element.attr('data-value') ?? '';
export const tileOf = ({ tiles }: Grid, element: JQuery): Tile | undefined =>
  own(tiles, element.attr('data-key') ?? '');
