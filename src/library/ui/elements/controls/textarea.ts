import { isOn } from '../../../../pure/flag';
import { isUnset, type Unset } from '../../../../pure/nothing';
import { newElement } from '../element';

type OnKey = ((text: string, field: JQuery, event: JQuery.TriggeredEvent) => void) | Unset;

/** A field for several lines. `onKey` gets the text with its line breaks as markup, also when it was pasted or dictated. */
export function textarea(
  name: string,
  value?: string | number | Unset,
  onKey?: OnKey,
  _richEditor?: unknown,
  triggerAtStart?: unknown,
  autoHeight?: unknown,
): JQuery {
  const field = newElement('textarea').attr('name', name);
  if (!isUnset(value)) field.text(value); // not as markup: people wrote it
  if (onKey)
    field.addClass('no-scrollbar').on('keydown keyup input', (event) => {
      onKey(String(field.val()).replace(/\r\n|\r|\n/g, '<br>'), field, event);
      if (isOn(autoHeight)) fitHeight(field[0]);
    });
  if (isOn(triggerAtStart)) setTimeout(() => field.trigger('keyup'), 200);
  return field;
}

export function fitHeight(field: HTMLElement): void {
  const sizes = ['height', 'min-height'];
  for (const size of sizes) field.style.removeProperty(size); // or it could never shrink again
  const height = `${field.scrollHeight + field.offsetHeight - field.clientHeight}px`;
  for (const size of sizes) field.style.setProperty(size, height, 'important');
}
