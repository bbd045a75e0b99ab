import { getText } from '../../../../library/core/get-text';
import { div } from '../../../../library/ui/elements/element';
import { isRecord } from '../../../../pure/deep-merge';
import { isOn } from '../../../../pure/flag';
import { asLength } from '../../../../pure/length';
import { isUnset } from '../../../../pure/nothing';
import { own } from '../../../../pure/own';
import { element } from '../../element';
import type { Form } from '../../form';

/** A value that travels with the form. It may name a source, and a text may show in its place. */
export function render(form: Form): HTMLElement {
  const { col = '', block, create_id, show_text } = form.current;
  const given = form.helpers.getVal();
  const source = own(form.form_data.hidden, given);
  const found = source ? source() : given;
  // Inside a json column it may be a record, of which an input would make "[object Object]".
  const value = [found].flat().some(isRecord) ? JSON.stringify(found) : found;
  if (show_text) {
    const size = form.helpers.getOption('', 'show_text_size');
    block?.append(div('text-center', getText(show_text, true)).css({ minWidth: 60, fontSize: asLength(size) }));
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

export const defaults = { show_text_size: '50px' };

export const example = 'k3Vq8ZtR';
