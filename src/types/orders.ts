import type { OrderStatus } from '../pure/rows/order-status';
import type { Id } from './content';

/** One article in the basket. There is no quantity: equal entries make one line. */
export interface BasketEntry {
  /** Unix seconds of its making. */
  _cd: number;
  id_menu: Id;
  order_comment: string;
  /** The wished time in Unix seconds, if any. */
  order_value2: number | string;
  order_value3: string;
  order_resource: string;
  order_type: string;
  order_options: string;
  order_persons?: number | string;
  /** Replaces the computed price. */
  force_price?: number | string;
  /** What the article steps of plug-ins have stored under their keys. */
  [step: string]: any;
}

/** The chosen articles of one offer by order id. */
export interface OfferBasket {
  [orderId: string]: BasketEntry;
  /** Values that plug-ins keep beside them, such as a tip. */
  meta?: any;
}

/** The baskets of all offers, by offer id. A station keeps those of its guests here, each as a member `articles`. */
export type Basket = Record<Id, OfferBasket>;

/** Who wrote it, what, when in Unix seconds, and its kind. */
export type Comment = [author: string, text: string, time: number, kind: number | string];

/** One ordered article as the platform keeps it. */
export interface OrderRow {
  id_order: Id;
  id_order_group: Id;
  order_number: string;
  order_status: OrderStatus | null;
  /** Article id, or `auth` for a guest who asks to check in. */
  order_value: Id;
  order_value2: number | string;
  order_comment: string;
  order_readable_name: string;
  /** Unit price at order time. */
  save_menu_price: number | string;
  /** The row that this one belongs to, or 0. */
  order_articles_groups_parent_id: Id;
  id_menu_cart: Id;
  article_type: string;
  USERNAME: string;
  seat: string;
  COUNTRY: string;
  PLAYER_ID: string;
  /** JSON text: who ordered, and the order rules that were passed. */
  USER_INFO: string;
  /** The app that it was ordered in, as `getFqdn(true)` names it. Customers' apps put it in. */
  _host?: string;
}

/** Ordered articles by offer id, then by order group, then by order id. */
export type Orders = Record<Id, Record<Id, Record<Id, OrderRow>>>;

/** What the platform says of a sent order. */
export interface OrderReply {
  id_order_group?: Id;
  id_orders?: OrderRow[];
  /** A payment plug-in has to take over. */
  pendingPayment?: boolean;
  error?: unknown;
}

/** Order rules that together let an order through: their settings by rule key. */
export type RuleAlternative = Record<string, unknown>;

/** The alternatives of an offer, by their number. */
export type RuleList = (RuleAlternative | null)[] | Record<string, RuleAlternative | null>;

/** What each passed rule has handed over, or true, by its name. It goes to the servers, and to staff. */
export type Passed = Record<string, unknown>;

/** What was passed, the numbers of the alternatives still in play, and their list. Empty where no rule applies. */
export interface RuleAuthObject {
  p?: Passed;
  s?: Id[] | null;
  in_out?: string;
}
