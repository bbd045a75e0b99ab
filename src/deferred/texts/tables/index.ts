export { getContinentCustom, getContinents } from './continent-groups';
export { getContinent, getCountryName, getCurrency, getPhoneCodes } from './countries';
export { getCurrencyName } from './currencies';
export { isoLangs } from './languages';
