import { isLanguageCode } from '../../../pure/language-code';
import { getUrlParameter } from '../../../pure/url-parameter';

/** The user's own choice wins over the app's start language, and the address wins over both. */
export function chooseLanguage(startLanguage?: string): void {
  // Older builds stored whatever the address held.
  for (const key of ['lang', 'user_lang']) if (!isLanguageCode(vrel.cookie.get(key))) vrel.cookie.remove(key);

  const stored = vrel.cookie.get('lang');
  if (stored) languages.activeLang = stored;
  else vrel.cookie.set('lang', startLanguage || navigator.language.split('-')[0]);

  const chosen = vrel.cookie.get('user_lang');
  if (chosen) use(chosen);
  const asked = getUrlParameter('lang');
  if (isLanguageCode(asked)) {
    use(asked);
    vrel.cookie.set('user_lang', asked);
  }
}

function use(language: string): void {
  languages.activeLang = language;
  vrel.cookie.set('lang', language);
}
