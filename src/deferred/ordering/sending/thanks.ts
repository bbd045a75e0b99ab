import { getText } from '../../../library/core/get-text';
import { btn } from '../../../library/ui/elements/button';
import { type Content, div, newElement } from '../../../library/ui/elements/element';
import { modal } from '../../../library/ui/modal';
import { popup } from '../../../library/ui/popup';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { labelHtml } from '../../../pure/label-html';
import { eachRegistered } from '../../../pure/registry';
import { runAll } from '../../../pure/run-all';
import type { Id, Text } from '../../../types/content';
import type { OfferBasket } from '../../../types/orders';
import { isInBasket } from './note';

// What a guest reads of an order that has arrived.

interface Message {
  title: Text;
  icon: string;
  color?: string;
  priority?: number;
}

const PLAIN: Message = { title: 'order_sent_text', icon: 'kesto-icon kesto-icon-ok', priority: 0 };

export function showThanks(articles: string): void {
  const message = bestMessage(articles);
  const heading = div('kesto-block f-18 fw-600 m-bottom-20 m-top-20 order-thanks-title', label('thank_you'));
  const content = [div('order-thanks-sign', symbol(message)), heading, div('', getText(message.title, true))];
  tell(content, 'order-thanks');
}

export function showPaymentOpen(): void {
  tell([div('', label('order_payment_open')), div('m-top-20', label('order_ask_to_pay'))], 'order-arrived');
}

/** Unless the list of orders has just told them, with the reason. A business may have none, or an older one. */
export function showRefused(): void {
  if (!$('.popup-classic').length)
    tell([div('', label('sorry')), div('m-top-20', label('order_status_storno'))], 'order-arrived');
}

/** What is still open is about entries that have gone. */
export function showOrderedAlready(offerId: Id, chosen: OfferBasket): void {
  modal.closeAll();
  tell(label('order_sent_already'), 'order-arrived');
  if (isInBasket(offerId, chosen)) showUnsent();
}

/** The guest has pressed for other things than those that have arrived, and must not take the thanks for them. */
export function showUnsent(): void {
  add(label('order_rest_unsent'));
}

/** An earlier order has arrived, of which the guest wants something else by now, and maybe more besides. */
export function showChanged(hasMore: boolean): void {
  add(label(hasMore ? 'order_arrived_in_part' : 'order_arrived_unchanged'));
}

/** An earlier order has arrived, whose guest may have moved since. */
export function showPlace(place: string): void {
  add(labelHtml('order_goes_to', { '%place%': place }));
}

/** What the order costs, for a guest who has read another price. */
export function showTotal(total: string): void {
  add(labelHtml('order_price_changed', { '%sum%': `${total} ${kesto_get_currency() ?? ''}` }));
}

/**
 * Stands below the thanks, or in the dialog with which a plug-in asks for the payment. It stands alone when the business
 * has a message of its own.
 */
function add(words: string): void {
  const told = $('.order-thanks > .content, .order-arrived > .content, .order-payment').last();
  if (told.length) told.append(div('order-more', words));
  else tell(words, 'order-arrived');
}

/** The highest priority wins, and among equals the first. */
function bestMessage(articles: string): Message {
  let best = PLAIN;
  const scan = (): void => {
    for (const message of eachRegistered('$KESTO_REGISTER_ORDER_SENT_MESSAGE', (one) => one))
      if (isOn(message.condition(parseJson(articles))) && Number(message.priority) > Number(best.priority))
        best = message;
  };
  runAll([scan]);
  return best;
}

/** Pictures are drawn in their background, the icons of a font in their colour. */
function symbol({ icon, color }: Message): JQuery {
  const classes = icon || PLAIN.icon;
  const isPicture = classes.includes('kesto-icon');
  const element = newElement('i', '', `${classes} ${isPicture ? 'kesto-icon-big' : 'f-50'}`);
  if (color) return element.css(isPicture ? 'background' : 'color', color);
  return element.addClass(isPicture ? 'alert-kesto' : 'color-primary');
}

/** The box has no title, so its words name it for screen readers. */
function tell(content: Content, classes: string): void {
  const box = popup.classic('', content, false, [btn('success', label('close'))], '', classes);
  box?.children('.content').attr('id', `words-${box.attr('r')}`);
  box?.attr('aria-labelledby', `words-${box.attr('r')}`);
}
