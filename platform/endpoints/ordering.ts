import { asText } from '../../src/pure/as-text';
import { isRecord } from '../../src/pure/deep-merge';
import { own } from '../../src/pure/own';
import { basketEntries, forcedPriceOf } from '../../src/pure/rows/basket';
import { isTemporaryAddress } from '../../src/pure/rows/customer';
import { isCancelled, userInfoOf } from '../../src/pure/rows/order';
import type { BasketEntry } from '../../src/types/orders';
import type { Row } from '../business/content';
import { isCustomer } from '../business/customers';
import { sendMail } from '../business/mails';
import { areRulesPassed, articleFault, isBlocked } from '../business/order-check';
import {
  customerData,
  findGroup,
  type Orderer,
  type OrderGroup,
  ordersOfRoom,
  placeOrder,
  takePayment,
} from '../business/orders';
import { isStaff, type Session } from '../business/sessions';
import { Failure } from '../hosted/failure';
import { appOf, type Call } from '../server/call';
import { type Caller, callerOf, customerOf } from '../server/caller';
import type { Route } from '../server/route';
import type { State } from '../state';

export const orderingRoutes: Route[] = [
  ['POST', 'CLOUD', 'api/Order/Send', send],
  ['POST', 'CLOUD', 'api/Order/FetchLast/Fetch', fetchLast],
  ['POST', 'CLOUD', 'api/Order/OrderSuccessful', confirmPayment],
  ['POST', 'CLOUD', 'api/AppUser/Orders/Get', listOrders],
];

/** Takes an order. The client has tested all of it too, but anybody can write a request by hand. */
function send(call: Call): object {
  const { state, form } = call;
  const app = appOf(call);
  const caller = callerOf(call);
  if (!caller.customer && !caller.session) throw new Failure(401, 'Please sign in');
  const basket = form.record('articles');
  const { p, in_out } = form.record('ruleAuthObject');
  const passed = isRecord(p) ? p : {};
  const lines = basketEntries(basket).map(([, entry]) => orderLine(entry, caller.session));
  const articles: string[] = lines.map((line) => line.order_value);

  const faults = [...new Set(articles)].flatMap((id) => {
    const fault = articleFault(app, id);
    return fault ? [{ [id]: fault }] : [];
  });
  if (faults.length) return refusal(state, faults);
  const list = caller.session && in_out !== 'out' ? 'in' : 'out';
  if (!areRulesPassed(app, articles, form.text('offerId'), list, passed))
    throw new Failure(403, 'Order rules not passed');
  const orderer = ordererOf(call, caller, passed);
  if (isBlocked(app, customerData(state, orderer))) return refusal(state, [{ msg: 'Ordering is not possible' }]);
  if (!lines.length) return refusal(state, [{ msg: 'Your basket is empty' }]);

  const group = placeOrder(state, app, orderer, lines, basket.meta);
  if (!group.pendingPayment) mailConfirmation(state, group);
  return { result: 'ok', data: replyData(group) };
}

/** The client only shows the reason when there is an order number. */
function refusal({ next }: State, error: object[]): object {
  return { result: 'ok', data: { id_order_group: next.id_order_group++, error } };
}

/** What steps on the way to the basket may have added to an entry. */
const CHOICES = ['order_value3', 'order_resource', 'order_type', 'order_options', 'order_persons', 'order_ingredients'];

function orderLine(entry: BasketEntry | null, session?: Session): Row {
  const textOf = (name: string) => {
    const value = entry?.[name] ?? '';
    return typeof value === 'object' ? JSON.stringify(value) : String(value);
  };
  const price = entry && session && isStaff(session) ? forcedPriceOf(entry) : undefined;
  return {
    order_value: textOf('id_menu'),
    order_value2: Number(textOf('order_value2')) || 0,
    order_comment: textOf('order_comment'),
    ...Object.fromEntries(CHOICES.map((name) => [name, textOf(name)])),
    ...(price !== undefined && price >= 0 && { save_menu_price: price.toFixed(2) }),
  };
}

