import type { Unset } from '../../../pure/nothing';
import { own } from '../../../pure/own';
import type { Values } from '../../forms/definition';
import type { Context } from './definition';

const WHOLE_RECORD = ['$$STRINGIFY_DATA$$', '$$ALL_DATA$$'];

/** "$$phone$$" names the column `phone`. */
export const columnIn = (text: string): string => text.replace('$$', '').replace('$$', '');

/** The starting values of a further form: "$$phone$$" comes from the record, "NOW++3600" is in an hour. */
export function get_predefined_data({ data: record }: Context, preset: Values | Unset): Values | Unset {
  if (!preset || !record) return preset;
  const resolve = (value: unknown): unknown => {
    if (typeof value !== 'string') return value;
    if (value.includes('NOW++')) return time.timestamp.UTC() + (Number.parseFloat(value.split('NOW++')[1]) || 0);
    return value.includes('$$') ? own(record, columnIn(value)) : value;
  };
  return Object.fromEntries(Object.entries(preset).map(([column, value]) => [column, resolve(value)]));
}

/** What a callback gets after its context: a text for each token that names a column, or the whole record. */
export function callbackValues({ data, edit_id }: Context, tokens: string[] | Unset): string[] {
  if (!data || !tokens) return [];
  return tokens
    .filter((token) => String(token).includes('$$'))
    .map((token) =>
      WHOLE_RECORD.includes(token)
        ? JSON.stringify({ ...data, ID: edit_id })
        : String(own(data, columnIn(token)) || ''),
    );
}
