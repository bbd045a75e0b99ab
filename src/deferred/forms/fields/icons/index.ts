/*
 * The chosen icon is itself the store of the value: show draws it in holder with its classes in
 * data-value, and collect reads them there, or gives empty text when holder is bare. Beside it,
 * browser switches between the tiles of the groups and the grid of one group. A tap in the grid,
 * on the chosen icon or on the default button goes through choose.
 */
import { asButton } from '../../../../library/ui/elements/as-button';
import { btn } from '../../../../library/ui/elements/button';
import { div, newElement } from '../../../../library/ui/elements/element';
import { icon } from '../../../../library/ui/elements/icon';
import { parseJson } from '../../../../pure/json';
import type { Form } from '../../form';
import { backButton, showView } from '../views';
import { iconGrid, iconOf, shortName } from './grid';

/** By the names under which the platform lists their icons. */
const GROUPS = {
  ionicons: { title: 'Ionicons', colour: 'button-new-blue', sample: 'ion-record' },
  fontawesome: { title: 'Font Awesome', colour: 'button-red', sample: 'fa fa-rocket' },
  thenounicons: { title: 'Kestova', colour: 'button-kestova', sample: 'kesto-icon kesto-icon-star' },
};

const CHIP = 'inline-block fleft p-10 b-radius-5 w-auto button-checked p-shadow pos-relative';

/** An icon out of the platform's sets. The value is its classes. */
export function render(form: Form): JQuery {
  // Object.values takes the keys from a list or a record alike. When none are selected, the filter
  // below lets each group through.
  const wanted = Object.values(parseJson(form.helpers.getOption('', 'selected_groups') || {}));
  const groups = Object.entries(GROUPS).filter(([key]) => !wanted.length || wanted.includes(key));
  const holder = div('kesto-block value-container');
  const browser = div('kesto-form-icons-browser');

  function show(classes: string): void {
    holder.empty();
    if (classes) {
      const name = `${label('delete')}: ${shortName(classes)}`;
      const chip = div(CHIP, iconOf(classes).attr('data-value', classes), { 'aria-label': name });
      holder.append(asButton(chip).on('click', () => choose('')));
    }
    // A choice or a clearing also leaves the open grid and returns to the tiles.
    showGroups();
  }

  function choose(classes: string): void {
    // The icon has to be redrawn before the change is told, since collect reads the value from it.
    show(classes);
    form.helpers.changed(holder);
  }

  function showGroups(): void {
    const reset = btn('button-white button-small fright', [icon(globalThis.icon.reload), label('default')], () =>
      choose(''),
    );
    const tiles = groups.map(([key, { title, colour, sample }]) => {
      const tile = div('kesto-form-icons-group', [div(`bg ${colour}`, icon(sample)), newElement('span', title)]);
      // A grid is built anew at each opening, so an earlier search or scroll position isn't kept.
      return asButton(tile).on('click', () => showView(browser, backButton(showGroups), ...iconGrid(key, choose)));
    });
    showView(browser, div('kesto-form-icons-groups', tiles), reset);
  }

  // The stored value goes through show and not choose, so that the first drawing doesn't count as
  // a change.
  show(String(form.helpers.getVal() || ''));
  return div('kesto-form-icons', [holder, browser]);
}

export const collect = (form: Form): string =>
  form.form_collect.current.find('.value-container [data-value]').attr('data-value') ?? '';

export const example = 'ion-wineglass';
