import type { Unset } from '../pure/nothing';
import { own } from '../pure/own';
import { offeredLanguages } from './offered-languages';

/** The content text of an id. An owner may leave a language out: the app's other languages then stand in for it. */
export function locale(id: any, wanted?: string | Unset): string {
  const lang = wanted || kesto_get_editLang();
  if (id === 'N/A') return id;
  const texts = own(locales, id);
  if (!texts) return '';
  const text = texts[lang];
  if (text) return text;
  // The start language comes first only for a text that is there and empty.
  const inStartLanguage = text !== undefined && texts[global_settings.qk_startLang || qk_startLang];
  const next = [lang === 'en' ? 'de' : 'en', ...offeredLanguages()].find((code) => own(texts, code));
  return inStartLanguage || (next && texts[next]) || '';
}
