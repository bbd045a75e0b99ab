import { isRecord } from '../../../../pure/deep-merge';
import { isOn } from '../../../../pure/flag';
import { own } from '../../../../pure/own';
import { isHook, runHook } from '../../../expressions/hook-code';
import type { Words } from '../../definition';
import type { Form } from '../../form';
import type { Options } from '../../options';
import { asMarkup, readRows, tableOf } from '../local-cache/rows';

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

/** The tiles of the column that is being drawn: its `values` list them, or name a source, a table or code that does. */
export function tilesOf(form: Form, option: Options): Tiles {
  const { values } = form.current;
  try {
    if (values === 'localCache') return tilesOfRows(form, option);
    const isCode = typeof values === 'function' || isHook(values);
    const source = typeof values === 'string' && own(form.form_data.grid, values);
    const tiles = isCode ? runHook(values, { form, column: form.current }) : source ? source() : values;
    return tiles && typeof tiles === 'object' ? tiles : {};
  } catch (error) {
    console.warn(`The tiles of the column ${form.current.col} fail.`, error);
    return {};
  }
}

export function tilesOfRows(form: Form, option: Options): Tiles {
  const rows = tableOf(form, option);
  const titles = asMarkup(readRows(form, option, option('localCache_filters')));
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

export const hasVariants = (tile?: Tile): boolean => isRecord(tile?.taphold) && Object.keys(tile.taphold).length > 0;

export const TILE = '.grid-entry';

export const valueIn = (element: JQuery): string => element.attr('data-value') ?? '';
export const tileOf = ({ tiles }: Grid, element: JQuery): Tile | undefined =>
  own(tiles, element.attr('data-key') ?? '');
