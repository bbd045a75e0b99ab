import { codesIn } from '../pure/language-code';

/** The codes of the languages that the app is offered in. */
export const offeredLanguages = (): string[] => codesIn(qk_languages || whitelabel.data?.settings?.qk_languages);
