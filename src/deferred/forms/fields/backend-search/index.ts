import type { Unset } from '../../../../pure/nothing';
import type { Form } from '../../form';
import { render as renderText } from '../text';
import type { OnKey } from '../text/line';

export { collect, set } from '../text';

/** A line of text that looks like a search box. The searching is up to the column's `keyUp`. */
export function render(form: Form, onKey?: OnKey | Unset): JQuery {
  form.current.input_icon ||= 'ion-search';
  const frame = renderText(form, onKey);
  frame.children('input').attr('type', 'search');
  return frame;
}
