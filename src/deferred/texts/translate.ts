import { capitalize } from '../../pure/capitalize';
import type { Unset } from '../../pure/nothing';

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
      failed,
      answered(reply) {
        const first = reply?.data?.translations?.[0];
        const translation = tidy(String(first?.translatedText ?? ''), String(text));
        if (first) first.translatedText = translation;
        if (callback) callback(reply?.data, translation);
      },
    });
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
