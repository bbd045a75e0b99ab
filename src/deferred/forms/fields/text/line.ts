import { input } from '../../../../library/ui/elements/controls/input';
import { icon } from '../../../../library/ui/elements/icon';
import { join, part } from '../../../../library/ui/elements/part';
import { isOn } from '../../../../pure/flag';
import type { Unset } from '../../../../pure/nothing';
import { runHook } from '../../../expressions/hook-code';
import type { Form } from '../../form';

/** Hears of each key and change, with the text as it was typed. */
export type OnKey = (value: string, field: JQuery, event: JQuery.TriggeredEvent) => void;

interface Line {
  type?: string;
  value: string | number | Unset;
  attributes?: Record<string, unknown>;
  /** The type's own work first, then that of a type that builds on it. */
  onKey?: (OnKey | Unset)[];
}

/** What all fields of one line share: the input in its frame, with icon, width and lock, telling of each change. */
export function line(form: Form, { type, value, attributes, onKey = [] }: Line): { frame: JQuery; field: JQuery } {
  const { col = '', keyUp, input_icon, readonly, disabled } = form.current;
  const field = input(col, type, value, {
    ...attributes,
    'data-designer': `${col}-input`,
    'data-designer-disabled-styles': '["ui"]',
  });
  const frame = part('div', `${col}-container`, { class: 'kesto-block pos-relative vrel-form-line' });

  const width = form.helpers.getOption('', 'inputWidth');
  if (width) field[0].style.cssText = `width: ${width} !important; max-width: none !important`;
  if (width && width !== '100%') frame[0].style.setProperty('--line-width', width);
  if (isOn(readonly)) field[0].setAttribute('readonly', '1');
  if (isOn(disabled)) field[0].setAttribute('disabled', '');
  if (isOn(readonly) || isOn(disabled)) frame.addClass('is-locked');
  if (input_icon) {
    const mark = icon(input_icon, { 'data-designer': `${col}-icon` });
    join(frame, part('div', `${col}-icon-container`, { class: 'input-icon' }, mark));
    field.addClass('with-input-icon');
  }

  onTyping(field, (event) => {
    const typed = String(field.val());
    for (const listener of onKey) if (listener) listener(typed, field, event);
    try {
      if (keyUp) runHook(keyUp, { value: typed, input: field, event });
    } finally {
      form.helpers.changed(field);
    }
  });
  return { frame: join(frame, field), field };
}

/** Text also comes without a key: pasted, dictated or filled in. What a key brings is told when that goes up. */
function onTyping(field: JQuery, listener: (event: JQuery.TriggeredEvent) => void): void {
  let isKeyDown = false;
  field[0].addEventListener('keydown', ({ key }) => {
    isKeyDown = key !== 'Tab'; // which goes up in the next field
  });
  field.on('keyup change input', (event) => {
    if (event.type === 'input' && isKeyDown) return;
    isKeyDown = false;
    listener(event);
  });
}
