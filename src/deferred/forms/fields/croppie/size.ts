import { withId } from '../../../../pure/selectors';
import type { Size } from '../../../pickers/crop/parts';
import type { Options } from '../../options';

/** What the box has around a crop when the column doesn't say how large it is. */
const MARGIN = 100;
const SQUARE = { width: 570, height: 570 };

export function cropSize(option: Options): Size {
  return sizeOfPictureType() ?? (option('crop_width') === 'global' ? pageWideSize() : sizeOfColumn(option));
}

export function boxLength(given: unknown, cropLength: number): string {
  if (String(given).includes('%')) return String(given);
  return `${Number.parseFloat(String(given)) || cropLength + MARGIN}px`;
}

function sizeOfColumn(option: Options): Size {
  return { width: Number.parseFloat(option('crop_width')), height: Number.parseFloat(option('crop_height')) };
}

/** Plug-ins set it. */
function pageWideSize(): Size {
  const { $crop_width, $crop_height } = window as { $crop_width?: unknown; $crop_height?: unknown };
  const width = Number($crop_width);
  return width ? { width, height: Number($crop_height) || width } : { width: 300, height: 300 };
}

/** The open form of an article or a category says which shape its picture has. */
function sizeOfPictureType(): Size | undefined {
  const blockOf = (key: string) => document.querySelector(`.vrel-form-block[data-col="${key}"]`);
  const block = blockOf('category_pic_type') ?? blockOf('menu_pics_type');
  const type = block?.querySelector('select')?.value;
  if (!block || type !== 'match') return type === 'square' ? SQUARE : undefined;

  const dialog = $(block).closest('.vrelModal');
  const record = dialog.length ? withId(dialog.attr('data-orm-id')) : '.cp-preview';
  const shown = $(record).last().find('[data-designer="category_pic"], [data-designer="menu_pics"]')[0];
  return shown?.offsetHeight ? { width: shown.offsetWidth, height: shown.offsetHeight } : undefined;
}
