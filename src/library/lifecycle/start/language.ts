import { isLanguageCode, markLanguage } from '../../../pure/language-code';
import { getUrlParameter } from '../../../pure/url-parameter';
import { storage } from '../../core/storage';

/** The user's own choice wins over the app's start language, and the address wins over both. */
export function chooseLanguage(startLanguage?: string): void {
  // Older builds stored whatever the address held.
  for (const key of ['lang', 'user_lang']) if (!isLanguageCode(storage.get(key))) storage.delete(key);

  const stored = storage.get('lang');
  if (stored) languages.activeLang = stored;
  else storage.set('lang', startLanguage || navigator.language.split('-')[0]);

  const chosen = storage.get('user_lang');
  if (chosen) use(chosen);
  const asked = getUrlParameter('lang');
  if (isLanguageCode(asked)) {
    use(asked);
    storage.set('user_lang', asked);
  }
  markLanguage(languages.activeLang);
}

function use(language: string): void {
  languages.activeLang = language;
  storage.set('lang', language);
}
