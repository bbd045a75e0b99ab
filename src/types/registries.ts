import type { Unset } from '../pure/nothing';
import type { ContentEntity, Id, Text } from './content';
import type { Basket, BasketEntry, OfferBasket, OrderReply, OrderRow, Passed, RuleList } from './orders';

type ByKey<Entry> = Record<string, Entry>;
type Next = () => void;
type Condition = () => unknown;

/** What a registered function of a plug-in gets and gives is settled between it and its caller. */
type Named = { fn: (args?: any) => any; args?: unknown };

/**
 * The tables through which plug-ins extend the app, as `window.$KESTO_...`. One that nobody has filled is missing.
 * Keyed tables are walked in the order of first registration.
 */
export interface Registries {
  // Shared between plug-ins and app
  /** By plug-in, then by name. */
  $KESTO_REGISTER_FUNCTION: ByKey<ByKey<Named>>;
  /** Records that travel with every request and are merged back from its reply. */
  $KESTO_GLOBALS: ByKey<Record<string, any>>;
  /** By group, then by name. */
  $KESTO_REGISTER_VARIABLE: ByKey<ByKey<unknown>>;
  $KESTO_GLOBAL_INTERVALS: ByKey<number>;
  /** What an expression of a custom module may do with its value. Plug-ins write into it themselves. */
  KestovaEngineDataActions: ByKey<{ fn: (value: any) => unknown }>;
  /** By type of cell: fills a designed element with a value itself, unless it returns false. */
  KestovaEngineFormTypeModifications: ByKey<{ get?: (element: JQuery, value: any, column: any) => unknown }>;
  /** Further row buttons of the dialog that shows one order. */
  $KESTO_REGISTER_SALES_BUTTON: ByKey<RowButton>;
  /** Hides that dialog's own buttons. */
  no_buttons: boolean;
  /** Further types of flows. They are read once, when the first workflow plays. */
  $KESTO_REGISTER_QE_WORKFLOW: ByKey<FlowType>;
  /** Further kinds of elements in designed views. */
  $KESTO_REGISTER_QE_HTMLGENERATOR_ELEMENT: ByKey<
    (
      element: JQuery,
      id: string,
      args: any,
      viewLink: string,
      container: JQuery,
      onLoaded: (then: Next) => void,
    ) => void
  >;
  /** The kinds of elements that hold rows. Without them a click in a row knows no row. */
  $KESTO_REGISTER_QF_HTMLGENERATOR_MODULEID_GETTER: string[];

  // Moments of the start
  /** Run once each, at the next display of content. */
  $KESTO_REGISTER_CONTENT_READY: (() => void)[];
  $KESTO_REGISTER_CONTENT_READY_PERSISTENT: (() => void)[];
  $KESTO_REGISTER_DEVICE_READY: (() => void)[];
  /** A plug-in sets it to have later device hooks run at once. */
  $KESTO_DEVICE_IS_READY: boolean;
  $KESTO_REGISTER_ON_FIRST_CONTENT_SHOWN: ByKey<() => void>;
  /**
   * 1 asks for the parameter to be set; without a match the callback always gets its value. Anybody can write a link:
   * escape it before it becomes markup.
   */
  $KESTO_REGISTER_URI_PARAMETER: ByKey<{ match?: unknown; callback: (value?: any) => void }>;
  /** Whether new content may be fetched now. */
  $KESTO_REGISTER_POLL_DEPENDENCY: () => boolean;
  $KESTO_REGISTER_STATION_LOGIN: ByKey<() => void>;
  /** By a part of the scanned code. A returned record with a `type` saves the scan. */
  $KESTO_REGISTER_QRCODE_UNIQUE_IDENTIFIER: ByKey<(code: string, save: (...args: any[]) => void) => any>;

