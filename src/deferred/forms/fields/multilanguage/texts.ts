import { values } from '../../../../library/core/values';
import { isUnset } from '../../../../pure/nothing';
import { hasOwn } from '../../../../pure/own';
import { withData } from '../../../../pure/selectors';
import { partsOf } from '../../blocks';
import type { Form } from '../../form';
import { refuse } from '../../saving/errors';
import { textsByLanguage } from '../../values';

/** Each button of a bar of languages holds the text of its language; the bar keeps those that have no button. */

/** Never none, or what is typed would belong to no language. */
export function contentLanguages(): string[] {
  const codes: string[] = values.language.getMyLanguages();
  return codes.length ? codes : [wishedStart()];
}

const wishedStart = (): string => global_settings.qk_startLang || qk_startLang || languages.activeLang;

export function startLanguage(): string {
  const offered = contentLanguages();
  return offered.includes(wishedStart()) ? wishedStart() : offered[0];
}

/** What the user is taken to write in: a plain text is in this language, and translations start from it. */
export const userLanguage = (): string =>
  contentLanguages().includes(languages.activeLang) ? languages.activeLang : startLanguage();

export const languageName = (code: string): string => getLanguage(code)[0] ?? code.toUpperCase();

/** The bar of a field's root or frame, also when a style hook has moved it elsewhere. */
export const barOf = (place: JQuery): JQuery | undefined =>
  place.data('bar') ?? partsOf(place, '[data-translator-id]:not(.multilanguage-btns)').data('bar');

const buttonsOf = (bar: JQuery): JQuery => bar.children('[data-lang]');
export const buttonFor = (bar: JQuery, code: string): JQuery => bar.children(withData('lang', code));
export const activeButton = (bar: JQuery): JQuery => bar.children('.button-active');
export const languageOf = (button: JQuery): string => button.attr('data-lang') ?? '';
export const textOf = (button: JQuery): string => button.attr('data-value') ?? '';

/** Hands a stored value out. While the start language has no text, the first one stands in for all that are missing. */
export function spreadTexts(bar: JQuery, value: unknown): void {
  const given = textsByLanguage(value);
  const texts = given ?? { [userLanguage()]: value };
  const standIn = given && isUnset(given[startLanguage()]) ? Object.values(given)[0] : '';
  const others = { ...texts };
  for (const button of buttonsOf(bar)) {
    const code = languageOf($(button));
    const text = hasOwn(texts, code) ? texts[code] : standIn;
    button.setAttribute('data-value', isUnset(text) ? '' : String(text));
    delete others[code];
  }
  // A language may be switched off only for a while.
  bar.data('others', others);
}

/** What is typed belongs to the language that shows, in a field that has any. */
export function keepText(frame: JQuery, text: string): void {
  const bar = barOf(frame);
  if (bar) activeButton(bar).attr('data-value', text);
}

/** Takes a value from outside, for all languages or for the one that shows, and returns the text of that one. */
export function setTexts(bar: JQuery, value: unknown): string {
  if (textsByLanguage(value)) spreadTexts(bar, value);
  else activeButton(bar).attr('data-value', isUnset(value) ? '' : String(value));
  return textOf(activeButton(bar));
}

/** The value of the field that is being read, as JSON. */
export function collectTexts(form: Form, bar: JQuery): string {
  const root = form.form_collect.current;
  const shown = Array.from(buttonsOf(bar), (button) => [languageOf($(button)), textOf($(button))]);

  // A language without a button can't be asked for: nobody could fill it in.
  const required = String(form.helpers.getOption(root, 'multilanguage-required') || '').split(/\s*,\s*/);
  const missing = shown.filter(([code, text]) => !text && required.includes(code));
  refuse(form, ...missing.map(([code]) => `label:Missing ${languageName(code)}`));

  const texts = [...shown, ...Object.entries(bar.data('others'))];
  return JSON.stringify(Object.fromEntries(texts.filter(([, text]) => !isUnset(text))));
}
