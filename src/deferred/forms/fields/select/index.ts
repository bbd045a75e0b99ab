import { div } from '../../../../library/ui/elements/element';
import { isOn } from '../../../../pure/flag';
import { isUnset } from '../../../../pure/nothing';
import { own } from '../../../../pure/own';
import { tellHook } from '../../../expressions/hook-code';
import type { Place } from '../../blocks';
import type { Form } from '../../form';
import { type Options, optionsOf } from '../../options';
import { isKept } from '../../values';
import { choicesOf, createOptions } from './choices';
import { lock } from './lock';
import { offer, withOwnChoice } from './own-choice';

/** A drop-down. Other types ask it for only the markup of a column's entries, or only its choices. */
export function render(form: Form, element?: Place, optionsOnly?: unknown, valuesOnly?: unknown): any {
  const option = optionsOf(form, element);
  // A type that builds on this one puts its choices into the copy of the column.
  const choices = choicesOf(form, element ? option('') : form.current);
  if (isOn(valuesOnly)) return choices;
  const list = document.createElement('select');
  list.append(...createOptions(choices, option));
  if (isOn(optionsOnly)) return list.innerHTML;

  list.className = 'block w-100';
  if (option('defaultValue')) list.setAttribute('data-default', option('defaultValue'));
  const changed = (): void => tellOfChange(form, list, option);
  $(list).on('change', changed);

  const stored = form.helpers.getVal();
  const takesOwn = isOn(option('create_new'));
  const added = (takesOwn ? !isUnset(stored) : isKept(form, stored)) && offer(list, String(stored));
  // What is no choice any more stays until somebody makes another, and then is gone.
  if (added && !takesOwn) list.prepend(Object.assign(added, { hidden: true, disabled: true }));
  if (preselect(form, list, stored, option)) changed();

  const locks = ['disabled', 'readonly'].filter((name) => isOn(option(name)));
  for (const kind of locks) lock(list, kind);
  if (locks.length) return div('vrel-form-choice is-locked', list);
  return takesOwn ? withOwnChoice(list) : $(list);
}

export const collect = (form: Form): string | null => chosenIn(listIn(form.form_collect.current));

export function set(_form: Form, root: JQuery, value: unknown): void {
  const list = listIn(root);
  list.value = String(value ?? '');
  $(list).trigger('change');
}

export const defaults = { allowEmpty: false };

export const example = 'CH';

export const listIn = (root: JQuery): HTMLSelectElement => root[0].querySelector('select') as HTMLSelectElement;

/** `$` would take a stored choice that is no longer on offer, and is greyed out, for none. */
export const chosenIn = (list: HTMLSelectElement): string | null => (list.selectedIndex < 0 ? null : list.value);

/** Returns whether the form has chosen. If not, the list shows its first entry. */
function preselect(form: Form, list: HTMLSelectElement, stored: unknown, option: Options): boolean {
  const preset = option('defaultValue');
  const value = stored ?? (preset && preset !== '0' ? form.helpers.getDefaultValue(preset) : undefined);
  if (!isUnset(value)) list.value = String(value);
  else if (value !== '' && !isOn(option('allowEmpty'))) return false;
  else if (list.querySelector('[value=""]')) list.value = '';
  return true;
}

function tellOfChange(form: Form, list: HTMLSelectElement, option: Options): void {
  const value = chosenIn(list);
  form.helpers.changed($(list));
  tellHook(option('keyUp'), { value });
  tellHook(own<string>(option('onValue'), String(value)), { form });
}
