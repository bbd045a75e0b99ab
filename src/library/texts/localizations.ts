import type { Catalogue } from '../../pure/find-text';
import { inLanguage } from '../../pure/in-language';
import { lazyMember } from '../../pure/lazy-member';
import { deferredScripts } from '../core/deferred-scripts';
import { react } from '../core/react';
import app from './app/en.json';
import library from './library/en.json';
import own from './own.json';

/** All words of the app, by language and key. Where both sets hold a key, the library's words are the ones shown. */
export const localizations: Catalogue = { en: { ...app, ...library } };

/** Words for the keys that these lack. */
export const ownTexts: Catalogue = { en: inLanguage(own, 'en') };

/** Languages whose script has failed. It is asked for again, but no further word makes the page stand still for it. */
const failed = new Set<string>();

for (const code of ['de', 'es', 'fr', 'it']) {
  lazyMember(localizations, code, () => wordsOf(code)?.texts);
  lazyMember(ownTexts, code, () => wordsOf(code)?.ownTexts);
}

function wordsOf(code: string): { texts: object; ownTexts: object } | undefined {
  const script = `texts_${code}` as const;
  if (failed.has(code) && !deferredScripts.isThere(script)) return undefined;
  try {
    return deferredScripts.now(script);
  } catch (error) {
    console.warn(`English stands in for "${code}".`, error);
    failed.add(code);
    deferredScripts.when(script, () => react.labels());
    return undefined;
  }
}