  // Content and screens
  $KESTO_REGISTER_ENTITY: ByKey<ContentEntity>;
  /**
   * By scope, template and key; the element that an extension returns goes on to the next one. For guests ("mobile") the
   * templates are "article", "category", "basketItem", "bars", "headers" and the kinds of elements that plug-ins bring;
   * at a "station" they are "requests", an order's line, and "requests-end".
   */
  $KESTO_EXTEND_TEMPLATES: ByKey<ByKey<ByKey<(element: any, opts: any, data?: any) => any>>>;
  $KESTO_EXTEND_TEMPLATES_CONDITION: ByKey<ByKey<ByKey<Condition>>>;
  $KESTO_EXTEND_TEMPLATES_EXCLUDED_SOURCES: ByKey<ByKey<ByKey<unknown[]>>>;
  /** Buttons among the articles, by the name that the owner writes into their short description. */
  $KESTO_REGISTER_BUTTON_FUNCTION: ByKey<(articleId: Id) => void>;
  /** Gets the button's view, and may change or hide it. */
  $KESTO_REGISTER_BUTTON_FUNCTION_CONDITION: ByKey<(view: any) => void>;
  $KESTO_REGISTER_CUSTOM_COLOR: ByKey<CustomColor>;
  $KESTO_UNREGISTER_CATEGORY_PLAY: ByKey<true>;
  $KESTO_UNREGISTER_FONT: ByKey<true>;
  $KESTO_REGISTER_BOTTOM_BAR_HOME_COUNTER: ByKey<{ fn: () => unknown; condition?: Condition }>;
  $KESTO_REGISTER_LOADING_INDICATOR: ByKey<{ showFunction(options?: string): any }>;
  $KESTO_REGISTER_MENU_CLICK: ByKey<(...args: any[]) => void>;
  $KESTO_REGISTER_SEARCH_BAR_EXCLUDE: string[];

  // Forms and tables
  $KESTO_REGISTER_FORM_TYPES: ByKey<{
    form_type: (form: any) => any;
    form_collect: (form: any) => any;
    KestovaEngineObject: unknown;
  }>;
  $KESTO_REGISTER_FORM_VALIDATION: ByKey<{ validate: (definition: any, value: any) => boolean; text: Text }>;
  $KESTO_REGISTER_QABLE_TYPE: ByKey<CellFormatter | undefined>;
  /** The kinds of content, by table and then by type. Plug-ins write into it themselves. */
  $KESTO_ELEMENT_TYPES: ByKey<ByKey<Record<string, any>>>;
  /** By an article's type: how a table names it. Plug-ins write into it themselves. */
  $KESTO_REGISTER_ARTICLE_BEST_DATA: ByKey<(article: any, id: Id) => any>;
  $KESTO_REGISTER_QABLE_STATISTIC: ByKey<{
    title: Text;
    color: string;
    backgroundColor: string;
    icon: string;
    format?: 'price' | ((value: any) => unknown);
  }>;
  /** Whether forms show the names of their columns. */
  $KESTO_ENABLE_USER_DEBUG_MODE: true;

  // Basket
  $KESTO_REGISTER_MOBILE_ARTICLE_STEP: ByKey<ArticleStep>;
  /** An amount that is added to the price of the entry. It is only for show: the servers must charge the same. */
  $KESTO_EXTEND_ITEM_PRICE_CALCULATOR: ByKey<(entry: BasketEntry) => number | string>;
  /** By the key of the basket's `meta` value that the function prices, which is for show too. */
  $KESTO_EXTEND_BASKET_META_PRICE_CALCULATOR: ByKey<(meta: any) => number | string>;
  /** `orderButton.v` has the flags: `disabled` switches the button off, `disabledByPlugin` only greys it. */
  $KESTO_EXTEND_BASKET_POPUP: ByKey<(area: JQuery, redisplay: () => void, orderButton: any) => void>;
  /** Each must call `next`, or the basket doesn't open. */
  $KESTO_REGISTER_ON_BASKET_CLICK: ByKey<(next: Next, retry: () => void) => void>;
  /** Each must call `next`, or the basket is not stored. */
  $KESTO_REGISTER_ON_BASKET_ADD_FUNCTION: ((orderId: string, articleId: Id, next: Next) => void)[];

