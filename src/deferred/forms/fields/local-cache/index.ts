import { react, renew } from '../../../../library/core/react';
import { isOn } from '../../../../pure/flag';
import { parseJson } from '../../../../pure/json';
import type { Unset } from '../../../../pure/nothing';
import { blockOf, findBlockNear, type Place, rootOf } from '../../blocks';
import type { Form } from '../../form';
import { optionsOf } from '../../options';
import { isKept } from '../../values';
import { chosenIn, render as dropDown, listIn } from '../select';
import { createOptions } from '../select/choices';
import type { Filters } from './filters';
import { readMarkup, readRows } from './rows';

export { collect, set } from '../select';

/** A drop-down of the rows of a cached table. Tiles ask it for only the rows, as markup by the value to store. */
export function render(form: Form, valuesOnly?: unknown, filters?: Filters | Unset, element?: Place): any {
  const option = optionsOf(form, element);
  if (isOn(valuesOnly)) return readMarkup(form, option, filters);

  const root = form.current.block as JQuery;
  const stored = form.helpers.getVal();
  const kept = isKept(form, stored) ? [String(stored)] : [];
  form.current.values = readRows(form, option, option('localCache_filters'), kept);
  const field: JQuery = dropDown(form);
  const list = (field.is('select') ? field[0] : listIn(field)) as HTMLSelectElement;
  if (option('onChange')) $(list).on('change', () => filterOthers(form, list, option('onChange')));
  react.on(root, () => {
    const rows = readRows(form, option, parseJson(root.attr('data-filter')));
    $(list).empty().append(createOptions(rows, option));
  });
  return field;
}

export const defaults = {
  allowEmpty: false,
  localCache_scope: 'localCache',
  localCache_out: 'name',
  localCache_id: '{key}',
  localCache_create_new: '',
  localCache_allow_edit: '',
  trigger_onClick_onInit: true,
};

export const example = '1';

/** Narrows other drop-downs to the rows that go with this choice. Each remembers what all its sources have said. */
function filterOthers(form: Form, list: HTMLSelectElement, targets: Record<string, string>): void {
  const block = blockOf(list);
  if (!form.popup || !block) return;
  for (const [key, field] of Object.entries<string>(parseJson(targets))) {
    const target = findBlockNear(form, block, key);
    if (!target) continue;
    const root = $(rootOf(target));
    root.attr('data-filter', JSON.stringify({ ...parseJson(root.attr('data-filter')), [field]: chosenIn(list) }));
    renew(root);
  }
}
