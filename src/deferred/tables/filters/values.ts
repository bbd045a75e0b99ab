import { isOn } from '../../../pure/flag';
import { isUnset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import { guarded } from '../../../pure/run-all';
import type { Column } from '../../forms/definition';
import type { TableDefinition } from '../definition';
import type { Loader } from '../loader';

/** The loader's `filters` and `date` say what is asked of the server. The bar is drawn from them, and writes them. */

/** Days as "15.01.2026", with a time if the table asks for one. Both ends, or none. */
export type DateRange = { start?: string; end?: string };

export type Filter = [key: string, filter: Column];

export function offeredFilters({ filters }: TableDefinition): Filter[] {
  const isOffered = (filter: Column): unknown => !filter.condition || filter.condition();
  return Object.entries(filters || {}).filter(([, filter]) => filter && guarded(() => isOffered(filter)));
}

export const isMultiple = ({ type, multiple }: Column): boolean => type === 'select' && isOn(multiple);

/** A table begins with its defaults, and with what the earlier one had of the filters that it can show. */
export function startFilters(paged: Loader, earlier: Loader | undefined): void {
  const { args } = paged;
  const offered = offeredFilters(args);
  paged.filters = defaultsOf(offered);
  if (!earlier) return;

  const { start, end } = earlier.date;
  const asAsked = (text: string): string => (isOn(args.timeFilter) ? text : text.split(' ')[0]);
  if (isOn(args.dateFilter) && start && end) paged.date = { start: asAsked(start), end: asAsked(end) };

  for (const [key, { type, hide }] of offered) {
    const [value, picked] = [own(earlier.filters, key), own(earlier.qable_in_qable_filters, key)];
    if (isUnset(value)) continue;
    if (type === 'qable' && picked !== undefined) paged.qable_in_qable_filters[key] = picked;
    else if (isOn(args.reset_filters) || (type === 'text' && isOn(hide))) continue;
    if (type === 'date') addRange(paged.filters, key, value, own(earlier.filters, `${key}_end`));
    else paged.filters[key] = value;
  }
}

export function defaultsOf(filters: Filter[]): Record<string, unknown> {
  const preset = filters.filter(([, { type, defaultValue }]) => type !== 'date' && !isUnset(defaultValue));
  return Object.fromEntries(preset.map(([key, { defaultValue }]) => [key, defaultValue]));
}

/** Half a range filters nothing. */
export function addRange(filters: Record<string, any>, key: string, start: unknown, end: unknown): void {
  if (![start, end].every(isDate)) return;
  Object.assign(filters, { [key]: start, [`${key}_end`]: end, $dateFilters: [...(filters.$dateFilters ?? []), key] });
}

export const isDate = (value: unknown): boolean => !isUnset(value) && value !== 'Invalid date';