  // Sending an order
  /** Each must call `next`, or the order is not sent. */
  $KESTO_REGISTER_ORDER_BASKET_FUNCTION: ByKey<
    (basket: Basket, next: Next, isRequestOrBooking: boolean, offerId: Id) => void
  >;
  $KESTO_REGISTER_ORDER_SENDING_MESSAGE: ByKey<{ condition: OrderCondition; title: Text; icon: string }>;
  $KESTO_REGISTER_ORDER_SENT_MESSAGE: ByKey<{
    condition: OrderCondition;
    title: Text;
    icon: string;
    color?: string;
    priority?: number;
  }>;
  /** Takes the place of the thank-you message, unless the condition returns anything but false, 0 or "". */
  $KESTO_ORDER_MESSAGE: (reply: OrderReply, isSuccess: boolean) => void;
  $KESTO_ORDER_MESSAGE_DISABLE_CONDITION: Condition;
  /** An element `order-payment` of its dialog gets what the guest must read before paying, such as a new price. */
  $KESTO_REGISTER_ON_PENDING_PAYMENT: PendingPayment;
  /** By the error that the platform names. */
  $KESTO_REGISTER_ORDER_CATCHABLE_ERROR: ByKey<
    (articles: OfferBasket, retry: (articles?: OfferBasket) => void, value: string) => void
  >;
  $KESTO_REGISTER_ON_ORDER_SENT: ByKey<(reply: OrderReply) => void>;
  /** Each runs for one order and is then deleted. */
  $KESTO_REGISTER_ON_NEXT_ORDER_CALLBACK: ByKey<(reply: OrderReply, articles: string) => void>;
  $KESTO_REGISTER_ON_ORDERS_CHANGED: ByKey<(orderGroupId: Id) => void>;
  /** By attribute, then by id. */
  $KESTO_REGISTER_ORDER_USER_DATA_CHANGE: ByKey<ByKey<(...args: any[]) => void>>;

  // Order rules and payment
  $KESTO_REGISTER_ORDER_RULE: ByKey<OrderRule>;
  /** Replaces an offer's order rules. */
  $KESTO_REGISTER_ORDER_RULE_MODIFICATION: ByKey<{ fn: () => Record<string, any>; condition?: Condition }>;
  $KESTO_REGISTER_ORDER_PAYMENT_RULE: ByKey<{ payments: boolean; shortName: string }>;
  $KESTO_REGISTER_CREDIT_CARD_METHOD: ByKey<{
    provider: Text;
    creditCardForm: boolean;
    fn: (card: any, done: () => void) => void;
  }>;
  $KESTO_REGISTER_PAYMENT_PHYSICAL_FLOW: ByKey<(...args: any[]) => void>;

  // Accounts
  $KESTO_EXTEND_PROFILE_PAGE: ByKey<ProfileEntry>;
  $KESTO_REGISTER_LOGIN_ACTION: ByKey<(container: JQuery, steps: any) => void>;
  $KESTO_REGISTER_SOCIAL_AUTH: ByKey<SocialProvider>;
  $KESTO_REGISTER_OWN_REGISTER_FORM: ByKey<{ fn: (dialog: JQuery, container: JQuery) => void; condition: Condition }>;
  /** A button in the block needs `type="button"`, as in every form: others register the guest. */
  $KESTO_REGISTER_BOTTOM_BAR_REGISTER_FORM: ByKey<{
    fn: (block: JQuery) => void;
    collectFn: (block: JQuery) => unknown;
  }>;
  $KESTO_REGISTER_BOTTOM_BAR_AFTER_REGISTER_ACTION: ByKey<() => void>;
  /** Exactly false forbids the customer to edit the profile. */
  $KESTO_REGISTER_EDIT_PROFILE_CONDITION: ByKey<Condition>;
  /** By plug-in, then by action. */
  $KESTO_LISTEN_ON_MESSAGE: ByKey<ByKey<(value: any) => void>>;

