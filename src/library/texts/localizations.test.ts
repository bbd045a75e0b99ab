import { expect, test } from 'vitest';
import own from './own.json';

const { en, ...translated } = vrel.localizations;

/** What differs from English on purpose: texts that are left empty, and the Spanish notice, which has no link. */
const OWN_WAY: Record<string, string[]> = {
  de: ['insert_downloads_name'],
  es: ['continue2', 'in_progress', 'cookie_note'],
  fr: ['in_progress'],
  it: ['in_progress'],
};

/** What every language must keep: emptiness, markup, names that give way to values, and the blank before a value. */
const frame = (text: string) => [text === '', ...(text.match(/<[^>]+>|window(\.\$?\w+)+/g) ?? []).sort()].join();
const leadsIntoValue = (text: string) => text.endsWith(' ');

test.each(Object.entries(translated))('%s says all that English says', (language, texts) => {
  expect(Object.keys(texts)).toEqual(Object.keys(en));
  const different = Object.keys(en).filter(
    (key) => frame(texts[key]) !== frame(en[key]) || (leadsIntoValue(en[key]) && !leadsIntoValue(texts[key])),
  );
  expect(different.sort()).toEqual((OWN_WAY[language] ?? []).sort());
});

test('both sets together hold 993 texts, and the library has the last word', () => {
  expect(Object.keys(en)).toHaveLength(993);
  expect([label('update', 'de'), label('new_email', 'en')]).toEqual(['Update', 'E-Mail Address']);
});

test('the numbered weekdays start with Monday', () => {
  for (const texts of Object.values(vrel.localizations))
    expect([texts.weekday_0, texts.weekday_6]).toEqual([texts.monday, texts.sunday]);
});

test('words for keys that the catalogue lacks come in the same languages', () => {
  const languages = Object.keys(vrel.localizations).sort();
  for (const words of Object.values(own)) expect(Object.keys(words).sort()).toEqual(languages);
  expect(Object.keys(own).filter((key) => key in en)).toEqual([]);
});
