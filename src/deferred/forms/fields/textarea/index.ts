import { getText } from '../../../../library/core/get-text';
import { fitHeight, textarea } from '../../../../library/ui/elements/controls/textarea';
import { isOn } from '../../../../pure/flag';
import { asLength } from '../../../../pure/length';
import { isUnset } from '../../../../pure/nothing';
import { tellHook } from '../../../expressions/hook-code';
import { element } from '../../element';
import type { Form } from '../../form';
import { controlHandle, designHandle } from '../design-handle';
import { withBreakTags, withLineBreaks } from '../line-breaks';
import { addLanguages } from '../multilanguage/bar';
import { barOf, collectTexts, keepText, setTexts } from '../multilanguage/texts';
import { addEditor, collectMarkup, editorOf, withLiveTags } from './rich';

/** Several lines of text, plain or rich, in one language or in all of the app. */
export function render(form: Form): JQuery {
  const { col = '', keyUp, tiny, multilanguage, auto_height } = form.current;
  const value = form.helpers.getVal();
  const isRich = isOn(tiny);
  const stored = isOn(multilanguage) ? '' : asText(value);
  let told: unknown;
  const remember = (): void => {
    told = area.val();
  };

  const onKey = (text: string, input: JQuery, event: JQuery.TriggeredEvent): void => {
    const isTyped = !event.key || input.val() !== told; // a key may only pass, or copy
    remember();
    if (isTyped) keepText(frame, text);
    tellHook(keyUp, { value: text, input, event });
    if (isTyped) form.helpers.changed(input);
  };
  const onEdit = (markup: string): void => {
    keepText(frame, withLiveTags(markup));
    tellHook(keyUp, { value: markup });
    form.helpers.changed(area);
  };
  const onPress: typeof onKey = (text, input, event) => {
    onKey(text, input, event);
    if (isOn(auto_height)) fitHeight(input[0]);
  };
  const area = textarea(col, withLineBreaks(stored), !isRich && onPress);
  const handle = designHandle(form, 'container', 'design_container');
  const frame = $(element('div', { class: 'block w-100 fleft vrel-form-area', ...handle }, area[0]));
  applyOptions(form, frame, area);
  if (isRich) addEditor(form, area, stored, onEdit);

  if (isOn(multilanguage))
    addLanguages(form, frame, value, {
      isRich,
      onSwitch: (text) => show(area, text),
      onTranslated(text) {
        show(area, text);
        if (!isRich) onKey(text, area, $.Event('keyup'));
      },
    });
  remember();
  area.on('focusin', remember);
  return frame;
}

export function collect(form: Form): string {
  const root = form.form_collect.current;
  const bar = barOf(root);
  if (bar) return collectTexts(form, bar);
  const area = root.find('textarea').first();
  const editor = editorOf(area);
  return editor ? collectMarkup(area, editor) : withBreakTags(String(area.val()));
}

export function set(_form: Form, root: JQuery, value: unknown): void {
  const bar = barOf(root);
  show(root.find('textarea').first(), bar ? setTexts(bar, value) : asText(value));
}

export const defaults = { inputWidth: '100%' };

export const example = 'The soup was lovely,<br>the wait was long.';

/** Servers write an empty record as "[]". */
function asText(value: unknown): string {
  const text = isUnset(value) ? '' : typeof value === 'object' ? JSON.stringify(value) : String(value);
  return text === '[]' ? '' : text;
}

function applyOptions(form: Form, frame: JQuery, area: JQuery): void {
  const { placeholder, maxlength, disabled, focus, min_height, auto_height } = form.current;
  area.attr({
    placeholder: getText(placeholder, true) || undefined,
    maxlength: maxlength || undefined,
    ...controlHandle(form, 'input'),
  });
  const width = form.helpers.getOption('', 'inputWidth');
  if (width && width !== '100%') frame[0].style.setProperty('--line-width', asLength(width));
  if (min_height) frame[0].style.setProperty('--least-height', asLength(min_height));
  if (isOn(auto_height)) area.addClass('grows');
  if (isOn(disabled)) {
    area.prop('disabled', true);
    frame.addClass('is-locked');
  }
  if (typeof focus === 'function') area.on('focus', () => void focus());
}

function show(area: JQuery, text: string): void {
  const editor = editorOf(area);
  if (editor) editor.set(text);
  else area.val(withLineBreaks(text));
  // The height that fitted the text before; it can't be measured anew on a closed tab.
  if (area.hasClass('grows')) area.css({ height: '', minHeight: '' });
}