function ordererOf({ state, headers, ip, form }: Call, { customer = '', session }: Caller, passed: Row): Orderer {
  const person = session?.person;
  const isGuest = session && !isStaff(session);
  const { pay_card, ...others } = passed;
  const behind = session && isCustomer(state, form.text('firebaseUserId')) ? form.text('firebaseUserId') : '';
  return {
    customer: customer || behind,
    USERNAME: isGuest || !behind ? (person?.displayName ?? person?.username) : undefined,
    seat: isGuest ? person?.type : '',
    PLAYER_ID: form.text('PLAYER_ID') || undefined,
    origin: {
      LANGUAGE: headers['x-qk-lang'],
      timezone: headers['x-qk-tz'],
      IP_ORIGIN: ip,
      USER_AGENT: headers['user-agent'],
      DEVICE_ORIGIN: headers['x-kesto-bp'],
    },
    // A card that pays nothing would stand among the rules, and read as paid.
    RULEDATA: pay_card ? { ...passed, pay_card: paymentIn(passed) } : others,
  };
}

/** The credit that goes towards it, if any. What else a card form has handed over is none of our business. */
const paymentIn = ({ pay_card: { credit } }: Row): Row | true => (credit ? { credit } : true);

const replyData = ({ id_order_group, pendingPayment, rows }: OrderGroup): object => ({
  id_order_group,
  pendingPayment,
  id_orders: rows,
});

/** Temporary customers have no address. */
function mailConfirmation(state: State, { app, order_number, rows }: OrderGroup): void {
  const email = asText(userInfoOf(rows[0]).email ?? '');
  if (!email || isTemporaryAddress(email)) return;
  const due = rows.filter((row) => row.order_status && !isCancelled(row));
  const lines = due.map((row) => `${row.order_readable_name}  ${row.save_menu_price} ${app.currency}`);
  if (rows[0].order_tip) lines.push(`Tip  ${rows[0].order_tip.toFixed(2)} ${app.currency}`);
  const text = [`Thank you for your order ${order_number}.`, ...lines].join('\n');
  sendMail(state, { to: email, subject: `Your order at ${app.qk_app_name}`, text });
}

/** Only the groups of this app, oldest first. */
function ownOrders(call: Call): OrderGroup[] {
  const customer = customerOf(call);
  return call.state.orders.filter((group) => group.customer === customer && group.app === call.app);
}

/** A checked-in guest asks with the tokens of their session, and has the orders of their room. */
function listOrders(call: Call): object {
  const { session } = callerOf(call);
  const groups = session && !isStaff(session) ? ordersOfRoom(call.state, session) : ownOrders(call);
  return { orders: groups.flatMap(({ rows }) => rows) };
}

/** A client whose order got no answer asks whether it has arrived. */
function fetchLast(call: Call): object {
  const last = ownOrders(call).at(-1);
  return last ? { success: replyData(last) } : {};
}

/** Guests write how much goes towards an order, which may be more than it costs. */
function spendCredit({ customers }: State, { customer, rows: [row] }: OrderGroup): void {
  const record = own(customers, customer);
  const used = Math.min(Number(userInfoOf(row).RULEDATA?.pay_card?.credit) || 0, row.order_paid);
  if (record?.credit && used > 0) record.credit = Math.max(Number(record.credit) - used, 0).toFixed(2);
}

/** A payment plug-in says that an order is paid. */
function confirmPayment(call: Call): object {
  const customer = callerOf(call).session ? '' : customerOf(call);
  const group = findGroup(call.state, appOf(call), call.form.text('id'));
  if (customer && customer !== group.customer) throw new Failure(403, 'This is the order of somebody else');
  if (group.pendingPayment) {
    takePayment(call.state, group);
    spendCredit(call.state, group);
    mailConfirmation(call.state, group);
  }
  return {};
}
