import { isUnset } from '../../pure/nothing';
import { own } from '../../pure/own';
import type { ContentTables } from '../../types/content';

/** What plug-ins, and the app itself, ask for everywhere. */
export const getters = {
  kesto_get_localCache,

  /** A text that the app's owner may have set, with values in place of `%name%`. The fallback may be a text key. */
  kesto_get_custom_text(value: any, fallback?: any, replacements?: Record<string, any>): any {
    let text = isUnset(value) ? '' : vrel.helpers.getText(value);
    if (isUnset(text) || text === '[]') {
      if (isUnset(fallback)) return '';
      text = vrel.helpers.getText(fallback, true);
    }
    vrel.try(() => {
      for (const [name, replacement] of Object.entries(replacements ?? {}))
        text = text.split(`%${name}%`).join(String(replacement ?? ''));
    });
    return text;
  },
  kesto_get_custom_value<T>(value: T, fallback: T): T {
    return isUnset(value) ? fallback : value;
  },

  /** The language of content texts. */
  kesto_get_editLang(): string {
    return languages.activeLang;
  },
  /** Empty where the view names none: it stands behind prices. */
  kesto_get_currency(): string {
    return qk_currency || globalThis.currency || '';
  },

  /** The chosen articles of an offer, or of the guest whom the staff serves. */
  kesto_get_basket(offerId?: string | number): any {
    return app.station_enabled ? basket[globalThis.$activeBasket ?? '']?.articles : basket[offerId ?? ''];
  },

  /** Whether the app is shown as a preview in the platform's designer. */
  kesto_is_designer_running(): boolean {
    return document.querySelector('.kesto-designer-left, .kesto-designer-right') !== null;
  },

  /** Calls the function with the inside of each `{expression}` of a text. */
  kesto_foreach_expression(text: unknown, fn: (expression: string) => void): void {
    for (const [, expression] of String(text ?? '').matchAll(/\{([^}]+)\}/g)) fn(expression);
  },
};

/** A row of the content cache, or a whole table; false when it is missing. */
function kesto_get_localCache<Name extends string>(name: Name, id: any): ContentTables[Name] | false;
function kesto_get_localCache(name: string): any;
function kesto_get_localCache(name: string, id?: any): any {
  const table = own(localCache, name);
  if (!table) return false;
  if (isUnset(id)) return table;
  // Tables that were loaded page by page are lists, with their rows in the first place.
  const isPaged = Array.isArray(table) && !isUnset(table[0]) && !isUnset(table[1]);
  return own(isPaged ? table[0] : table, id) || false;
}
