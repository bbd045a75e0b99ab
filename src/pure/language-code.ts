/** Two letters, with a country where a language is written in several ways: "de", "zh_CN", "pt-BR". */
export function isLanguageCode(text: unknown): text is string {
  return typeof text === 'string' && /^[a-z]{2}([-_][A-Z]{2})?$/.test(text);
}

/** The codes in an app's list of languages. Whoever writes one puts blanks behind the commas. */
export const codesIn = (list: unknown): string[] =>
  String(list || '')
    .split(',')
    .map((code) => code.trim())
    .filter(Boolean);

/** The code as browsers write it. */
export const languageTag = (code: string): string => code.replace('_', '-');

/** The page says which language it is in: hyphens, screen readers and translators go by that. */
export function markLanguage(code: string): void {
  document.documentElement.lang = languageTag(code);
  document.body.classList.toggle('RTL', code === 'ar');
}
