import { isLanguageCode, languageTag, markLanguage } from '../pure/language-code';
import { getUrlParameter } from '../pure/url-parameter';
import { openLanguageDialog } from './language-dialog';
import { offeredLanguages } from './offered-languages';

/** The language that the app speaks. */
export const language = {
  /** Makes a language the active one. A change by the start-up is nobody's choice, and there is no content yet to renew. */
  change(lang: string, byInit = false): void {
    vrel.storage.set('lang', lang);
    vrel.storage.set('user_lang', lang);
    languages.activeLang = lang;
    markLanguage(lang);
    sidebar.set(vrel.app.isPublicViewActive());
    if (byInit === true) return;
    vrel.storage.set('localUser.lang_set', lang);
    renewContent();
  },

  /** The words of the active language have come late: they replace the English ones on the screen. */
  renewWords(): void {
    vrel.vue.update('languages', { activeLang: languages.activeLang });
    if (app.customer_enabled) vrel.platforms.mobile.helpers.refresh();
    else {
      vrel.react.labels();
      vrel.react.react(null, null, $('.main.station'));
    }
  },

  modal: openLanguageDialog,

  /** Chooses the language at the start: the user's own, else that of the link, of the app, or of the browser. */
  autoSet(): void {
    const offered = offeredLanguages();
    const chosen = vrel.storage.get('localUser.lang_set');
    const asked = getUrlParameter('lang');
    const browsers = bestFor(navigator.language, offered);
    // For plug-ins that want to ask.
    if (!offered.includes(vrel.storage.get('user_lang'))) globalThis.lang_unsetted = true;

    if (offered.includes(chosen)) settle(chosen);
    // The code goes out with every request: anything but a language code would make them all fail.
    // Websites hand on theirs with its country, as "de-CH" or "de_AT".
    else if (isLanguageCode(asked))
      language.change(offered.includes(asked) ? asked : (bestFor(languageTag(asked), offered) ?? asked), true);
    else if (app.station_enabled) language.change(vrel.storage.get('user_lang') || 'en', true);
    else if (qk_startLang) settle(qk_startLang);
    else if (browsers) settle(browsers);
    // The device's own language is stored by now. The next visit would wait for its words, beside content that lacks it.
    else if (offered.length && !['en', ...offered].includes(vrel.storage.get('lang') || languages.activeLang))
      settle('en');
  },
};

function settle(lang: string): void {
  vrel.storage.set('user_lang', lang);
  if (lang !== languages.activeLang) language.change(lang, true);
}

/** Staff and logged-in guests also get the texts of the servers in the new language. */
function renewContent(): void {
  const { mobile } = vrel.platforms;
  const isGuestInside = !app.station_enabled && login.isLoggedIn() && !vrel.app.isWhiteLabelActive();
  if (app.station_enabled || isGuestInside) {
    loader.start();
    if (isGuestInside) vrel.plugins.swiper.delete_all();
    mobile.helpers.refresh();
    vrel.app.backend_user_types.getContent(false, false, undefined, undefined, true);
  } else if (hasOldDialogs()) location.reload();
  else mobile.helpers.refresh();
}

/** Open dialogs keep the words that they were built with. The one in which the language was chosen is about to go. */
const hasOldDialogs = (): boolean => $('.vrelModal').not(':has([data-modal="changeLanguage"])').length > 0;

/** Some languages are offered by country only. Chinese is written in Hong Kong and Macau as in Taiwan. */
function bestFor(device: string, offered: string[]): string | undefined {
  const [language] = device.split('-');
  if (offered.includes(language)) return language;
  const country = /^zh-(Hant|HK|MO)/.test(device) ? 'TW' : device.slice(-2);
  const alike = offered.filter((code) => isLanguageCode(code) && code.slice(0, 2) === language);
  return alike.find((code) => code.endsWith(country)) ?? alike[0];
}
