import { isRecord } from '../../../pure/deep-merge';
import { addFontSheet } from '../../../pure/font-sheet';
import { parseJson } from '../../../pure/json';
import { isUnset } from '../../../pure/nothing';

/** Loads a font once, however many styles name it. Designs hand it over by name, or as a record with more about it. */
export function loadFont(font: unknown, id?: string): void {
  const family = familyOf(font);
  if (isUnset(family)) return;
  addFontSheet(options.uri.wp, family, id || family);
}

/** A record that was cut off still tells most of its font's name. */
function familyOf(font: unknown): string {
  const record = fontRecord(font);
  const family = String((record ? record.family : font) ?? '');
  return family.includes('{') ? stripSpecialCharacters(family.replace(/\{/g, '')) : family;
}

/** Newer designs keep more of a font than its name. */
export function fontRecord(value: unknown): Record<string, any> | undefined {
  const record = parseJson(value);
  return isRecord(record) && Object.keys(record).length ? record : undefined;
}

/** Names as a style sheet takes them: one in which a word begins with a digit must stand in quotes. */
export const fontNames = (names: unknown): string =>
  String(names).replace(/[^,]+/g, (name) => (/^[^'"]*(^|\s)\d[^'"]*$/.test(name) ? `"${name.trim()}"` : name));
