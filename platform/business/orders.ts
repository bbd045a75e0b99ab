import { now } from '../../src/pure/now';
import { commentsIn, isCancelled, isComment, isLine, isSettled, userInfoOf } from '../../src/pure/rows/order';
import { sameId } from '../../src/pure/same-id';
import type { Comment } from '../../src/types/orders';
import { Failure } from '../hosted/failure';
import type { State } from '../state';
import type { App } from './apps';
import type { Row } from './content';
import { pathOf, profileOf, signInData } from './customers';
import { asKey } from './names';
import { chargeFor, rounding, tipIn } from './prices';
import { bookSales, followOrder, markPaid, paidAtTill } from './sales';
import type { Session } from './sessions';
import { newStamp } from './stamp';

/** What was ordered in one go. Its rows are what stations and customers get to see. */
export interface OrderGroup {
  id_order_group: number;
  order_number: string;
  app: App;
  /** The uid of the customer; empty when a checked-in guest ordered. */
  customer: string;
  rows: Row[];
  /** What plug-ins have added to the basket, such as a tip. */
  meta: Row;
  pendingPayment: boolean;
  /** Set once a station has dealt with the whole group. */
  status?: string | null;
  /** What its customer was told when all was finished. */
  lastWord?: string;
  /** The stamp of its last change. */
  changed?: number;
}

/** Who orders, from where, and with which rules passed. */
export interface Orderer {
  customer: string;
  /** Of a checked-in guest, who has no profile. */
  USERNAME?: string;
  seat?: string;
  PLAYER_ID?: string;
  /** When, if not now. */
  order_time?: number;
  /** `LANGUAGE`, `timezone`, `IP_ORIGIN`, `USER_AGENT`, `DEVICE_ORIGIN`; else what the customer's record holds. */
  origin?: Row;
  RULEDATA?: Row;
}

/** Stores an order under the next numbers. Each entry names at least its article, as `order_value`. */
export function placeOrder(state: State, app: App, orderer: Orderer, entries: Row[], meta: Row = {}): OrderGroup {
  const { next } = state;
  const ids = { id_order_group: next.id_order_group++, order_number: `A-${next.order_number++}` };
  const rows = entries.map((entry) => ({ id_order: next.id_order++, ...entry }));
  const group = addOrder(state, app, ids, orderer, rows, meta);
  bookSales(group);
  return group;
}

type Ids = Pick<OrderGroup, 'id_order_group' | 'order_number'>;

export function addOrder(
  state: State,
  app: App,
  ids: Ids,
  orderer: Orderer,
  entries: Row[],
  meta: Row = {},
): OrderGroup {
  const { customer, seat = '', PLAYER_ID = 'USER_PLAYER_ID', order_time = now(), RULEDATA = {} } = orderer;
  const info = customerData(state, orderer);
  const pendingPayment = !!RULEDATA.pay_card;
  const person = {
    USERNAME: info.displayName,
    seat,
    COUNTRY: info.COUNTRY,
    PLAYER_ID,
    USER_INFO: JSON.stringify(info),
  };
  const round = rounding();
  const rows = entries.map((entry) => ({
    ...ids,
    ...orderLine(app, entry, info.displayName, round),
    ...person,
    order_time,
    ...(app.plugins.includes('tips') && tipIn(meta)), // no guest sees it without
    ...(pendingPayment && { order_payment_open: 1 }),
  }));
  const group = { ...ids, app, customer, rows, meta, pendingPayment };
  state.orders.push(group);
  announce(state, group);
  return group;
}

/** All that a station gets to know of the person. */
export function customerData(state: State, { customer, USERNAME, RULEDATA, ...orderer }: Orderer): Row {
  const known = customer ? { ...signInData(state, customer), ...profileOf(state, customer) } : {};
  const { country = '', PLAYER_ID, segments, params, ...profile } = known as Row;
  const displayName = USERNAME ?? profile.displayName ?? '';
  const origin = orderer.origin ?? state.customers[customer]?.origin;
  return { ...profile, fb_uid: customer, displayName, COUNTRY: country, ...origin, RULEDATA };
}

/** A check-in request names no article. The row of one that is gone brings what was kept of it. */
const WITHOUT_ARTICLE = { id_menu_cart: 0, order_readable_name: '', article_type: 'request', save_menu_price: 0 };

/** All staff read the same one: in English if there is any, else as the business writes. */
function nameOf(article: Row, { content, settings }: App): string {
  const texts: Row = content.locales[article.menu_name] ?? {};
  return [texts.en, texts[settings.qk_startLang], ...Object.values(texts)].find(Boolean) ?? '';
}

/** What is known of the article is kept as it was at order time. */
function orderLine(app: App, entry: Row, author: string, round: (price: number) => string): Row {
  const article = app.content.articles[entry.order_value];
  const known = article && {
    id_menu_cart: article.id_menu_cart,
    order_readable_name: nameOf(article, app),
    article_type: article.article_type,
    save_menu_price: entry.save_menu_price ?? round(chargeFor(article, entry.order_ingredients)),
  };
  return {
    order_status: 'sent',
    order_value2: 0,
    order_articles_groups_parent_id: 0,
    ...(known ?? WITHOUT_ARTICLE),
    ...entry,
    order_comment: commentList(entry.order_comment, author),
  };
}

