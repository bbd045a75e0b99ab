import type { Unset } from '../../../pure/nothing';
import { plainText } from '../../../pure/plain-text';
import { type Attributes, type Content, div, newElement } from './element';
import { icon } from './icon';
import { addTip } from './tip';

/** The block that holds one labelled field of a form. */
export function formBlock(
  width?: string | Unset,
  text?: Content,
  style?: string | Unset,
  classes?: string | Unset,
  attributes?: Attributes,
): JQuery {
  const size = width ? `width:${width};min-width:${width};` : '';
  const block = div(`vrel-form-block ${classes || ''}`.trim(), text && newElement('span', text), attributes);
  return block.attr('style', `${size} ${style || ''}`);
}

/** The information mark behind a field's title. */
export function helperSymbol(text: string): JQuery {
  const spoken = { tabindex: 0, role: 'img', 'aria-label': plainText(text) };
  const mark = $(icon('fa fa-info-circle kesto-ele-helper-symbol', spoken));
  addTip(mark, 'bottom', text);
  return mark;
}

/** A row that scrolls sideways and never wraps. */
export function horizontalScrollableDiv(classes?: string | Unset): JQuery {
  return div(`kesto-ele-h-scrollable ${classes || ''}`.trim());
}
