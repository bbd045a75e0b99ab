import { img } from '../../../library/ui/elements/img';

/** The first that fits counts. */
const BRANDS: [brand: string, number: RegExp][] = [
  ['Visa Electron', /^(4026|417500|4508|4844|491[37])/],
  ['Visa', /^4/],
  ['Mastercard', /^(5[1-5]\d\d|222[1-9]|22[3-9]\d|2[3-6]\d\d|27[01]\d|2720)\d{12}$/],
  ['AMEX', /^3[47]/],
  ['Discover', /^(6011|622(12[6-9]|1[3-9]\d|[2-8]\d\d|9[01]\d|92[0-5])|64[4-9]|65)/],
  ['Diners', /^36/],
  ['Diners - Carte Blanche', /^30[0-5]/],
  ['JCB', /^35(2[89]|[3-8]\d)/],
];

/** The brand that a card's number tells, or the empty text. */
export function getCreditCardType(number: string): string {
  return BRANDS.find(([, pattern]) => pattern.test(number))?.[0] ?? '';
}

export function brandPicture(brand: string): JQuery {
  const file = brand.toLowerCase().replace(/ /g, '_');
  return img(`${options.uri.eu1()}media/image/${file}.png`, 30, '', { alt: brand });
}
