import { isMissing } from './nothing';

/**
 * Reads JSON text without ever throwing. Only objects and lists count as a result, save for texts that need their
 * backslashes removed first. What already is an object comes back as it is.
 */
export function parseJson(value: any, stripslashes = false, listOnFail = false): any {
  const fallback = listOnFail ? [] : {};
  if (isMissing(value) || value === null || value === '') return fallback;
  if (typeof value === 'object') return value;
  try {
    if (stripslashes) return JSON.parse(value.replace(/\\/g, ''));
    const parsed = JSON.parse(value);
    return typeof parsed === 'object' && parsed !== null ? parsed : {};
  } catch {
    return fallback;
  }
}
