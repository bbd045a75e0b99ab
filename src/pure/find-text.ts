import { own } from './own';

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
  // Plug-ins fill the dictionary of a further language. One that is on its way keeps its place.
  if (!(language in texts)) texts[language] = {};
  const inOwn = (code: string): string | undefined => own(own(vrel.ownTexts, code), key);
  return own(texts[language], key) ?? own(texts.en, key) ?? inOwn(language) ?? inOwn('en');
}
