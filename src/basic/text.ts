// Tests and cleaning of texts. Every export is a page name.

export { capitalize } from '../pure/capitalize';

/** Digits, blanks and signs count as upper case too. For plug-ins. */
export const firstIsUppercase = (text: unknown): boolean =>
  typeof text === 'string' && text !== '' && text[0] === text[0].toUpperCase();

export const stripSpecialCharacters = (text: any): any =>
  typeof text === 'string' ? text.replace(/[^a-z0-9_ -]/gi, '') : text;

/** A text as a name in small letters: "Hello World-2!" becomes hello_world_2. For plug-ins. */
export const stripSpaces = (text: string): string => stripSpecialCharacters(text).replace(/[ -]/g, '_').toLowerCase();

/** What is left of an amount without its currency. For plug-ins. */
export const stripAlphabetical = (text: string): string => text.replace(/[^0-9.-]/g, '');

/** For plug-ins. */
export const contains_number = (value: unknown): boolean => /[0-9]/.test(String(value));
/** For plug-ins. */
export const contains_alphabetical = (value: unknown): boolean => /[a-z]/i.test(String(value ?? ''));
/** For plug-ins. */
export const contains_alphabetical_or_numbers = (value: unknown): boolean => /[a-z0-9]/i.test(String(value ?? ''));

/** Whether the whole value reads as a number; the empty text, null and true don't. */
export const isNumber = (value: any): boolean =>
  !Number.isNaN(Number.parseFloat(value)) && Number.isFinite(Number(value));

export const enc = (text: string, decode = false): string =>
  decode ? decodeURIComponent(text) : encodeURIComponent(text);
