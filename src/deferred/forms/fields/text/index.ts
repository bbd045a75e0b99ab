import { div } from '../../../../library/ui/elements/element';
import { isOn } from '../../../../pure/flag';
import type { Unset } from '../../../../pure/nothing';
import type { Form } from '../../form';
import { isPassing, line, type OnKey } from './line';

/** One line of text. Search fields build on it, and hear of its keys. */
export function render(form: Form, onKey?: OnKey | Unset): JQuery {
  const column = form.current;
  const value = form.helpers.getVal();
  const limit = Number(column.counter);
  const { frame, field } = line(form, {
    value: typeof value === 'object' || value === '[]' ? '' : value,
    attributes: {
      class: [column.class, isOn(column.readonly) && 'readonly'].filter(Boolean).join(' '),
      placeholder: vrel.helpers.getText(column.placeholder, true),
      maxlength: column.maxlength || '',
      // Browsers pass over "off", but not a word that they don't know.
      autocomplete: isOn(column.disableAutocomplete) ? 'chrome-off' : isOn(column.autocomplete) ? 'nope' : 'on',
      inputmode: column.validate === 'email' && 'email',
    },
    onKey: [limit > 0 && cutAt(limit), onKey],
  });
  if (typeof column.focus === 'function') field.on('focus', () => void column.focus());
  if (limit > 0) {
    frame.addClass('with-counter').append(div('input-counter', '', { 'data-limit': limit }));
    count(field);
  }
  return frame;
}

export function collect(form: Form): string {
  const root = form.form_collect.current;
  const text = String(root.find('input').val() ?? '');
  // The keyboards of phones put a blank behind an address that they complete.
  return form.helpers.getOption(root, 'validate') === 'email' ? text.trim() : text;
}

export function set(_form: Form, root: JQuery, value: any): void {
  count(root.find('input').val(value));
}

export const example = 'Fish soup';

function cutAt(limit: number): OnKey {
  return (text, field, event) => {
    if (text.length > limit && !isPassing(event)) field.val(text.slice(0, limit));
    count(field);
  };
}

function count(field: JQuery): void {
  const counter = field.siblings('.input-counter');
  counter.text(`${String(field.val()).length}/${counter.attr('data-limit')}`);
}
