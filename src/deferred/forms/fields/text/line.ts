import { isOn } from '../../../../pure/flag';
import { asLength } from '../../../../pure/length';
import type { Unset } from '../../../../pure/nothing';
import { tellHook } from '../../../expressions/hook-code';
import { element } from '../../element';
import type { Form } from '../../form';
import { controlHandle, designHandle } from '../design-handle';

/** Hears of each key and change, with the text as it was typed. */
export type OnKey = (value: string, field: JQuery, event: JQuery.TriggeredEvent) => void;

interface Line {
  type?: string;
  value: string | number | Unset;
  attributes?: Record<string, unknown>;
  /** The type's own work first, then that of a type that builds on it. */
  onKey?: (OnKey | Unset)[];
  /** What the column's hook hears of a text. */
  heard?: (typed: string) => string;
}

/** What all fields of one line share: the input in its frame, with icon, width and lock, telling of each change. */
export function line(
  form: Form,
  { type, value, attributes, onKey = [], heard }: Line,
): { frame: JQuery; field: JQuery } {
  const { col = '', keyUp, input_icon, readonly, disabled } = form.current;
  const width = asLength(form.helpers.getOption('', 'inputWidth') || '');
  const input = element('input', {
    name: col,
    type: type || 'text',
    value,
    style: width && `width: ${width} !important; max-width: none !important`,
    readonly: isOn(readonly) && 1,
    disabled: isOn(disabled) && 'disabled',
    ...controlHandle(form, 'input'),
    ...attributes,
  });
  const frame = element('div', {
    class: `kesto-block pos-relative vrel-form-line${isOn(readonly) || isOn(disabled) ? ' is-locked' : ''}`,
    style: width && width !== '100%' && `--line-width: ${width}`,
    ...designHandle(form, 'container', 'design_container'),
  });
  if (input_icon) {
    const mark = element('i', { class: input_icon, ...designHandle(form, 'icon', 'icon') });
    const handle = designHandle(form, 'icon-container', 'icon', 'design_container');
    frame.append(element('div', { class: 'input-icon', ...handle }, mark));
    input.classList.add('with-input-icon');
  }
  frame.append(input);

  const field = $(input);
  onTyping(field, (event) => {
    const typed = String(field.val());
    for (const listener of onKey) if (listener) listener(typed, field, event);
    tellHook(keyUp, { value: heard ? heard(typed) : typed, input: field, event });
    if (!isPassing(event)) form.helpers.changed(field);
  });
  return { frame: $(frame), field };
}

export function collect(form: Form): string {
  const [{ value, defaultValue: stored }] = form.form_collect.current.find('input');
  // An input drops line breaks, and the words around them would grow together.
  return value === stored.replace(/[\r\n]/g, '') ? stored : value;
}

export function set(_form: Form, root: JQuery, value: any): void {
  root.find('input').val(value);
}

/**
 * Whoever only passes through a field or its languages, or copies from it, hasn't changed its stored text, whatever rules
 * that breaks.
 */
export const isPassing = (event: JQuery.TriggeredEvent): boolean => 'isPassing' in event;

/** Text also comes without a key: pasted, dictated or filled in. What a key brings is told when that goes up. */
function onTyping(field: JQuery, listener: (event: JQuery.TriggeredEvent) => void): void {
  let isKeyDown = false;
  let told = field.val();
  const remember = (): void => {
    told = field.val();
  };
  field[0].addEventListener('keydown', ({ key }) => {
    isKeyDown = key !== 'Tab'; // which goes up in the next field
  });
  field.on('focusin', remember).on('keyup change input', (event) => {
    if (event.type === 'input' && isKeyDown) return;
    isKeyDown = false;
    if (event.key && field.val() === told) Object.assign(event, { isPassing: true });
    listener(event);
    remember();
  });
}
