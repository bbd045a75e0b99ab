import { isUnset, type Unset } from '../../../../pure/nothing';
import { asButton } from '../as-button';
import { type Attributes, type Content, div, hintAttributes } from '../element';

type Click = ((row: JQuery) => void) | Unset;

/** A line of a list: a text, and its buttons at the end. A line without buttons can be pressed itself. */
export function row(
  text: Content,
  buttons?: Content,
  buttonColumns?: number | string | Unset,
  onClick?: Click,
  attributes?: Attributes,
  onTextClick?: Click,
): JQuery {
  const hasButtons = !isUnset(buttons);
  const columns = hasButtons ? Number(buttonColumns || 3) : 0;
  const words = div(`kesto-ele-row-text fellipsis ${widths(12 - columns)}`, text);
  const line = div('kesto-ele-row', words);
  if (onTextClick) asButton(words).on('click', () => onTextClick(line));
  if (hasButtons) {
    const holder = div(`kesto-ele-row-btns ${widths(columns)}`, buttons);
    line.append(holder.toggleClass('p-5', !Array.isArray(buttons)));
  } else if (onClick) asButton(line).on('click', () => onClick(line));
  return hintAttributes(line, attributes);
}

const widths = (columns: number): string => `col-md-${columns} col-xs-${columns}`;
