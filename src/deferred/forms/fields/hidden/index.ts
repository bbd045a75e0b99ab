import { div } from '../../../../library/ui/elements/element';
import { isOn } from '../../../../pure/flag';
import { isUnset } from '../../../../pure/nothing';
import { own } from '../../../../pure/own';
import { element } from '../../element';
import type { Form } from '../../form';

/** A value that travels with the form. It may name a source, and a text may show in its place. */
export function render(form: Form): HTMLElement {
  const { col = '', block, create_id, show_text } = form.current;
  const given = form.helpers.getVal();
  const source = own(form.form_data.hidden, given);
  const value = source ? source() : given;
  if (show_text) {
    const size = form.helpers.getOption('', 'show_text_size');
    block?.append(div('text-center', vrel.helpers.getText(show_text, true)).css({ minWidth: 60, fontSize: size }));
  } else block?.addClass('force-hide');
  return element('input', {
    name: col,
    type: 'hidden',
    value: isUnset(value) && isOn(create_id) ? random.string(15) : value,
  });
}

export const collect = (form: Form): unknown => form.form_collect.current.find('input[type="hidden"]').val();

export function set(_form: Form, root: JQuery, value: any): void {
  root.find('input[type="hidden"]').val(value);
}

export const example = 'k3Vq8ZtR';
