import { safeMarkup } from '../../../library/core/safe-markup';
import { type Content, div } from '../../../library/ui/elements/element';
import { isRecord } from '../../../pure/deep-merge';
import { escapeHtml } from '../../../pure/escape-html';
import { isUnset } from '../../../pure/nothing';

/** A stored value as markup that shows just its characters. */
export function asTyped(value: unknown): string | number {
  if (isUnset(value)) return '';
  if (typeof value === 'number') return value;
  const isList = Array.isArray(value) && !value.some(isRecord);
  return escapeHtml(typeof value === 'object' && !isList ? JSON.stringify(value) : value);
}

/** A text of the business, which may hold icons and the like. */
export const asRichText = (value: unknown): string => (isUnset(value) ? '' : safeMarkup(value));

/** What can be larger than its place, or be moved out of it. */
const CAN_SPILL = /<(audio|hr|iframe|img|pre|table|video)| style=/;

/** A text that guests or staff have written with an editor. It stays in its place, on paper too. */
export function asWritten(value: unknown): string {
  const markup = isUnset(value) ? '' : safeMarkup(value, 'rich');
  return CAN_SPILL.test(markup) ? `<div style="overflow-x:auto;overflow-y:hidden">${markup}</div>` : markup;
}

/** Servers write 0 where a column names no row, no file and no moment. */
export const isNone = (value: unknown): boolean => isUnset(value) || value === 0 || value === '0';

/** The parts of a stored list. */
export const partsOf = (value: unknown, separator = ','): string[] =>
  isUnset(value) ? [] : String(value).split(separator);

/** What a formatter has made, for a place inside other markup. Elements lose their handlers. */
export function markupOf(content: Content): string {
  if (isUnset(content)) return '';
  return typeof content === 'object' ? div('', content).html() : String(content);
}

export const styleAttribute = (style: unknown): string => (style ? ` style="${escapeHtml(style)}"` : '');
