import { isUnset, type Unset } from '../../../../pure/nothing';
import { type Attributes, newElement } from '../element';

type OnChange = ((value: any, field: JQuery, event: JQuery.TriggeredEvent) => void) | Unset;

/** A field for one line. `onChange` hears of each key and each change. */
export function input(
  name: string,
  type?: string | Unset,
  value?: string | number | Unset,
  attributes?: Attributes,
  onChange?: OnChange,
  classes?: string | Unset,
): JQuery {
  const field = newElement('input').attr({ name, type: type || 'text' });
  if (!isUnset(value)) field.attr('value', value).val(value);
  if (classes) field.attr('class', classes);
  field.attr(attributes || {}).addClass('kesto-click-fixer');
  // Some touch screens don't give the focus to a field below a swiped page by themselves.
  field.on('click', () => void field.trigger('focus'));
  if (onChange) field.on('keyup change', (event) => onChange(field.val(), field, event));
  return field;
}
