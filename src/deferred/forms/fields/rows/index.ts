import { div } from '../../../../library/ui/elements/element';
import { isOn } from '../../../../pure/flag';
import { itemsOf } from '../../../pickers/sorting';
import { partsOf } from '../../blocks';
import type { Values } from '../../definition';
import type { Form } from '../../form';
import { optionsOf } from '../../options';
import { readInside } from '../nesting';
import { CHOICE_BLOCK, surchargeChoice, treeOf } from './choices';
import { ENTRY, RowList, storedRows } from './list';

/** A list of rows, each put together from a tree of choices that bring their own columns. */
export function render(form: Form): JQuery {
  const option = optionsOf(form);
  const list = new RowList(form, option, treeOf(option));
  // The columns inside must find the block that they stand in.
  const element = list.element.appendTo(form.current.block as JQuery);

  list.restore(form.helpers.getVal(), option('name') === 'surcharge_rules' ? surchargeChoice : undefined);
  if (isOn(option('untouchable'))) for (const entry of list.entries) cover($(entry));
  for (let missing = Number(option('auto_insert')) - list.entries.length; missing > 0; missing--) list.start();
  if (isOn(option('no_button'))) list.firstButton.remove();
  if (isOn(option('no_delete'))) trashOf(list.entries).remove();
  list.isBeingDrawn = false;

  return element.on('set', ({ target }) => {
    if (target !== element[0]) return; // meant for a list inside
    list.entries.remove();
    list.firstButton.removeClass('displayNone');
    list.restore(element.attr('data-set'));
    list.changed();
  });
}

export function collect(form: Form): string | Values[] {
  const root = form.form_collect.current;
  const rows = Array.from(itemsOf(partsOf(root, '.rows-block'), ENTRY), (entry) => {
    const stored = storedRows.get(entry);
    // No choice can show such a row, and so nobody has changed it.
    if (!$(entry).children(CHOICE_BLOCK).length) return stored;
    return readInside(form, $(entry), stored);
  }).filter((row) => row !== undefined);
  if (!rows.length) return '';
  return root.closest('[data-type="json"]').length ? rows : JSON.stringify(rows);
}

export function set(_form: Form, root: JQuery, value: unknown): void {
  const text = value && typeof value === 'object' ? JSON.stringify(value) : String(value ?? '');
  partsOf(root, '.rows-block').attr('data-set', text).trigger('set');
}

export const defaults = { btn_class: 'alert-kesto-2', btn_label: 'new', btn_icon: 'ion-ios-plus-empty' };

export const example = '[]';

const trashOf = (entries: JQuery): JQuery => entries.children(CHOICE_BLOCK).children('.rule-trasher');

function cover(entry: JQuery): void {
  trashOf(entry).remove();
  entry.children().not('.vrel-form-grip, .kesto-sorting-steps').attr('inert', ''); // the keyboard would get past the cover
  entry.addClass('is-locked').append(div('prevent prevent-invisible no-cursor'));
}
