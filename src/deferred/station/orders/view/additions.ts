import { safeMarkup } from '../../../../library/core/safe-markup';
import { templates } from '../../../../library/hooks/templates';
import { type Content, div } from '../../../../library/ui/elements/element';
import { isOn } from '../../../../pure/flag';
import { isUnset, type Unset } from '../../../../pure/nothing';
import { eachRegistered } from '../../../../pure/registry';
import type { OrderButton } from '../../../../types/registries';
import { orderedArticle } from '../ordered-article';
import type { Drawing, Rows } from './drawing';
import { amountOrZero, money, withCurrency } from './money';

// What plug-ins add to an order: lines before its total, buttons, and lines behind it.

type Price = number | string | Unset;

/** Returns the container, or what an extension has put in its place. */
export function addEndLines({ hasPrices, rerender }: Drawing, container: JQuery, orders: Rows): JQuery {
  const given = { orders, no_prices: hasPrices ? undefined : true, rerender, newRow: endLine };
  return $(templates.kesto_call_templates('station', 'requests-end', container, given));
}

function endLine(description: Content, price?: Price, putToTotal?: unknown, button?: Content): JQuery {
  return div('kesto-station-order-row end', [
    div('col-md-6 col-xs-2'),
    div(isUnset(price) ? 'col-md-4 col-xs-10' : 'col-md-2 col-xs-7', description),
    !isUnset(price) && div(PRICE, money(price), isOn(putToTotal) && { 'data-price': price }),
    button && div(BUTTON, button),
  ]);
}

const PRICE = 'col-md-2 col-xs-3 text-right';
const BUTTON = 'col-md-2 col-xs-12 text-right';

export function addButtons(drawing: Drawing, container: JQuery): void {
  const { assigned, firstOrder, rerender, cancelSteps } = drawing;
  for (const atBottom of [false, true])
    eachRegistered('$KESTO_REGISTER_STATION_ORDER_NEXT_BUTTON', (entry) => {
      if (isOn(entry.bottom) === atBottom && applies(entry, drawing))
        container.append(entry.button(assigned, firstOrder, rerender, cancelSteps));
    });
}

/** A condition that answers nothing doesn't object. */
function applies(entry: OrderButton, { assigned, firstOrder }: Drawing): boolean {
  const article = orderedArticle(firstOrder);
  if (entry.article_types && !entry.article_types.includes(article.article_type)) return false;
  const answer = entry.condition && entry.condition(assigned, firstOrder, article);
  return !entry.condition || ![false, 0, '0', ''].includes(answer as any);
}

export function runOnLoadHooks({ orders, firstOrder, rerender, cancelSteps }: Drawing, container: JQuery): void {
  eachRegistered('$KESTO_REGISTER_STATION_ON_LOAD_ORDER', (hook) =>
    hook(orders, firstOrder.id_order_group, container, laterLine, rerender, cancelSteps),
  );
}

/**
 * For what came with the order and is no part of its total, such as a payment. Nothing is added up, so a price that its
 * plug-in has written out ("1,234.50", "Fr. 12.50") stays as it is.
 */
function laterLine(description: Content, price?: Price, button?: Content, currency?: string | Unset): JQuery {
  const isWritten = typeof price === 'string' && Number.isNaN(Number(price)) && !/\b(NaN|null|undefined)\b/.test(price);
  const hasCurrency = isWritten && /[^-\d.,'’\s]/.test(price);
  const amount = isWritten ? price : format.price(amountOrZero(price));
  return div('kesto-station-order-row end', [
    div('col-md-4 col-xs-2'),
    div('col-md-4 col-xs-7 text-right', description),
    !isUnset(price) && div(PRICE, hasCurrency ? safeMarkup(amount) : withCurrency(amount, currency || undefined)),
    button && div(BUTTON, button),
  ]);
}
