import { part } from '../../ui/elements/part';
import type { Drawing } from './drawing';
import { onTap } from './on-tap';

/** A part that a picture fills, whatever its frame. The column `from` holds the picture's id. */
export function picturePart(
  { args, column }: Drawing,
  name: string,
  { from = name, classes = '', tap = name }: { from?: string; classes?: string; tap?: string } = {},
): JQuery {
  return part('div', name, {
    ':style': `{ backgroundImage: getPicture(${column(from)}, true) }`,
    'v-bind:class': `{ visible: hasPicture(${column(from)})${classes && `, ${classes}`} }`,
    ...onTap(args, tap),
  });
}
