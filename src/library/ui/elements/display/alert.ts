import { isOn } from '../../../../pure/flag';
import type { Unset } from '../../../../pure/nothing';
import { asButton } from '../as-button';
import { type Content, div } from '../element';
import { icon } from '../icon';

/** A message that stands in a page or a dialog. Its classes choose the colour, as `alert-danger` does. */
export function alert(
  classes?: string | Unset,
  content?: Content,
  iconClasses?: string | Unset,
  appColours?: unknown,
  closable?: unknown,
): JQuery {
  const parts = iconClasses
    ? [div('col-md-2 text-center', icon(`${iconClasses} f-30`)), div('col-md-10', content)]
    : div('col-md-12', content);
  const box = div(`alert fleft ${classes || ''}`, parts);
  if (/danger/.test(box[0].className)) box.attr('role', 'alert');
  if (isOn(appColours)) box.css({ background: 'var(--main)', color: 'var(--on-main)' });
  if (isOn(closable)) {
    const close = asButton($(icon('ion-close-round pos-absolute pointer tright f-20'))).css('margin', '2px 10px');
    close.attr('aria-label', label('close')).on('click', () => box.remove());
    box.append(close);
  }
  return box;
}
