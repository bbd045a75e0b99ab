import { asText } from '../../pure/as-text';
import { capitalize } from '../../pure/capitalize';
import { createDeepObject } from '../../pure/deep-object';
import { isOn } from '../../pure/flag';
import { hashCode } from '../../pure/hash-code';
import { parseJson } from '../../pure/json';
import { codesIn } from '../../pure/language-code';
import { contains } from '../../pure/text-search';

/** Tests and conversions of single values. None of them throws: odd input gets a fixed answer. */
export const values = {
  /** False for a missing value and the empty text; on request also for null and for false. 0 is always set. */
  isset(value: unknown, notNull: unknown = false, notFalse: unknown = false): boolean {
    if (value === undefined || value === '') return false;
    return !(notNull && value === null) && !(notFalse && value === false);
  },

  /** The value, or the empty text in place of null and nothing. */
  notNull(value: any): any {
    return value ?? '';
  },

  isObject(value: unknown): value is object {
    return typeof value === 'object' && value !== null;
  },
  isArray(value: unknown): value is any[] {
    return Array.isArray(value);
  },
  isFunction(value: unknown): value is (...args: any[]) => any {
    return typeof value === 'function';
  },
  /** For plug-ins. */
  isString(value: unknown): value is string {
    return typeof value === 'string';
  },

  /**
   * Whether the value converts to a number, as the empty text and null do. The page's own `isNumber` is stricter.
   * For plug-ins.
   */
  isNumber(value: any): boolean {
    return !Number.isNaN(Number(value));
  },
  /** For plug-ins. */
  isEven(value: any): boolean {
    return !(value % 2);
  },
  /** For plug-ins. */
  isOdd(value: any): number {
    return value % 2;
  },

  /** Whether the element's top edge lies in the part of the scroller that is in view. */
  isVisible(scroller: any, element: any): boolean {
    const top = $(element).offset()?.top ?? Number.NaN;
    const start = $(scroller).scrollTop() ?? Number.NaN;
    return top > start && top <= start + ($(scroller).height() ?? Number.NaN);
  },

  split(value: unknown, separator: string, asList = false): string | string[] {
    return value === undefined || value === null || value === '' ? (asList ? [] : '') : String(value).split(separator);
  },

  parseFloat(value: any): number {
    return values.isset(value, true, true) ? Number.parseFloat(value) : 0;
  },

  /** The text without backslashes. For plug-ins. */
  stripslashes(value: any): any {
    return typeof value === 'string' ? value.replace(/\\/g, '') : value;
  },

  capitalize,

  asText,
  createDeepObject,
  hashCode,
  json: {
    parse: parseJson,
    stringify(value: unknown): string {
      return JSON.stringify(value);
    },
  },

  array: {
    /** Membership by exact value; `like` looks for part of an element's text, `loose` takes 5 and "5" for the same. */
    contains(list: unknown, value: any, like = false, loose = false): boolean {
      if (!Array.isArray(list)) return false;
      if (like) return list.some((element) => contains(element, value));
      // biome-ignore lint/suspicious/noDoubleEquals: that is what callers ask for
      return loose ? list.some((element) => element == value) : list.includes(value);
    },
    /** For plug-ins. */
    removeByValue<T>(list: T[], value: T): T[] {
      return values.array.removeByIndex(list, values.array.getIndexByValue(list, value));
    },
    removeByIndex<T>(list: T[], index: number): T[] {
      if (Array.isArray(list) && index !== -1) list.splice(index, 1);
      return list;
    },
    /** -1 when the value is not there, 0 when there is no list to search. */
    getIndexByValue(list: any, value: any): number {
      return Array.isArray(list) || typeof list === 'string' ? list.indexOf(value) : 0;
    },
    /** For plug-ins. */
    toObj(list: string[]): Record<string, true> {
      return Object.fromEntries(list.map((element) => [element, true]));
    },
    sort: {
      /** The list backwards; it is not put in any order. */
      desc(list: any): any[] {
        return Array.isArray(list) ? list.reverse() : [];
      },
    },
    reverse<T>(list: T[]): T[] {
      return list.reverse();
    },
  },

  language: {
    isLanguageDisabled(code: string): boolean {
      return codesIn(globalThis.qk_disabledLangs).includes(code);
    },

    /** The codes of the app's languages, or with `asObject` their English names by code. */
    getMyLanguages(asObject?: unknown, includeDisabled?: unknown): any {
      const codes = codesIn(qk_languages).filter(
        (code) => isOn(includeDisabled) || !values.language.isLanguageDisabled(code),
      );
      return isOn(asObject) ? Object.fromEntries(codes.map((code) => [code, getLanguage(code)[0]])) : codes;
    },
  },
};
