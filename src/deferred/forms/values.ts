import { parseTexts } from '../../library/core/get-text';
import { isOn } from '../../pure/flag';
import { parseJson } from '../../pure/json';
import { isMissing, isUnset } from '../../pure/nothing';
import { own } from '../../pure/own';
import { sameId } from '../../pure/same-id';
import { isHook, runHook } from '../expressions/hook-code';
import type { Values } from './definition';
import type { Form } from './form';

/** What the column that is being drawn starts with: the record's value, else its default. */
export function getVal(form: Form): any {
  const { col = '', type, defaultValue, localize } = form.current;
  const value = own(recordOf(form), col);
  if (!form.isEdit || isUnset(value)) {
    if (value || value === null || value === '') return value;
    // A default would change a stored record without anybody having chosen it.
    if (form.isEdit && isMissing(value) && !form.isNew) return undefined;
    if (defaultValue) return form.helpers.getDefaultValue(defaultValue);
  }
  if (value || value === 0) return isOn(localize) ? locale(value) : value;
  return type === 'select' ? undefined : '';
}

/** Whether an edit has something to keep when no choice stands for it any more. Servers write 0 where there is none. */
export const isKept = (form: Form, stored: unknown): boolean => form.isEdit && !isUnset(stored) && !sameId(stored, 0);

/** Each of several stored choices. A field shows all of them, or the next change of one would drop the others. */
export const keptParts = (form: Form, stored: unknown, delimiter = ','): string[] =>
  isKept(form, stored) ? String(stored).split(delimiter).filter(Boolean) : [];

/** How many json columns lay around a row's values when they were first drawn. */
const levels = new WeakMap<Values, number>();

/** Json columns further in lie inside the values of the row; those further out have nothing to do with them. */
export function noteLevelOfRow({ override_current_values: row, json_deepness }: Form): void {
  if (row && typeof row === 'object' && !levels.has(row)) levels.set(row, json_deepness?.length ?? 0);
}

/** The values among which the column that is being drawn finds its own. */
export function recordOf({
  override_current_values: row,
  json_deepness,
  data,
}: Pick<Form, 'override_current_values' | 'json_deepness' | 'data'>): Values {
  const path = json_deepness ?? [];
  const inside = row ? path.slice(levels.get(row) ?? path.length) : path;
  return inside.reduce((record, name) => parseJson(own(record, name)), row || data);
}

/** What a default stands for: a moment, the station's user, the result of code or of a named source, or itself. */
export function getDefaultValue(form: Form, text: unknown): any {
  if (typeof text !== 'string') return text;
  if (text === 'NOW') return time.timestamp.UTC();
  if (text.includes('NOW+')) return time.timestamp.UTC() + Number.parseInt(text.replace('NOW+', ''), 10);
  if (text === 'CURRENT_USER') return app.id_station;
  if (isHook(text, 'anywhere'))
    try {
      return runHook(text, { form, column: form.current });
    } catch (error) {
      console.warn(`The default of the column ${form.current.col} fails.`, error);
      return undefined;
    }
  const source = own(form.form_data.hidden, text);
  return source ? source() : text;
}

/** The texts of a value in several languages; nothing for the plain text that older records hold in its place. */
export function textsByLanguage(value: unknown): Record<string, unknown> | undefined {
  if (value && typeof value === 'object') return { ...value };
  if (typeof value !== 'string') return undefined;
  if (value === '{}' || value === '[]') return {};
  // What has braces but is no JSON is a sentence, as it is for those who read it.
  return value.includes('{') ? parseTexts(value) : undefined;
}

/** Whether such a value says anything. */
export function hasAnyText(value: unknown): boolean {
  return Object.values(textsByLanguage(value) ?? [value]).some((text) => !isUnset(text));
}
