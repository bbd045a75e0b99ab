import { expect, test } from 'vitest';

test.each<[table: string, table: Record<string, string>, size: number, first: string, last: string]>([
  ['languages', getLanguage(), 134, 'English', 'Zulu'],
  ['countries', getCountryName(), 241, 'Afghanistan', 'Zimbabwe'],
  ['continents', getContinent(''), 250, 'EU', 'AF'],
  ['calling codes', getPhoneCodes(), 250, '376', '263'],
  ['currencies by country', getCurrency(), 250, 'EUR', 'ZWL'],
  ['currencies', getCurrencyName(), 152, 'US Dollar (USD)', 'Zambian Kwacha (ZMW)'],
  [
    'currencies with their codes',
    getCurrencyName('', true),
    152,
    'USD - US Dollar (USD)',
    'ZMW - Zambian Kwacha (ZMW)',
  ],
])('all %s', (_, table, size, first, last) => {
  const values = Object.values(table);
  expect([values.length, values[0], values[size - 1]]).toEqual([size, first, last]);
});

test.each<[call: string, got: unknown, expected: unknown]>([
  ['a language', getLanguage('pt-BR'), ['Portuguese (Brazil)', 'Portuguese (Brazil)']],
  ['no language', getLanguage('constructor'), [undefined, undefined]],
  ['a language in itself', isoLangs('de'), { name: 'German', nativeName: 'Deutsch' }],
  ['a country', getCountryName('CI'), 'Côte d’Ivoire'],
  ['a country without a name', getCountryName('PR'), undefined],
  ['a continent', getContinent('NA'), 'AF'],
  ['groups of countries', Object.keys(getContinents()).join(), 'EU,AS,AF,NA,OC,SA'],
  ['groups with the Middle East', getContinents(1).ME, 'Middle East'],
  ['a country of the Middle East', getContinentCustom('SA'), 'ME'],
  ['a country elsewhere', getContinentCustom('DE'), 'EU'],
  ['a continent with its name', getContinent('BR', true), { short: 'SA', name: 'America' }],
  ['a continent without a name', getContinent('AQ', true), { short: 'AN', name: undefined }],
  ['two calling codes', getPhoneCodes('PR'), '+1-787 and 1-939'],
  ['a blank calling code', getPhoneCodes('HM'), ' '],
  ['a currency', getCurrency('XK'), 'EUR'],
  ['a currency that CLDR lacks', getCurrencyName('JEP'), 'Jersey Pound (JEP)'],
  ['a currency out of use', getCurrencyName('VEF', true), 'Venezuelan Bolívar (VEF)'],
])('%s', (_, got, expected) => expect(got).toEqual(expected));

test('a caller may change the table that it got', () => {
  getCountryName().DE = 'changed';
  expect(getCountryName('DE')).toBe('Germany');
});
