import { asButton } from '../../../library/ui/elements/as-button';
import { btn } from '../../../library/ui/elements/button';
import { type Content, div, newElement } from '../../../library/ui/elements/element';
import { icon } from '../../../library/ui/elements/icon';
import { isOn } from '../../../pure/flag';
import { own } from '../../../pure/own';
import { plainText } from '../../../pure/plain-text';
import { colmdresizer } from '../../pickers/column-width';
import { sortByDrag, stepButtons } from '../../pickers/sorting';
import type { Structure } from '../definition';
import type { Renderer } from '../renderer';
import { buttonsCell, columnCell, columnTitle, inUsersOrder, tickCell } from '../renderer/columns';
import type { Layout } from './stored';

/** What a page of the dialog works on. It changes the layout, and calls `save`, which draws it again. */
export interface Editing {
  table: Renderer;
  structure: Structure;
  layout: Layout;
  save(): void;
}

interface Page {
  icon: string;
  words: string[];
  draw(editing: Editing): JQuery;
  restore(layout: Layout): void;
}

export const PAGES: Record<string, Page> = {
  Enabler: {
    icon: 'ion-eye',
    words: ['enable', 'disable'],
    draw: choices,
    restore: (layout) => Object.assign(layout, { minus: {}, plus: {}, putRemoved: {} }),
  },
  Sorter: {
    icon: 'fa fa-sort',
    words: ['sort'],
    draw: order,
    restore: (layout) => Object.assign(layout, { sort: [] }),
  },
  Resizer: {
    icon: 'fa fa-arrows-h',
    words: ['resize_label'],
    draw: widths,
    restore: (layout) => Object.assign(layout, { sizes: {} }),
  },
};

/** A box for each column. One that stands in another's cell is offered there, to be taken out. */
function choices(editing: Editing): JQuery {
  const { structure, layout } = editing;
  const keys = listed(editing);
  const isInset = (key: string): boolean =>
    keys.includes(structure[key].qable_put ?? '') && !own(layout.putRemoved, key);
  const toggle = (marks: Record<string, true>, key: string) => (): void => {
    if (own(marks, key)) delete marks[key];
    else marks[key] = true;
    editing.save();
  };

  const entries = keys
    .filter((key) => !isInset(key))
    .map((key) => {
      const box = newElement('input').attr({ type: 'checkbox' }).prop('checked', isActive(editing, key));
      box.on('change', toggle(isOn(structure[key].qable) ? layout.minus : layout.plus, key));
      const insets = keys
        .filter((other) => isInset(other) && structure[other].qable_put === key)
        .map((other) => {
          const content = `${icon('ion-plus-circled error-green')} ${nameOf(editing, other)}`;
          return btn('button-no-bg button-small', content, toggle(layout.putRemoved, other), { 'data-key': other });
        });
      const wayBack =
        own(layout.putRemoved, key) &&
        btn('button-no-bg button-small', icon('ion-minus-circled error-red'), toggle(layout.putRemoved, key), {
          'aria-label': label('Restore'),
        });
      return entry(key, [newElement('label', [box, newElement('span', nameOf(editing, key))]), insets, wayBack]);
    });
  return div('kesto-qable-rft-customizer-list', entries);
}

function order(editing: Editing): JQuery {
  const entries = active(editing).map((key) => {
    const name = nameOf(editing, key);
    return entry(key, [icon('ion-drag'), newElement('span', name), stepButtons(plainText(name))]);
  });
  const list = div('kesto-qable-rft-customizer-list', entries);
  const onDrop = (): void => {
    editing.layout.sort = [...list.children('[data-key]')].map((row) => row.dataset.key as string);
    // Drawing again ends the sorting, which hasn't finished with this drop yet.
    setTimeout(editing.save);
  };
  list.children().addClass('pointer');
  sortByDrag(list, { isVertical: true, onDrop });
  return list;
}

/** The titles, as wide as in the table. */
function widths(editing: Editing): JQuery {
  const { table, layout } = editing;
  const cells = active(editing).map((key) => {
    const cell = $(columnCell(table, key)).attr('data-key', key).html(nameOf(editing, key));
    const keep = (size: string): void => {
      layout.sizes[key] = size;
      editing.save();
    };
    return asButton(cell).on('click', () => colmdresizer(cell, keep, '', table.totalWidth));
  });
  const ticks = table.checkable && $(tickCell(table)).append(icon(globalThis.icon.checkbox2));
  const buttons = table.buttons && $(buttonsCell(table, 'btns color-grey', 10)).text(label('buttons'));
  return div('kesto-qable-rft-customizer-widths', [ticks, cells, buttons]);
}

function listed({ table, structure, layout }: Editing): string[] {
  return inUsersOrder(structure, layout.sort).filter((key) => {
    const { qable, qable_optional } = structure[key];
    return (isOn(qable) || isOn(qable_optional)) && !(table.disable_columns || []).includes(key);
  });
}

const isActive = ({ structure, layout }: Editing, key: string): boolean =>
  isOn(structure[key].qable) ? !own(layout.minus, key) : !!own(layout.plus, key);

const active = (editing: Editing): string[] => listed(editing).filter((key) => isActive(editing, key));

const nameOf = ({ structure }: Editing, key: string): string =>
  String(columnTitle(key, structure[key])).replace(/<br\s*\/?>/g, ' ');

const entry = (key: string, content: Content): JQuery =>
  div('kesto-qable-rft-customizer-row col-md-12 col-xs-12', content, { 'data-key': key });
