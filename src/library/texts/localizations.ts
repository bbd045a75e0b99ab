import type { Catalogue } from '../../pure/find-text';
import appDe from './app/de.json';
import appEn from './app/en.json';
import appEs from './app/es.json';
import appFr from './app/fr.json';
import appIt from './app/it.json';
import libraryDe from './library/de.json';
import libraryEn from './library/en.json';
import libraryEs from './library/es.json';
import libraryFr from './library/fr.json';
import libraryIt from './library/it.json';

/** All words of the app, by language and key. Where both sets hold a key, the library's words are the ones shown. */
export const localizations: Catalogue = {
  de: { ...appDe, ...libraryDe },
  en: { ...appEn, ...libraryEn },
  es: { ...appEs, ...libraryEs },
  fr: { ...appFr, ...libraryFr },
  it: { ...appIt, ...libraryIt },
};
