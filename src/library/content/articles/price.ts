import { escapeHtml } from '../../../pure/escape-html';
import { isUnset } from '../../../pure/nothing';

/**
 * What an article costs at this moment, as markup. `asFlag` asks instead whether its promotion runs, `asNumber` what
 * a guest pays.
 */
export function getPricingOutput(
  this: any,
  price: any,
  specialPrice: any,
  promotion: any,
  start: any,
  end: any,
  asFlag?: boolean,
  asNumber?: boolean,
): any {
  const usual = Number.parseFloat(price) || 0;
  const special = Number.parseFloat(specialPrice);
  // A promotion without a price of its own must not give the article away.
  const isPromoted = !Number.isNaN(special) && isSwitchedOn(promotion) && isNowBetween(start, end);
  if (asFlag === true) return isPromoted;
  if (asNumber === true) return isPromoted ? special : usual;
  const shown = isPromoted ? withCurrency(special) : locale(this?.menu_price_range) || withCurrency(usual);
  const old = `<span class="old-price${isPromoted ? '' : ' vHidden'}" data-designer="special_price">${withCurrency(usual)}</span>`;
  return `${old} <span class="active-price" data-designer="default_price">${shown}</span>`;
}

/** While a promotion runs, the app writes the time into the switch, so that views look at the price again. */
const isSwitchedOn = (promotion: any): boolean => promotion === '' || (!isUnset(promotion) && Number(promotion) !== 0);

function isNowBetween(start: any, end: any): boolean {
  const now = time.timestamp.UTC();
  return now > (Number(start) || 0) && (!Number(end) || now < Number(end));
}

const withCurrency = (price: number): string => `${format.price(price)} ${escapeHtml(kesto_get_currency())}`;
