import { part } from '../../ui/elements/part';
import { onTap } from './on-tap';

/** A part that a picture fills, whatever its frame. `column` holds the picture's id. */
export function picturePart(
  name: string,
  column: string | undefined,
  { classes = '', tap = name }: { classes?: string; tap?: string } = {},
): JQuery {
  return part('div', name, {
    ':style': `{ backgroundImage: getPicture(${column}, true) }`,
    'v-bind:class': `{ visible: hasPicture(${column})${classes && `, ${classes}`} }`,
    ...onTap(tap),
  });
}
