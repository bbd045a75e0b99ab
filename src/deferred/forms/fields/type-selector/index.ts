import { getText } from '../../../../library/core/get-text';
import { asButton } from '../../../../library/ui/elements/as-button';
import { div, newElement } from '../../../../library/ui/elements/element';
import { img } from '../../../../library/ui/elements/img';
import { parseJson } from '../../../../pure/json';
import { isUnset } from '../../../../pure/nothing';
import { own } from '../../../../pure/own';
import type { Words } from '../../definition';
import type { Form } from '../../form';
import { type Options, optionsOf } from '../../options';
import { backButton, showView } from '../views';

type Types = Record<string, { label?: Words; img?: string }>;

/** One type out of a few. It shows the chosen one, and all of them as tiles at a tap. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const types = typesOf(option);
  const stored = form.helpers.getVal();
  const field = div('vrel-form-types', '', { 'data-val': isUnset(stored) ? null : stored });

  function showChosen(): void {
    const key = field.attr('data-val');
    const name = key ? (nameOfType(option, key) ?? 'N/A') : label('none');
    const hint = newElement('u', label(key ? 'click_to_change' : 'click_to_select'));
    const classes = `kesto-form-typeSelector ${key ? '' : 'kesto-form-typeSelector-empty'}`;
    showView(field, asButton(div(classes, [newElement('strong', name), hint])).on('click', showTiles));
  }

  function showTiles(): void {
    const tiles = Object.entries(types).map(([key, type]) => {
      const isChosen = key === field.attr('data-val');
      const face = [type.img && img(type.img), newElement('strong', getText(type.label, true))];
      const tile = div(`kesto-form-typeSelector-el ${isChosen ? 'checked' : ''}`, face, { 'aria-pressed': isChosen });
      return asButton(tile).on('click', () => {
        form.helpers.changed(field.attr('data-val', key));
        showChosen();
      });
    });
    showView(field, backButton(showChosen), div('vrel-form-type-tiles', tiles));
  }

  showChosen();
  return field;
}

const typesOf = (option: Options): Types => parseJson(option('types') || {});

export function nameOfType(option: Options, key: string): string | undefined {
  const type = own<Types[string]>(typesOf(option), key);
  return type && getText(type.label, true);
}

export const collect = (form: Form): string | undefined =>
  form.form_collect.current.find('.vrel-form-types').attr('data-val');

export const example = 'table';
