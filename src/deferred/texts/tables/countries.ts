import { lookUp } from '../../../pure/look-up';
import { own } from '../../../pure/own';
import countries from './countries.json';
import names from './country-names.json';

const CONTINENTS = { EU: 'Europe', AS: 'Asia', AF: 'Africa', NA: 'America', OC: 'Pacific', SA: 'America' };

export const getCountryName = lookUp(names);
export const getPhoneCodes = lookUp(column('callingCode'));
export const getCurrency = lookUp(column('currency'));

const continentOf = lookUp(column('continent'));

/** The code of a country's continent, on request with the continent's name; without a country the whole table. */
export function getContinent(country?: '', withName?: boolean): Record<string, string>;
export function getContinent(country: string, withName: true): { short?: string; name?: string };
export function getContinent(country: string, withName?: false): string | undefined;
export function getContinent(country?: string, withName = false): unknown {
  if (!country) return continentOf();
  const short = continentOf(country);
  return withName ? { short, name: own(CONTINENTS, short ?? '') } : short;
}

function column(name: 'continent' | 'callingCode' | 'currency'): Record<string, string> {
  return Object.fromEntries(Object.entries(countries).map(([code, country]) => [code, country[name]]));
}
