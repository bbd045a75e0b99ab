import { hasOwn } from './own';

/** The text catalogue: language code -> key -> text. */
export type Catalogue = Record<string, Record<string, string>>;

/** The boot object of the installed app has no texts, and still words may be asked for before the library is there. */
export function catalogue(): Catalogue {
  vrel.localizations ??= {};
  return vrel.localizations;
}

/** The text of a key in a language, else in English, or undefined when no dictionary holds the key. */
export function findText(key: any, language: string): string | undefined {
  const texts = catalogue();
  texts[language] ??= {};
  const dictionaries = [texts[language], texts.en];
  return dictionaries.find((dictionary) => hasOwn(dictionary, key))?.[key];
}
