import { textsScript } from '../../pure/deferred-script';
import type { Catalogue } from '../../pure/find-text';
import { inLanguage } from '../../pure/in-language';
import { lazyMember } from '../../pure/lazy-member';
import { deferredScripts } from '../core/deferred-scripts';
import app from './app/en.json';
import library from './library/en.json';
import own from './own.json';

/** All words of the app, by language and key. Where both sets hold a key, the library's words are the ones shown. */
export const localizations: Catalogue = { en: { ...app, ...library } };

/** Words for the keys that these lack. */
export const ownTexts: Catalogue = { en: inLanguage(own, 'en') };

const PATIENCE = 5000;

/** Languages whose script has failed or is overdue. It is still awaited, but no word makes the page stand still for it. */
const missing = new Set<string>();

for (const code of Object.keys(__DEFERRED__).flatMap((name) => /^texts_(.+)/.exec(name)?.[1] ?? [])) {
  lazyMember(localizations, code, () => wordsOf(code)?.texts);
  lazyMember(ownTexts, code, () => wordsOf(code)?.ownTexts);
}

/** Goes on when the words of a language are there. If they fail or take too long, English stands in until they come. */
export function awaitWords(code: string, next: () => void): void {
  const script = textsScript(code);
  if (!script || deferredScripts.isThere(script)) {
    next();
    return;
  }
  new Promise<void>((tried) => {
    deferredScripts.fetch(script, tried);
    setTimeout(tried, PATIENCE);
  }).then(() => {
    if (!deferredScripts.isThere(script)) goWithout(code);
    next();
  });
}

function wordsOf(code: string): { texts: object; ownTexts: object } | undefined {
  const script = `texts_${code}` as const;
  if (missing.has(code) && !deferredScripts.isThere(script)) return undefined;
  try {
    return deferredScripts.now(script);
  } catch (error) {
    goWithout(code, error);
    return undefined;
  }
}

function goWithout(code: string, error?: unknown): void {
  console.warn(`English stands in for "${code}".`, error);
  missing.add(code);
  deferredScripts.when(`texts_${code}`, () => {
    if (languages.activeLang === code) language.renewWords();
  });
}
