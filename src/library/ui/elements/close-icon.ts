import { isUnset, type Unset } from '../../../pure/nothing';
import { asButton } from './as-button';
import { div } from './element';
import { icon } from './icon';

/** The round mark that closes what it stands in. */
export function closeIcon(
  onClick: () => void,
  top?: string | number | Unset,
  right?: string | number | Unset,
  iconClasses?: string | Unset,
): JQuery {
  const mark = asButton(
    div('kesto-ele-close-icon', icon(iconClasses || 'ion-android-close'), { 'aria-label': label('close') }),
  );
  if (!isUnset(top)) mark.css('top', top);
  if (!isUnset(right)) mark.css('right', right);
  return mark.on('click', () => onClick());
}
