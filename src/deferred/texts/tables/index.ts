export { getContinentCustom, getContinents } from './continent-groups';
export { getContinent, getCountryName, getCurrency, getPhoneCodes } from './countries';
export { getCurrencyName } from './currencies';
export { getLanguage, isoLangs } from './languages';
