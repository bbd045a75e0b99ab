import { textarea } from '../../../../library/ui/elements/controls/textarea';
import { div } from '../../../../library/ui/elements/element';
import { isOn } from '../../../../pure/flag';
import { isUnset } from '../../../../pure/nothing';
import type { Form } from '../../form';
import { controlHandle, designHandle } from '../design-handle';
import { withBreakTags, withLineBreaks } from '../line-breaks';
import { tellOfKey } from '../text/line';

/** Several lines of text. */
export function render(form: Form): JQuery {
  const { col = '', keyUp, focus, placeholder, maxlength, disabled, min_height, auto_height } = form.current;
  const onKey = (text: string, field: JQuery, event: object): void => tellOfKey(form, keyUp, text, field, event);
  const area = textarea(col, withLineBreaks(asText(form.helpers.getVal())), onKey, false, false, auto_height).attr({
    placeholder: vrel.helpers.getText(placeholder, true) || undefined,
    maxlength: maxlength || undefined,
    ...controlHandle(form, 'input'),
  });
  const frame = div('block w-100 fleft vrel-form-area', area, designHandle(form, 'container', 'design_container'));

  const width = form.helpers.getOption('', 'inputWidth');
  if (width && width !== '100%') frame[0].style.setProperty('--line-width', asLength(width));
  if (min_height) frame[0].style.setProperty('--least-height', asLength(min_height));
  if (isOn(auto_height)) area.addClass('grows');
  if (isOn(disabled)) {
    area.prop('disabled', true);
    frame.addClass('is-locked');
  }
  if (typeof focus === 'function') area.on('focus', () => void focus());
  return frame;
}

export const collect = (form: Form): string => withBreakTags(String(form.form_collect.current.find('textarea').val()));

export function set(_form: Form, root: JQuery, value: unknown): void {
  root.find('textarea').val(withLineBreaks(asText(value)));
}

export const example = 'The soup was lovely,<br>the wait was long.';

/** Servers write an empty record as "[]". */
function asText(value: unknown): string {
  const text = isUnset(value) ? '' : typeof value === 'object' ? JSON.stringify(value) : String(value);
  return text === '[]' ? '' : text;
}

const asLength = (size: string | number): string => (Number(size) ? `${size}px` : String(size));
