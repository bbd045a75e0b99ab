import { hasOwn, own } from './own';

/** The text catalogue: language code -> key -> text. */
export type Catalogue = Record<string, Record<string, string>>;

/** The boot object of the installed app has no texts, and still words may be asked for before the library is there. */
export function catalogue(): Catalogue {
  vrel.localizations ??= {};
  return vrel.localizations;
}

/**
 * The text of a key in a language, else in English, or undefined for a text that is no key. Keys that the catalogue
 * lacks have words in a table of their own, which is read last: a plug-in may bring better ones.
 */
export function findText(key: any, language: string): string | undefined {
  const texts = catalogue();
  texts[language] ??= {};
  const dictionary = [texts[language], texts.en].find((dictionary) => hasOwn(dictionary, key));
  if (dictionary) return dictionary[key];
  const words: Record<string, string> | undefined = own(vrel.ownTexts, key);
  return words?.[language] ?? words?.en;
}
