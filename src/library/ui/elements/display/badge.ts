import type { Unset } from '../../../../pure/nothing';
import { asButton } from '../as-button';
import { type Attributes, type Content, newElement, setAttributes } from '../element';

/** A small mark in a line of text: a status, a count, a chosen filter. */
export function badge(
  classes?: string | Unset,
  content?: Content,
  onClick?: ((event: JQuery.TriggeredEvent) => void) | Unset,
  attributes?: Attributes,
): JQuery {
  const mark = newElement('span', content, `badge ${classes || 'button-no-bg'}`);
  if (onClick) asButton(mark).addClass('pointer').on('click', onClick);
  return setAttributes(mark, attributes);
}
