import { asButton } from '../../../library/ui/elements/as-button';
import { type Attributes, type Content, div, hintAttributes } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { img } from '../../../library/ui/elements/img';
import { isOn } from '../../../pure/flag';
import { asLength } from '../../../pure/length';
import { isUnset, type Unset } from '../../../pure/nothing';

/** A row that leads somewhere. Its icon may change with each click, as a door that opens and closes. */
export function nav(
  iconOrImage: string,
  content?: Content,
  navValue?: string | number | Unset,
  classes?: string | Unset,
  iconIsImage?: unknown,
  attributes?: Attributes,
  width?: string | number | Unset,
  toggleable?: unknown,
  toggledIcon?: string | Unset,
  startToggled?: unknown,
): JQuery {
  const entry = asButton(div(`inline-block ${width ? '' : 'w-100'} fleft pos-relative kesto-nav ${classes || ''}`));
  entry.attr('nav', isUnset(navValue) ? '' : navValue);
  if (width) entry[0].style.setProperty('width', asLength(width), 'important');
  if (iconOrImage) {
    entry.addClass('with-icon');
    const look = 'fleft inline-block';
    entry.append(isOn(iconIsImage) ? img(iconOrImage).addClass(look) : icon(`${iconOrImage} ${look}`));
  }
  entry.append(div('inline-block fleft fellipsis', content));
  if (isOn(toggleable)) {
    const icons = `${iconOrImage} ${toggledIcon || ''}`;
    entry.on('click', ({ currentTarget }) => void $(currentTarget).find('i').toggleClass(icons));
    if (isOn(startToggled)) entry.trigger('click');
  }
  return hintAttributes(entry, attributes);
}
