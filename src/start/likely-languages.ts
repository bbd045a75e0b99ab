import { addDeferredScript, textsScript } from '../pure/deferred-script';
import { pageAddresses } from '../pure/deployment';
import { codesIn } from '../pure/language-code';
import { plainStore } from '../pure/plain-store';

/** The languages that this start will speak, mostly one: the guest's choice, the link's, the app's own, the last one. */
export function likelyLanguages(): string[] {
  const asked = new URLSearchParams(location.search).get('lang');
  const chosen = plainStore.get('localUser.lang_set');
  const codes = [
    chosen,
    asked,
    asked?.slice(0, 2),
    !chosen && !asked && $WEB_APP.qk_website_default_lang,
    plainStore.get('user_lang'),
  ];
  return [...new Set(codes.filter(Boolean))];
}

/** Their words are a tenth of the library, and so are there before it. */
export function fetchLanguages(codes: string[]): void {
  for (const script of codes.map(textsScript)) if (script) addDeferredScript(pageAddresses().delivery, script);
}

/** A first visit speaks the device's language where the app is offered in it, and would stand still for its words. */
export function fetchDeviceLanguage({ qk_languages: offered }: Record<string, any>): void {
  const [code] = navigator.language.split('-');
  if (!likelyLanguages().length && codesIn(offered).includes(code)) fetchLanguages([code]);
}