  // Station
  /** Draws the value of a passed order rule, or of a member of the customer's data. */
  $KESTO_REGISTER_STATION_RULE_DISPLAY: ByKey<
    (value: any, data: any, order: OrderRow, container: JQuery, newIconText: any, newRow: any) => void
  >;
  $KESTO_REGISTER_STATION_SETTINGS_BUTTON: ByKey<MenuBox>;
  $KESTO_REGISTER_STATION_ORDER_NEXT_BUTTON: ByKey<OrderButton>;
  $KESTO_REGISTER_STATION_ON_LOAD_ORDER: ByKey<
    (orders: any, groupId: Id, container: JQuery, newRow: any, rerender: () => void, cancelSteps: any[]) => void
  >;
  $KESTO_REGISTER_STATION_WORKFLOW_CALLBACK: ByKey<(context: Record<string, any>, ...values: string[]) => void>;
  $KESTO_REGISTER_AUTO_UPDATE: true;
  $KESTO_REGISTER_AUTO_UPDATE_FUNCTION: Condition;

  // The station's closing of a day, which is a plug-in itself
  $KESTO_REGISTER_DAY_END_CLOSING_ENTITY: ByKey<{ title: Text; getName: (...args: any[]) => string }>;
  $KESTO_REGISTER_DAY_END_CLOSING_FILTERS: ByKey<any>;
  $KESTO_REGISTER_DAY_END_CLOSING_ACTIONS: ByKey<{
    btnClass: string;
    btnTitle: Text;
    btnIcon: string;
    condition: (...args: any[]) => unknown;
    clickFunction: (...args: any[]) => void;
  }>;
  $KESTO_REGISTER_DAY_END_CLOSING_CONTENT: ByKey<(...args: any[]) => any>;
  $KESTO_REGISTER_DAY_END_CLOSING_PRINT_TASK: ByKey<(...args: any[]) => any>;
}

type OrderCondition = (articles: OfferBasket) => boolean;

/** Something that a guest settles while an article is added. It is done once the entry holds a value under its key. */
export interface ArticleStep {
  fn: (articleId: Id, next: Next, userId?: string) => void;
  /** Article types that have the step; all when missing. */
  types?: string[];
}

/** Something that a guest has to do or to tell before an order is sent. */
export interface OrderRule {
  /** The rule is a way to pay. */
  buyable: boolean;
  title: Text;
  text: Text;
  btnClass: string;
  icon: Text;
  fn: (...args: any[]) => void;
  /** "hide" hides its button; any answer but false or none passes it at once. */
  onLoad?: ((...args: any[]) => unknown) | Unset;
  modify?: ((button: JQuery) => void) | Unset;
  /** False, 0 or "" keep it from being offered. */
  condition?: ((rules: RuleList, total: string, key: string, passed: Passed) => unknown) | Unset;
}

export type PendingPayment = (
  reply: OrderReply,
  basket: Record<string, OfferBasket>,
  showMessage: (isSuccess: boolean) => void,
) => void;

/** A service of others by which customers sign in. */
export interface SocialProvider {
  /** What the hosted service's client calls it. */
  provider: string;
  icon: string;
  /** The class of a button's colour. */
  color: string;
  condition?: Condition;
  /** Takes the place of the sign-in by redirect. */
  click?: () => void;
}

/** A row of the customer's profile page. */
export interface ProfileEntry {
  title: Text;
  icon: string;
  image: string;
  clickFunction: (row: JQuery) => void;
  condition?: Condition;
  onLoad?: () => void;
}

/** A setting of the app that gives style rules their value. */
export interface CustomColor {
  key: string | string[];
  mobileSelectors: string | string[];
  adminSelectors?: string | string[];
  /** A property, or a property and its value behind a colon, with `{val}` in place of the setting. */
  cssAttributes: string | string[];
  important?: boolean;
}

export interface MenuBox {
  icon: string;
  title: Text;
  text: Text;
  clickable?: boolean;
  click: () => void;
}

/** A button beside an open order. `assigned` holds the rows that this station may act on, cancelled ones too. */
export interface OrderButton {
  button(assigned: ByKey<OrderRow>, firstOrder: OrderRow, rerender: () => void, cancelSteps: any[]): JQuery;
  condition?(assigned: ByKey<OrderRow>, firstOrder: OrderRow, firstArticle: Record<string, any>): unknown;
  /** It shows only when the first article is of one of these. */
  article_types?: string[];
  /** It stands below the others. */
  bottom?: unknown;
}
