import { isOn } from '../../../pure/flag';
import { getContinent } from './countries';

const GROUPS = {
  EU: 'Europe',
  AS: 'Asia',
  AF: 'Africa',
  NA: 'America',
  OC: 'Pacific / Ocenia',
  SA: 'South America',
};

const MIDDLE_EAST = 'BH CY EG IR IQ IL JO KW LB OM PS QA SA SY TR AE YE'.split(' ');

/** The groups in which forms offer countries. */
export function getContinents(withMiddleEast?: unknown): Record<string, string> {
  return isOn(withMiddleEast) ? { ...GROUPS, ME: 'Middle East' } : { ...GROUPS };
}

/** The group of a country: the Middle East has one of its own, anything else goes by its continent. */
export function getContinentCustom(country: string): string | Record<string, string> | undefined {
  return MIDDLE_EAST.includes(country) ? 'ME' : getContinent(country);
}
