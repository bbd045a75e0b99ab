import { escapeHtml } from '../../../pure/escape-html';
import { articlePrice, isPromoted, usualPriceOf } from '../../../pure/rows/price';

/**
 * What an article costs at this moment, as markup. Plug-ins ask with `asFlag` whether its promotion runs, with
 * `asNumber` what a guest pays.
 */
export function getPricingOutput(
  this: any,
  menu_price: any,
  menu_special_price: any,
  article_promo_enable: any,
  article_promo_start: any,
  article_promo_end: any,
  asFlag?: boolean,
  asNumber?: boolean,
): any {
  const article = { menu_price, menu_special_price, article_promo_enable, article_promo_start, article_promo_end };
  const now = time.timestamp.UTC();
  const isSpecial = isPromoted(article, now);
  const price = articlePrice(article, now);
  if (asFlag === true) return isSpecial;
  if (asNumber === true) return price;
  const shown = (!isSpecial && locale(this?.menu_price_range)) || withCurrency(price);
  const usual = withCurrency(usualPriceOf(article));
  const old = `<span class="old-price${isSpecial ? '' : ' vHidden'}" data-designer="special_price"
    role="img" aria-label="${label('instead_of')} ${usual}">${usual}</span>`;
  return `${old} <span class="active-price" data-designer="default_price">${shown}</span>`;
}

const withCurrency = (price: number): string => `${format.price(price)} ${escapeHtml(kesto_get_currency())}`;
