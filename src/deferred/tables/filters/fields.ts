import { getText } from '../../../library/core/get-text';
import { isOff, isOn } from '../../../pure/flag';
import type { Column, Columns } from '../../forms/definition';
import type { TableDefinition } from '../definition';
import type { Filter } from './values';

/** Filters may ask for any day, and a chosen one leaves its time alone. */
const DAY = { noTitle: true, no_time_modification: true, trigger_change_always: true };

export const MOMENTS = ['date', 'datetime', 'time', 'timestamp'];

/** Fields of one line have their label inside their box. */
const BOXED = ['select', 'localCache', 'output_text', 'text', 'number', 'cash', ...MOMENTS];

/** The columns of the bar's form. `buttonOf` makes what a picker shows. */
export function fieldsOf(args: TableDefinition, filters: Filter[], buttonOf: (...filter: Filter) => JQuery): Columns {
  const fields: Columns = {};
  if (isOn(args.dateFilter)) {
    const kind = isOn(args.timeFilter)
      ? { type: 'datetime', formWidth: '145px' }
      : { type: 'date', formWidth: '100px' };
    addEnds(fields, 'date_start', 'date_end', { ...kind, label: args.dateFilterLabel || label('date') });
  }
  for (const [key, filter] of filters) {
    const common = {
      label: filter.label || ' ',
      noLabel: !filter.label,
      ...(filter.formWidth && { formWidth: filter.formWidth }),
    };
    if (filter.type === 'date')
      addEnds(fields, key, `${key}_end`, { type: 'date', formWidth: '100px', return_UTC_timestamp: true, ...common });
    else if (filter.type === 'qable')
      fields[key] = { type: 'output_text', value: buttonOf(key, filter), formWidth: '200px', ...common };
    else fields[key] = { ...fieldOf(filter), ...common };
  }
  for (const field of Object.values(fields)) {
    const classes = ['qable-filter-entry', BOXED.includes(field.type ?? '') && 'is-boxed', field.classes];
    Object.assign(field, { new: true, edit: true, classes: classes.filter(Boolean).join(' ') });
  }
  return fields;
}

function addEnds(fields: Columns, start: string, end: string, field: Column): void {
  fields[start] = { ...DAY, ...field, classes: 'range-start' };
  fields[end] = { ...DAY, ...field, label: ' ', classes: 'range-end' };
}

function fieldOf(filter: Column): Column {
  const { type = 'grid', values, selectable } = filter;
  const allowEmpty = !isOff(filter.allowEmpty);
  if (type === 'select') return { formWidth: '150px', ...filter, allowEmpty };
  if (type === 'localCache') return { ...filter, allowEmpty };
  if (type && type !== 'grid') return { no_time_modification: true, ...filter };
  // Tiles of a cached table need to know which, and what to show of its rows.
  const source = Object.entries(filter).filter(([option]) => option.startsWith('localCache'));
  const grid = { type: 'grid', selectable: selectable || 1, formWidth: 'auto', trigger_onClick_onInit: false };
  return { ...Object.fromEntries(source), ...grid, values: tilesOf(values) };
}

/** A filter may give only the title of each choice, as for a drop-down. */
function tilesOf(values: Column['values']): Column['values'] {
  if (!values || typeof values !== 'object') return values;
  const tiles = Object.entries(values).map(([key, choice]) => [key, getText(choice) ? { label: choice } : choice]);
  return Object.fromEntries(tiles);
}
