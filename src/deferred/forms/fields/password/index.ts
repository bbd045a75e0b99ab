import { isOn } from '../../../../pure/flag';
import type { Unset } from '../../../../pure/nothing';
import type { Form } from '../../form';
import { line, type OnKey } from '../text/line';

/** A line that shows dots. What is stored encrypted isn't the password, and would be encrypted again. */
export function render(form: Form, onKey?: OnKey | Unset): JQuery {
  const column = form.current;
  const startsEmpty = isOn(column.encrypt) && !isOn(form.args.keep_passwords);
  return line(form, {
    type: 'password',
    value: startsEmpty ? '' : form.helpers.getVal(),
    attributes: {
      class: `w-100 ${column.class || ''}`,
      placeholder: column.placeholder,
      autocomplete: isOn(column.disableAutocomplete) && 'chrome-off',
    },
    onKey: [onKey],
  }).frame;
}

export { collect, set } from '../text/line';

export const example = 'Lemon-7-Harbour';
