import { storage } from '../../library/core/storage';
import { btn } from '../../library/ui/elements/button';
import { popup } from '../../library/ui/popup';
import { capitalize } from '../../pure/capitalize';
import type { Unset } from '../../pure/nothing';
import { selectField } from '../ui/controls/select';

/** What the user has chosen outlives a logout. */
const CHOSEN = 'localUser.translate_';

/** Single texts are translated by the platform, which holds the keys of the services. */
export const translate = {
  /** What the second service knows. A business may choose it, with a key of its own. */
  deeplLangs: ['de', 'en', 'fr', 'it', 'ja', 'es', 'nl', 'pl', 'pt', 'ru', 'zh'],

  /** `callback` gets the reply's data and the translation, which is empty when the service has refused. */
  translate(
    text: string,
    source: string,
    target: string,
    callback?: ((data: any, translation: string) => void) | Unset,
    failed?: (() => void) | Unset,
  ): void {
    vrel.ask({
      to: 'main',
      target: `${usesSecondService(source, target) ? 'deepl' : 'google_translate'}/Translate`,
      fields: { source, target, format: 'html', q: text },
      failed: () => failed && failed(),
      answered(reply) {
        const first = reply?.data?.translations?.[0];
        const translation = tidy(String(first?.translatedText ?? ''), String(text));
        if (first) first.translatedText = translation;
        if (callback) callback(reply?.data, translation);
      },
    });
  },

  /** The language into which the user wants texts translated. */
  lang: (): string => storage.get(`${CHOSEN}lang`) || languages.activeLang,

  setLang: (code: string): void => storage.set(`${CHOSEN}lang`, code),

  /** Asks for that language. The box for translating without being asked is the caller's, anywhere on the page. */
  changeLang(callback?: (() => void) | Unset): void {
    const list = selectField({
      name: 'languages',
      source: 'languages',
      selected: translate.lang(),
      show_my_langs_first: true,
    });
    const save = btn('success', label('save'), () => {
      const code = String(list.val() ?? '');
      if (code) translate.setLang(code);
      if (code && callback) callback();
      translate.option.set('auto', $('#auto_translate').prop('checked') ?? '');
    });
    popup.classic(label('chose_a_language'), list.attr('aria-label', label('chose_a_language')), true, [save]);
  },

  option: {
    get(name: string): string | boolean {
      const value = storage.get(CHOSEN + name);
      return value === 'true' || (value !== 'false' && value) || false;
    },
    set: (name: string, value: unknown): void => storage.set(CHOSEN + name, value),
  },

  /** The class that tells how much of something is translated. For plug-ins. */
  getAvgColor(percent: unknown): string {
    const share = Number.parseFloat(String(percent));
    const step = share === 100 ? 100 : [25, 50, 75, 99].find((limit) => share <= limit);
    return step ? `avg-${step}` : '';
  },
};

function usesSecondService(...codes: string[]): boolean {
  const { deepl_api_key: key, languages_default_service: chosen } = global_settings;
  return !!key && chosen === 'deepl_api_key' && codes.every((code) => translate.deeplLangs.includes(code));
}

/** The services escape what they return, and often begin in lower case. */
function tidy(translation: string, original: string): string {
  const plain = translation.replace(/\\/g, '').replace(/&amp;/g, '&').replace(/&gt;/g, '>').replace(/&lt;/g, '<');
  return capitalize(original) === original ? capitalize(plain) : plain;
}
