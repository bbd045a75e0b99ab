import { btn } from '../../../../library/ui/elements/button';
import { div, newElement } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { modal } from '../../../../library/ui/modal';
import { parseJson } from '../../../../pure/json';
import { isUnset } from '../../../../pure/nothing';
import { codeEditor } from '../../../pickers/code-editor';
import type { Form } from '../../form';

/** Code, or JSON. The form shows it; it is changed in a dialog of its own. */
export function render(form: Form): JQuery {
  const language = form.helpers.getOption('', 'language') || 'json';
  const isJson = language === 'json';
  const preview = newElement('pre', '', 'm-top-20 kesto-block', { tabindex: 0 });
  const show = (text: string): void => void preview.text(text).attr('data-value', text);

  function edit(): void {
    const value = preview.attr('data-value') ?? '';
    const text = isJson ? written(value, '\t') : value;
    const [container, fault] = [div('bordered'), div('vrel-form-error', '', { role: 'alert' }).hide()];
    const editor = codeEditor(container, language, text, save);
    const button = btn('button-green', label('save'), () => save(editor.get()));
    const dialog = modal.new(label('edit'), [container, fault], true, [button], '', { width: 900 });

    function save(edited: string): void {
      if (isJson && !isValid(edited)) {
        fault.html(`${icon(globalThis.icon.danger)}${label('json_invalid')}`).show();
        return;
      }
      if (edited !== text) show(isJson ? JSON.stringify(parseJson(edited)) : edited);
      form.helpers.changed(preview);
      modal.close(dialog, true);
    }
  }

  const stored = form.helpers.getVal();
  if (isUnset(stored)) show(isJson ? '{}' : '');
  else if (typeof stored === 'object') show(JSON.stringify(stored));
  else show(isJson ? written(String(stored)) : String(stored));
  const button = btn('button-white button-small fright', [label('edit'), icon(icons.edit)], edit);
  return div('vrel-form-code', [preview, button]);
}

export const collect = (form: Form): string | undefined => form.form_collect.current.find('pre').attr('data-value');

export const example = '{"seats":4}';

/** A stored text that is no JSON object stays as it is, until somebody mends it. */
function written(text: string, indent?: string): string {
  return /^\s*[[{]/.test(text) && isValid(text) ? JSON.stringify(JSON.parse(text), null, indent) : text;
}

function isValid(json: string): boolean {
  try {
    JSON.parse(json);
    return true;
  } catch {
    return false;
  }
}
