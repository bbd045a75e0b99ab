import { safeMarkup } from '../../../../library/core/safe-markup';
import { press } from '../../../../library/ui/elements/as-button';
import { btn } from '../../../../library/ui/elements/button';
import { searchIn } from '../../../../library/ui/elements/controls/search';
import { div } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { icons } from '../../../../library/ui/icons/icons';
import { isOn } from '../../../../pure/flag';
import { asLength } from '../../../../pure/length';
import { isUnset } from '../../../../pure/nothing';
import { element } from '../../element';
import type { Form } from '../../form';
import { type Options, optionsOf } from '../../options';
import { refuse } from '../../saving/errors';
import { keptParts } from '../../values';
import { designHandle } from '../design-handle';
import { choiceMarkup, choicesOf, choiceWords, readChoice } from '../select/choices';

/** Choices below each other, of which several may be ticked. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const attributes = { class: 'vrel-form-list', ...designHandle(form, 'container', 'design_container') };
  const list = $(element('div', attributes, ...createEntries(form, option)));
  if (option('max_height')) list.css({ maxHeight: asLength(option('max_height')), overflowY: 'auto' });
  list.on('keydown', '.kesto-nav', press).on('click', '.kesto-nav', ({ currentTarget: entry }) => {
    if (entry.classList.contains('active')) mark(entry, false);
    else if (!choose(list, entry, option)) return;
    form.helpers.changed(list);
  });

  chooseAll(list, form.helpers.getVal(), option);
  if (isOn(option('selected_top'))) list.prepend(chosenIn(list));
  return div('kesto-block', [
    isOn(option('search')) && searchIn({ list, items: '.kesto-nav' }),
    isOn(option('hide_unselected')) && div('vrel-form-list-bar', hidingButton(list)),
    list,
  ]);
}

function createEntries(form: Form, option: Options): HTMLElement[] {
  const keepsMarkup = isOn(option('skipStripHtml'));
  const tick = designHandle(form, 'nav-icon', 'icon');
  const look = { class: 'kesto-nav', style: option('nav_styles'), ...designHandle(form, 'nav') };
  const choices = Object.entries(choicesOf(form, form.current)).map(([key, choice]) => readChoice(key, choice, 'list'));
  const offered = new Set(choices.map(({ value }) => value));
  const gone = keptParts(form, form.helpers.getVal(), delimiterOf(option)).filter((part) => !offered.has(part));
  return [...gone.map((value) => ({ value, words: value })), ...choices].map(({ value, words }) => {
    const text = element('div', {});
    if (keepsMarkup) text.innerHTML = safeMarkup(choiceMarkup(words));
    else text.textContent = choiceWords(words);
    const entry = element('div', { ...look, role: 'button', tabindex: 0, 'aria-pressed': 'false' });
    entry.dataset.value = value;
    entry.append(element('i', tick), text);
    return entry;
  });
}

const delimiterOf = (option: Options): string => option('delimiter') || ',';

const chosenIn = (list: JQuery): JQuery => list.children('.active');

function mark(entry: HTMLElement, isChosen: boolean): void {
  entry.classList.toggle('active', isChosen);
  entry.setAttribute('aria-pressed', String(isChosen));
  entry.children[0].className = isChosen ? `${globalThis.icon.check} error-green` : '';
}

/** Where one is allowed, it takes the place of the last; where more are, a full list takes no other. */
function choose(list: JQuery, entry: HTMLElement, option: Options): boolean {
  const max = Number(option('max'));
  if (max === 1) for (const other of chosenIn(list)) mark(other, false);
  else if (max > 1 && chosenIn(list).length >= max) return false;
  mark(entry, true);
  return true;
}

function chooseAll(list: JQuery, value: unknown, option: Options): void {
  if (isUnset(value)) return;
  const entries = list.children().get();
  for (const part of String(value).split(delimiterOf(option))) {
    const entry = entries.find(({ dataset }) => dataset.value === part);
    if (entry) choose(list, entry, option);
  }
}

function hidingButton(list: JQuery): JQuery {
  const show = (hides: boolean): JQuery => {
    for (const entry of list.children()) entry.hidden = hides && !entry.classList.contains('active');
    button.toggleClass('button-new-blue', hides).toggleClass('button-grey', !hides).attr('aria-pressed', String(hides));
    return button.html(`${icon(hides ? icons.checkbox_checked : icons.checkbox)} ${label('hide_unselected')}`);
  };
  const button = btn('button-small', '', () => show(button.hasClass('button-grey')));
  return show(false);
}

export function collect(form: Form): string {
  const list = form.form_collect.current.find('.vrel-form-list');
  const option = optionsOf(form, list);
  const values = Array.from(chosenIn(list), ({ dataset }) => dataset.value);
  const [min, max] = [Math.min(Number(option('min')), list.children().length), Number(option('max'))];
  if (values.length < min) refuse(form, `label:please_select_min_X ${min}`);
  if (max > 0 && values.length > max) refuse(form, `label:please_select_X ${max}`);
  return values.join(delimiterOf(option));
}

export function set(form: Form, root: JQuery, value: unknown): void {
  const list = root.find('.vrel-form-list');
  for (const entry of chosenIn(list)) mark(entry, false);
  chooseAll(list, value, optionsOf(form, root));
  form.helpers.changed(list);
}

export const example = 'en,de';
