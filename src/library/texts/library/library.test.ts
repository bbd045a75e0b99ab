import { expect, test } from 'vitest';
import de from './de.json';
import en from './en.json';
import es from './es.json';
import fr from './fr.json';
import it from './it.json';

const tokens = (texts: object): string[][] => Object.values(texts).map((text) => text.match(/<[^>]+>|window\.\$?\w+/g));

test.each(Object.entries({ de, es, fr, it }))(
  '%s holds the keys, markup and tokens of the English texts',
  (_, texts) => {
    expect(Object.keys(texts)).toEqual(Object.keys(en));
    expect(tokens(texts)).toEqual(tokens(en));
  },
);

test('in every language the numbered weekdays start with Monday', () => {
  for (const texts of [de, en, es, fr, it])
    expect([texts.weekday_0, texts.weekday_6]).toEqual([texts.monday, texts.sunday]);
});
