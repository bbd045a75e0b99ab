import { expect, test } from 'vitest';

const { en, ...translated } = vrel.localizations;

/** What a text must keep in every language: its markup, and the names that are replaced by values. */
const fixed = (text: string) => (text.match(/<[^>]+>|window(\.\$?\w+)+/g) ?? []).sort();

/** Words that stand before a value end in a blank. */
const leadsIntoValue = (text: string) => text.endsWith(' ');

/** The Spanish notice is a short one, without a link. */
const SHORTER = { es: ['cookie_note'] } as Record<string, string[]>;

test.each(Object.entries(translated))('%s says all that English says', (language, texts) => {
  expect(Object.keys(texts)).toEqual(Object.keys(en));
  const broken = Object.keys(en).filter(
    (key) =>
      (texts[key] === '') !== (en[key] === '') ||
      (leadsIntoValue(en[key]) && !leadsIntoValue(texts[key])) ||
      (`${fixed(texts[key])}` !== `${fixed(en[key])}` && !SHORTER[language]?.includes(key)),
  );
  expect(broken).toEqual([]);
});
