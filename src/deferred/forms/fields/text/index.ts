import { getText } from '../../../../library/core/get-text';
import { div } from '../../../../library/ui/elements/element';
import { isOn } from '../../../../pure/flag';
import type { Unset } from '../../../../pure/nothing';
import type { Column } from '../../definition';
import type { Form } from '../../form';
import { addLanguages } from '../multilanguage/bar';
import { barOf, collectTexts, keepText, setTexts } from '../multilanguage/texts';
import { collect as collectLine, isPassing, line, type OnKey } from './line';

/** One line of text, in one language or in all of the app. Search fields build on it, and hear of its keys. */
export function render(form: Form, onKey?: OnKey | Unset): JQuery {
  const column = form.current;
  const value = form.helpers.getVal();
  const limit = Number(column.counter);
  const hasLanguages = isOn(column.multilanguage);
  const keep: OnKey = (_typed, field, event) => {
    if (!isPassing(event)) keepText(frame, String(field.val()));
  };
  const { frame, field } = line(form, {
    value: hasLanguages || typeof value === 'object' || value === '[]' ? '' : value,
    attributes: {
      class: [column.class, isOn(column.readonly) && 'readonly'].filter(Boolean).join(' '),
      placeholder: getText(column.placeholder, true),
      maxlength: column.maxlength || '',
      autocomplete: autocompleteOf(column),
      inputmode: column.validate === 'email' && 'email',
    },
    onKey: [limit > 0 && cutAt(limit), hasLanguages && keep, onKey],
  });
  if (typeof column.focus === 'function') field.on('focus', () => void column.focus());
  if (limit > 0) {
    frame.addClass('with-counter').append(div('input-counter', '', { 'data-limit': limit }));
    count(field);
  }
  if (hasLanguages) {
    field.on('input', (event) => keep('', field, event)); // a save may come before the key goes up
    addLanguages(form, frame, value, {
      onSwitch: (text) => void field.val(text).trigger($.Event('keyup', { isPassing: true })),
      onTranslated: (text) => void field.val(text).trigger('keyup'),
    });
  }
  return frame;
}

export function collect(form: Form): string {
  const root = form.form_collect.current;
  const bar = barOf(root);
  if (bar) return collectTexts(form, bar);
  const text = collectLine(form);
  // The keyboards of phones put a blank behind an address that they complete.
  return form.helpers.getOption(root, 'validate') === 'email' ? text.trim() : text;
}

export function set(_form: Form, root: JQuery, value: any): void {
  const bar = barOf(root);
  count(root.find('input').val(bar ? setTexts(bar, value) : value));
}

export const defaults = { inputWidth: '100%' };

export const example = 'Fish soup';

/** Browsers fill in addresses in spite of "off", but not where a word stands that they don't know. */
function autocompleteOf({ disableAutocomplete, autocomplete }: Column): string {
  if (isOn(disableAutocomplete)) return 'chrome-off';
  if (autocomplete === 'off') return 'off';
  return isOn(autocomplete) ? 'nope' : 'on';
}

function cutAt(limit: number): OnKey {
  return (text, field, event) => {
    // An emoji counts as two, and half of one is no sign at all.
    if (text.length > limit && !isPassing(event)) field.val(text.slice(0, limit).replace(/[\ud800-\udbff]$/, ''));
    count(field);
  };
}

function count(field: JQuery): void {
  const counter = field.siblings('.input-counter');
  counter.text(`${String(field.val()).length}/${counter.attr('data-limit')}`);
}
