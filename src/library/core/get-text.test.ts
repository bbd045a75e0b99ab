import { beforeAll, expect, test } from 'vitest';

beforeAll(() => {
  languages.activeLang = 'fr';
  vrel.localizations = { fr: { yes: 'Oui' } };
  locales = { 7: { fr: 'Soupe' } };
});

const WORDS = { de: 'Suppe', en: 'Soup' };
test.each<[what: string, given: Parameters<typeof vrel.helpers.getText>, expected: unknown]>([
  ['an object: English stands in for French', [WORDS], 'Soup'],
  ['JSON text', [JSON.stringify(WORDS)], 'Soup'],
  ['JSON text with escaped quotes', ['{\\"fr\\":\\"Soupe\\"}'], 'Soupe'],
  ['only German', [{ de: 'Suppe', en: '' }], 'Suppe'],
  ['no usable language', [{ fr: '' }], ''],
  ['an empty object as text', ['{}'], ''],
  ['an empty object that a server has written as a list', ['[]'], ''],
  ['nothing', [null], ''],
  ['zero', [0], 0],
  ['a list', [['a', 'b']], ['a', 'b']],
  ['braces in a plain text', ['Hello {name}'], 'Hello {name}'],
  ['a key', ['yes', true], 'Oui'],
  ['a content id', [7, false, 1], 'Soupe'],
  ['a plain word, whatever it names', ['yes', true, false, true], 'yes'],
])('%s', (_what, given, expected) => expect(vrel.helpers.getText(...given)).toEqual(expected));
