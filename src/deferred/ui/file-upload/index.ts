import { type Attributes, div, newElement, setAttributes } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { type Listeners, takeChoice, UPLOADED } from './choice';

/**
 * A tile for choosing files. It checks them by the rules on its input, shows them, and keeps them in hidden inputs,
 * one for each choice, from which the form uploads them when it is saved.
 */
export function fileUpload(
  name: string,
  attributes?: Attributes,
  onChange?: ((value: any, input: JQuery, event: JQuery.TriggeredEvent) => void) | Unset,
  classes?: string | Unset,
  onSelected?: Listeners['onSelected'],
  onPreviewClick?: Listeners['onPreviewClick'],
  onReadText?: Listeners['onReadText'],
): JQuery {
  const invitation = label('click_to_upload');
  const input = newElement('input');
  setAttributes(input, { 'aria-label': invitation, ...(attributes || {}), name, type: 'file' });
  input.prop('multiple', isOn(attributes ? attributes.multiple : false));
  const prompt = div('alert m-0 p-5', [icon(`${globalThis.icon.add} color-blue f-50`), newElement('span', invitation)]);
  const tile = div(`input-type-file ${classes || ''}`.trim(), [prompt, input]);

  prompt.on('click', () => tile.children<HTMLInputElement>('input[type=file]').last()[0].click());
  // A fresh input takes these over, so they ask the event for theirs.
  if (onChange) input.on('keyup change', (event) => onChange($(event.target).val(), $(event.target), event));
  input.on('change', ({ target }) => {
    const { files } = target as HTMLInputElement;
    $(target).removeAttr(UPLOADED);
    if (files?.length) takeChoice(tile, $(target), [...files], { onSelected, onPreviewClick, onReadText });
    else prompt.removeAttr('class').html(icon(globalThis.icon.add));
  });
  return tile;
}
