import { getText } from '../../../library/core/get-text';
import { div } from '../../../library/ui/elements/element';
import { escapeHtml } from '../../../pure/escape-html';
import { isOn } from '../../../pure/flag';
import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import type { Column, Columns, Values } from '../../forms/definition';
import { copyKey, joinedColumns } from '../../forms/fields/join/columns';
import { newForm } from '../../forms/new-form';
import { checklist } from '../../ui/controls/checklist';
import type { Renderer } from '../renderer';
import { sourceOf } from './records';
import { JOINED } from './references';

const OPTIONS: Columns = {
  currency: option('qable_export_curr'),
  rows: option('qable_export_special'),
  convertDatetimeToDate: option('qable_export_convertDatetimeToDate'),
};

interface Entry {
  reference: string;
  title: string;
  type?: string;
  isChecked: boolean;
}

export interface Chooser {
  element: JQuery;
  /** Those of the checked columns. */
  references(): string[];
  readOptions(done: (options: Values) => void): void;
}

/** Which columns go into a file or on paper, and how. The preselected are checked, else those on the screen. */
export function columnChooser(table: Renderer, preselection?: string[] | Unset): Chooser {
  const list = checklist();
  const special = entriesOf(table, preselection).flatMap(({ title, reference, type, isChecked }) => {
    const entry = list.new(title, reference, isChecked);
    return type === 'rows' ? [entry] : [];
  });

  const form = newForm({ columns: OPTIONS, container_no_padding: true, trigger_on_change: true });
  form.onChange = () =>
    form.collect(({ rows }) => {
      for (const entry of special) if (isOn(entry.attr('data-active')) !== isOn(rows)) entry.trigger('click');
    });

  const element = div('block w-100 fleft kesto-qable-chooser', [
    div('alert-desc', label('qable_clickable_head_desc')),
    div('col-md-6 col-xs-12', list.container),
    div('col-md-6 col-xs-12', form.container),
  ]);
  return { element, references: list.collect, readOptions: form.collect };
}

function option(title: string): Column {
  const looks = { bold: true, formWidth: '100%', show_helper: true };
  return { type: 'boolean', new: true, label: title, helper: `${title}_desc`, ...looks };
}

function entriesOf(table: Renderer, preselection: string[] | Unset): Entry[] {
  const { structure } = sourceOf(table);
  const inHeader = table.head ? [...table.head.find('[data-col]')].map((cell) => cell.dataset.col) : [];
  const wanted = Array.isArray(preselection) && preselection.length ? preselection : inHeader;
  return [...new Set([...table.head_final, ...Object.keys(structure)])].flatMap((key) => {
    const column = own(structure, key);
    return column && typeof column === 'object' ? entriesOfColumn(key, column, wanted.includes(key)) : [];
  });
}

function entriesOfColumn(key: string, column: Column, isWanted: boolean): Entry[] {
  const entry = (reference: string, given: Column, fallback: string): Entry => {
    const words = given.qable_export_label || given.qable_label || given.label;
    const title = String(words ? getText(words, true) : fallback).replace(/<br>/g, ' ');
    return { reference, title: title || 'Unknown', type: given.type, isChecked: isWanted && given.type !== 'rows' };
  };
  if (column.type === 'json' && column.jsonData)
    return Object.entries<Column>(column.jsonData).map(([name, inner]) => entry(`${key}:${name}`, inner, key));

  const joined = column.type === 'join' ? joinedColumns(column) : [];
  return [
    entry(key, column, label(`table_${key}`)),
    ...joined.map((name) => ({
      reference: `${JOINED}${copyKey(column, name)}`,
      title: ` - <i>${label('qable_export_separate')}</i> ${escapeHtml(name)}`,
      isChecked: false,
    })),
  ];
}
