import { expect, test } from 'vitest';
import { chooseLanguage } from './language';

test.each<[address: string, stored: Record<string, string>, active: string, kept: string]>([
  ['', {}, 'en', 'fr'], // a first start stores the app's language for the next one
  ['', { lang: 'de' }, 'de', 'de'],
  ['', { lang: 'de', user_lang: 'it' }, 'it', 'it'],
  ['?lang=es', { lang: 'de', user_lang: 'it' }, 'es', 'es'],
  ['?lang', { lang: 'de' }, 'de', 'de'],
  ['?lang=%0Ax', { lang: 'de' }, 'de', 'de'],
  ['?lang=pt-BR', {}, 'pt-BR', 'pt-BR'],
  ['', { lang: 'true', user_lang: 'true' }, 'en', 'fr'],
])('"%s" with %o speaks %s', (address, stored, active, kept) => {
  localStorage.clear();
  languages.activeLang = 'en';
  history.replaceState(null, '', `/${address}`);
  for (const [key, value] of Object.entries(stored)) vrel.cookie.set(key, value);
  chooseLanguage('fr');
  expect([languages.activeLang, document.documentElement.lang, vrel.cookie.get('lang')]).toEqual([
    active,
    active,
    kept,
  ]);
});
