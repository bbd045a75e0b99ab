import { articles as content } from '../../../library/content/cache/articles';
import { takeOutOrdered } from '../../../library/ordering/basket/store';
import { modal } from '../../../library/ui/modal';
import { openDialogs } from '../../../library/ui/modal/stack';
import { isOn } from '../../../pure/flag';
import { parseJson } from '../../../pure/json';
import { eachRegistered } from '../../../pure/registry';
import { isCancelled, isSettled } from '../../../pure/rows/order';
import { guarded } from '../../../pure/run-all';
import type { Id } from '../../../types/content';
import type { Basket, OrderReply, OrderRow } from '../../../types/orders';
import { ordersHere, putOrders } from '../../accounts/live-data';
import { changedTotal } from './charged';
import { showUnknown } from './failures';
import { canAskFor, type Note, rememberCompleted } from './note';
import type { Reply } from './request';
import { showPaymentOpen, showRefused, showThanks, showTotal } from './thanks';

/** Requests, bookings and the like are no purchases. An article that the cache lacks has no type, and no say. */
const SHOP_TYPES = ['default', 'articles_showcase', undefined];

/** Reads what the platform has said to the order of the note. */
export function checkReply(note: Note, reply: Reply, isPressed: boolean): void {
  const data = reply?.data ?? {};
  const codes = Object.values<any>(data.error || []).flatMap((row) => Object.values(row ?? {}));
  const isTokenRefused = typeof reply?.result === 'string' && reply.result.includes('token');

  if (codes.includes('not_found')) vrel.basket.order.failed(data.error);
  else if (!data.id_order_group || isTokenRefused) showUnknown();
  else if (data.error) vrel.basket.order.failed(data.error);
  else {
    // Who hasn't pressed Order may be choosing the next dish. But nobody passes the rules, or pays, for this one again.
    if (isPressed || openDialogs().is('[data-rules-of]')) modal.closeAll();
    vrel.basket.order.done(note.offerId, data, note.articles, note, isPressed);
  }
}

/** Completes an order that the platform has taken. Whatever plug-ins do, the guest is told. */
export function done(offerId: Id, data: OrderReply, articles: string, note?: Note, isPressed = true): void {
  const rows = Object.values(data.id_orders || []);
  // Before the basket is emptied: what plug-ins charge may depend on it, as a delivery that is free from some sum on.
  const total = guarded(() => changedTotal(note?.pressed?.price, rows, articles));
  const ordered: Basket = data.id_orders
    ? takeOutOrdered(offerId, { ...note?.pressed?.refused, ...parseJson(articles) })
    : {};
  rememberCompleted(data.id_order_group, ordered[offerId], note?.host);
  vrel.basket.count();
  // Another tab may have signed the customer out meanwhile, and the next one must not see what they have ordered.
  if (data.id_orders && (!note || canAskFor(note))) keepRows(offerId, data.id_order_group, rows);

  const showMessage = chooseMessage(data, rows, articles);
  if (isOn(data.pendingPayment)) handOverPayment(data, ordered, showMessage);
  else {
    runSentHooks(data, articles);
    if (isOver(data, isPressed)) {
      if (rows.every(isCancelled)) showRefused();
      return;
    }
    showMessage(true);
  }
  if (total) showTotal(total);
}

/** The staff have refused it meanwhile, or have served it before its guest came back. That it has been sent is no news. */
export function isOver({ id_orders }: OrderReply, isPressed: boolean): boolean {
  const rows = Object.values(id_orders ?? []);
  return rows.length > 0 && rows.every(isPressed ? isCancelled : isSettled);
}

function runSentHooks(data: OrderReply, articles: string): void {
  eachRegistered('$KESTO_REGISTER_ON_ORDER_SENT', (hook) => hook(data));
  eachRegistered('$KESTO_REGISTER_ON_NEXT_ORDER_CALLBACK', (hook, name) => {
    try {
      hook(data, articles);
    } finally {
      delete window.$KESTO_REGISTER_ON_NEXT_ORDER_CALLBACK?.[name];
    }
  });
}

/** A row that the live data have brought already is the newer one: the staff may have answered before the reply came. */
function keepRows(id_menu_cart: Id, id_order_group: Id | undefined, rows: OrderRow[]): void {
  const held = ordersHere().map((row) => String(row.id_order));
  const fresh = rows.filter((row) => !held.includes(String(row.id_order)));
  putOrders(fresh.map((row) => Object.assign({ id_menu_cart, id_order_group }, row)));
}

function chooseMessage(data: OrderReply, rows: OrderRow[], articles: string): (isSuccess: boolean) => void {
  const ownMessage = window.$KESTO_ORDER_MESSAGE;
  // A payment plug-in also reports that nothing was paid.
  const showUsual = (isSuccess: boolean): void => (isSuccess === false ? showPaymentOpen() : showThanks(articles));
  const isShopOrder = rows.every((row) => SHOP_TYPES.includes(content.article.getType(row.order_value)));
  if (!ownMessage || !isShopOrder || isOwnMessageDisabled()) return showUsual;
  return (isSuccess) => {
    try {
      ownMessage(data, isSuccess);
    } catch (error) {
      console.error('The order message fails.', error);
      showUsual(isSuccess);
    }
  };
}

/** A condition that answers nothing disables too. */
function isOwnMessageDisabled(): boolean {
  const condition = window.$KESTO_ORDER_MESSAGE_DISABLE_CONDITION;
  try {
    return !!condition && !([false, 0, ''] as unknown[]).includes(condition());
  } catch {
    return false;
  }
}

/** The plug-in's function doesn't outlive a reload. */
function handOverPayment(data: OrderReply, ordered: Basket, showMessage: (isSuccess: boolean) => void): void {
  try {
    if (window.$KESTO_REGISTER_ON_PENDING_PAYMENT) kesto_call_on_pending_payment(data, ordered, showMessage);
    else showPaymentOpen();
  } catch (error) {
    console.error('The pending payment fails.', error);
    showPaymentOpen();
  }
}