/**
 * Comments are a list of author, text, time and kind. Those that come with an order are the guest's, as plain text or as
 * a plug-in's list. Anybody can type such a list too, so it doesn't say who has written it.
 */
function commentList(comment: unknown, author: string): string {
  if (!comment || comment === '[]') return '';
  const list = commentsIn(comment);
  const isList = list.length > 0 && list.every((entry) => isComment(entry) && typeof entry[1] === 'string');
  const written = isList ? (list as Comment[]) : [['', comment, Math.floor(Date.now() / 1000)]];
  return JSON.stringify(written.map(([, text, time]) => [author, text, time, 1]));
}

export function findGroup({ orders }: State, app: App, id: unknown): OrderGroup {
  const group = orders.find((other) => other.app === app && sameId(other.id_order_group, id));
  if (!group) throw new Failure(404, 'Unknown order');
  return group;
}

/** Nobody finishes rows that are no lines of their own. */
export const isProcessed = ({ status, rows }: Pick<OrderGroup, 'status' | 'rows'>): boolean =>
  isSettled({ order_status: status }) || rows.filter(isLine).every(isSettled);

/** Sets the status of single rows, and returns those that are there. */
export function setStatus(state: State, ids: unknown[], status: string | null): Row[] {
  const wanted = new Set(ids.map(String));
  const isWanted = (row: Row) => wanted.has(String(row.id_order));
  const groups = state.orders.filter(({ rows }) => rows.some(isWanted));
  const changed = groups.flatMap(({ rows }) => rows.filter(isWanted));
  for (const row of changed) row.order_status = status;
  for (const group of groups) {
    // A row that is taken up again opens its group.
    if (!isSettled({ order_status: status })) group.status = group.lastWord = undefined;
    announce(state, group);
  }
  return changed;
}

/** A card has paid. */
export function takePayment(state: State, group: OrderGroup): void {
  const due = group.rows.filter((row) => row.order_status && !isCancelled(row));
  const order_paid = due.reduce((sum, row) => sum + Number(row.save_menu_price), due[0]?.order_tip ?? 0);
  group.pendingPayment = false;
  showPaid(group, order_paid);
  markPaid(group);
  announce(state, group);
}

/** Staff have ticked a sale as paid, or have taken that back. */
export function followTill(state: State, app: App, groupId: unknown): void {
  const group = state.orders.find((other) => other.app === app && sameId(other.id_order_group, groupId));
  if (group) announce(state, group);
}

function showPaid({ pendingPayment, rows }: OrderGroup, order_paid: number | undefined): void {
  for (const row of rows) {
    delete row.order_payment_open;
    delete row.order_paid;
    if (order_paid !== undefined) row.order_paid = order_paid;
    else if (pendingPayment) row.order_payment_open = 1;
  }
}

/** What a guest has ordered in their room. Others have lived there before. */
export function ordersOfRoom({ orders }: State, { app, person }: Session): OrderGroup[] {
  const isOwn = ({ seat, USERNAME }: Row) =>
    seat === person.type && USERNAME === (person.displayName ?? person.username);
  return orders.filter((group) => group.app === app && group.rows.some(isOwn));
}

/** Gives the orders of one customer to another. */
export function moveOrders(state: State, app: App, from: string, to: string): void {
  for (const group of state.orders.filter(({ customer }) => customer === from)) {
    group.customer = to;
    for (const row of group.rows) row.USER_INFO = JSON.stringify({ ...userInfoOf(row), fb_uid: to });
    announce(state, group);
  }
  state.hosted.database.write(`${treePath(state, app, to)}/changed`, newStamp());
}

/** Where a customer's app looks for the orders, and for the stamp that says that they have changed. */
const treePath = (state: State, { settings }: App, customer: string): string =>
  `${pathOf(state, customer, 'orders')}/apps/${asKey(settings.fqdn)}/0/orders`;

/** Whatever changes in an order, its sales, its customer and every station of the app learn of it here. */
export function announce(state: State, group: OrderGroup): void {
  const { app, customer, id_order_group, rows } = group;
  group.changed = newStamp();
  app.orderChanges++;
  followOrder(group);
  // Staff may take back what they have ticked or cancelled. What a card has paid stays so.
  const isPaidByCard = !group.pendingPayment && userInfoOf(rows[0]).RULEDATA?.pay_card;
  if (!isPaidByCard) showPaid(group, paidAtTill(group));
  const values = stationSignals(app);
  if (customer) {
    const tree = treePath(state, app, customer);
    Object.assign(values, { [`${tree}/changed`]: newStamp(), [`${tree}/id_order_group`]: id_order_group });
    for (const row of rows) values[`${tree}/${row.id_menu_cart}/${id_order_group}/${row.id_order}`] = row;
  }
  state.hosted.database.update(values);
}

/** What has each station of the app fetch its orders, once it is written. */
export function stationSignals({ stations, settings }: App): Row {
  const paths = Object.keys(stations).map((station) => `station_sync/${asKey(settings.fqdn)}/${station}`);
  return Object.fromEntries(paths.map((path) => [path, { ts: newStamp() }]));
}
