import { deepMerge, isRecord } from '../../pure/deep-merge';
import { isOn } from '../../pure/flag';
import { isUnset, type Unset } from '../../pure/nothing';
import { hasOwn, own } from '../../pure/own';
import type { Column, Columns, Group } from '../forms/definition';
import type { OpenOptions } from './open-record-form';
import type { ServerForm } from './stored-forms';

/** Fits a copy of a server's form to what its opener wishes. */

export type WantedColumns = string | string[] | Unset;

const LOOKS = ['html_after', 'footer_html', 'headerClass', 'headerFontClass', 'width', 'minHeight'];

export function adaptOptions({ opts }: ServerForm, given: OpenOptions, isEdit: boolean, only: WantedColumns): object {
  const either = (flag: string): boolean => isOn(given[flag]) || isOn(opts[flag]);
  return {
    overlay_cancel: false,
    groups_left: isOn(opts.groups_left) && !listOf(only).length,
    prevent_delete: opts.prevent_delete,
    step_system: given.step_system !== false && either('step_system') && !(isEdit && either('edit_no_step_system')),
    no_groups: either('no_groups'),
    disable_required: isOn(given.disable_required),
    ...Object.fromEntries(LOOKS.filter((key) => !isUnset(opts[key])).map((key) => [key, opts[key]])),
  };
}

export function adaptColumns({ struct, opts }: ServerForm, options: OpenOptions, only: WantedColumns): Columns {
  for (const column of Object.values(struct).filter(isRecord)) {
    if (becomesText(column.type ?? '', options)) column.type = 'text';
    if (isOn(options.show_hidden_fields)) column.hide = 0;
  }
  const columns = attach(listOf(only).length ? pick(struct, listOf(only)) : struct, opts.attach?.cols || {});

  for (const [path, settings] of Object.entries(options.form_settings || {})) {
    const [key, inner] = path.split(':');
    const column = inner ? own<Column>(own(columns, key)?.jsonData, inner) : own(columns, key);
    const { name, ...others } = settings || {};
    if (column) Object.assign(column, others, name === undefined ? {} : { label: name });
  }
  return columns;
}

export function adaptGroups({ groups, opts }: ServerForm): Record<string, Group> {
  const all = { ...groups };
  for (const [id, group] of Object.entries<Group>(opts.attach?.groups || {})) {
    const known = own(all, id);
    if (known) known.collection = [...(known.collection || []), ...(group?.collection || [])];
    else all[id] = group;
  }
  return all;
}

const listOf = (only: WantedColumns): string[] => (only ? [only].flat() : []);

function becomesText(type: string, options: OpenOptions): boolean {
  if (isOn(options.all_are_text_fields)) return true;
  if (type === 'join' || type === 'hidden') return isOn(options.joins_are_text_fields);
  return (type === 'croppie' || type.includes('upload')) && isOn(options.uploads_are_text_fields);
}

/** "a:b" names the column b inside a; the others in there are hidden, so that their values are saved again. */
function pick(columns: Columns, paths: string[]): Columns {
  const picked: Columns = {};
  for (const path of paths) {
    const [key, inner] = String(path).split(':');
    if (!hasOwn(columns, key)) continue;
    if (!inner) picked[key] = columns[key];
    else if (!hasOwn(picked, key)) {
      picked[key] = deepMerge({}, columns[key]);
      for (const part of Object.values<Column>(picked[key].jsonData || {})) part.hide = 1;
    }
    const wanted = inner && own<Column>(picked[key].jsonData, inner);
    if (wanted) wanted.hide = 0;
  }
  return picked;
}

function attach(columns: Columns, attached: Columns): Columns {
  const entries = Object.entries(columns);
  for (const [key, column] of Object.entries(attached).filter(([, column]) => isRecord(column))) {
    const neighbour = column.insertAfter || column.insertBefore;
    const place = neighbour ? entries.findIndex(([other]) => other === neighbour) : entries.length;
    if (place >= 0) entries.splice(column.insertAfter ? place + 1 : place, 0, [key, column]);
  }
  return Object.fromEntries(entries);
}
