import { getText } from '../../../library/core/get-text';
import { safeMarkup } from '../../../library/core/safe-markup';
import { asButton } from '../../../library/ui/elements/as-button';
import { newElement } from '../../../library/ui/elements/element';
import { hasRing } from '../../../library/ui/focus';
import { escapeHtml } from '../../../pure/escape-html';
import { isOn } from '../../../pure/flag';
import { isHook, runHook } from '../../expressions/hook-code';
import { copyText } from '../../ui/copy';
import { popover } from '../../ui/popover';
import { element } from '../element';
import type { Form } from '../form';

/** The words of a label or a tab, as markup. "label:" in front of a key is the older way to name one. */
export function wordsOrKey(text: unknown, fallbackKey: string): string {
  const words = String(text || '');
  return words.includes('label:') ? label(words.replace('label:', '')) : words || label(escapeHtml(fallbackKey));
}

/** What the column that is being drawn is called. */
export function labelText(form: Form): string {
  const { col, type, name, label: given } = form.current;
  if (type === 'delete') return label('insert_deleted');
  const text = !given && form.override_current_cols ? getText(name) : getText(given, true);
  return wordsOrKey(isHook(text) ? resultOf(form, text, String) : text, `insert_${col}`);
}

/** A hook may put what guests have written into its result. One that fails says nothing. */
function resultOf(form: Form, hook: string, write: (result: unknown) => string): string {
  try {
    return safeMarkup(write(runHook(hook, { form, column: form.current, data: form.data }) ?? ''));
  } catch (error) {
    console.warn(`A text of the column ${form.current.col} fails.`, error);
    return '';
  }
}

export function createLabel(form: Form, text: string, isRequired: boolean): HTMLElement {
  const { col, bold } = form.current;
  const key = kesto_is_user_debug_mode_enabled() ? ` <span class="badge button-grey">#${escapeHtml(col)}</span>` : '';
  const isBold = isOn(bold) || isOn(form.args.bold);
  const caption = newElement('span', text + key, `vrel-form-label${isBold ? ' fw-600' : ''}`)[0];
  // The style sheet writes the word, so that the label's text stays the field's name.
  if (isRequired) caption.setAttribute('data-note', label('required_mark'));
  return caption;
}

/** Explains a field: below its label, or in a tooltip on it. */
export function addHelp(form: Form, block: HTMLElement, root: JQuery, caption: HTMLElement): void {
  const { helper, show_helper, helper_class, helper_css } = form.current;
  const text = isHook(helper) ? resultOf(form, helper, linesOf) : helper && linesOf(helper);
  if (!text) return;
  if (!isOn(show_helper) || isOn(form.args.hide_helpers)) {
    const look = 'fa fa-info-circle kesto-ele-helper-symbol';
    caption.append(element('i', { class: look, tabindex: 0, role: 'img', 'aria-label': label('help') }));
    caption.classList.add('helper');
    tipWhenWanted(caption, text);
    return;
  }
  const help = newElement('span', text, `vrel-form-help fw-400 block w-100 fleft ${helper_class || ''}`);
  if (helper_css) help.attr('style', helper_css);
  if (help[0].firstElementChild) bringToLife(help);
  block.classList.add('with-helper');
  root[0].append(help[0]);
}

/** Few of a form's tooltips are ever read: each is set up when the pointer or the focus first comes to it. */
function tipWhenWanted(caption: HTMLElement, text: string): void {
  const bind = ({ type, target }: Event): void => {
    if (caption.classList.contains('popover-bound')) return;
    popover.tip($(caption), 'right', text);
    // `$` has told of this focus already.
    if (type === 'focusin' && hasRing(target as Element)) popover.show($(caption));
  };
  caption.addEventListener('pointerover', bind);
  caption.addEventListener('focusin', bind);
}

function linesOf(helper: unknown): string {
  const isSeveral = typeof helper === 'object' && !['en', 'de'].includes(Object.keys(helper ?? {})[0]);
  if (!isSeveral) return String(getText(helper, true));
  const lines = Object.values(helper ?? {}).map((line) => getText(line, true));
  return lines.some(Boolean) ? lines.map((line) => `${line}<br>`).join('<br>') : '';
}

const TIPS = ['data-tip', 'data-tt', 'tip', 'tt'];

/** Help may explain its own words, and offer placeholders to copy. */
function bringToLife(help: JQuery): void {
  for (const name of TIPS)
    for (const word of help.find(`[${name}]`)) popover.tip($(word), 'bottom', getText(word.getAttribute(name)));
  asButton(help.find('u.placeholder')).on('click', ({ currentTarget }) => copyText(currentTarget.textContent ?? ''));
}
