import { expect, test } from 'vitest';

const SOUP = { de: 'Suppe', en: 'Soup', it: 'Zuppa' };

test.each<[why: string, texts: Record<string, string | null>, lang: string, expected: string]>([
  ['the asked language', SOUP, 'de', 'Suppe'],
  ['an empty text: the start language', { ...SOUP, de: null }, 'de', 'Zuppa'],
  ['an empty text, no start language: English', { de: '', en: 'Soup' }, 'de', 'Soup'],
  ['a missing text: English at once', { en: 'Soup', it: 'Zuppa' }, 'de', 'Soup'],
  ['no English text: German', { en: '', de: 'Suppe' }, 'en', 'Suppe'],
  ['neither of the two: any offered language', { fr: 'Soupe', es: 'Sopa' }, 'en', 'Soupe'],
  ['nothing that is offered', { es: 'Sopa' }, 'en', ''],
])('%s', (_why, texts, lang, expected) => {
  global_settings.qk_startLang = 'it';
  qk_languages = 'constructor,it,fr';
  locales = { 7: texts };
  expect(locale(7, lang)).toBe(expected);
});

test('ids without an entry', () => {
  expect([null, '', 8, 'constructor', 'N/A'].map((id) => locale(id))).toEqual(['', '', '', '', 'N/A']);
});
