import { isOn } from '../../pure/flag';
import { parseJson } from '../../pure/json';
import { isUnset } from '../../pure/nothing';

/**
 * The text of a multilingual value, which may be an object or its JSON text: in the active language, else in English,
 * else in German. Plain values come back as they are, or on request as the interface or content text that they name.
 */
export function getText(value: any, asLabel?: unknown, asLocale?: unknown, plain?: unknown): any {
  // Some servers write an empty record as a list.
  if (isUnset(value) || value === '{}' || value === '[]') return '';
  let found = value;
  if (typeof value === 'string' && value.includes('{') && value.includes('}')) found = parseTexts(value) ?? value;
  else if (isOn(plain)) return value;

  if (typeof found === 'object') {
    const text = found[languages.activeLang] || found.en || found.de;
    // A list is no multilingual value: its owner goes through it.
    return text || (/^\d+$/.test(Object.keys(found)[0]) ? found : '');
  }
  if (isOn(asLabel)) return label(found);
  return isOn(asLocale) ? locale(found) : found;
}

/** Some records were stored with their quotes escaped once more. */
export function parseTexts(json: string): Record<string, unknown> | undefined {
  return [parseJson(json), parseJson(json, true)].find((texts) => Object.keys(texts).length);
}
