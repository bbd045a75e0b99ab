import { isOn } from '../../pure/flag';
import { isUnset, type Unset } from '../../pure/nothing';
import { byKey, registry, toList } from '../../pure/registry';
import type { ContentEntity, Id } from '../../types/content';
import type { ArticleStep, PendingPayment, Registries } from '../../types/registries';

const registerSentMessage = byKey(
  '$KESTO_REGISTER_ORDER_SENT_MESSAGE',
  'condition',
  'title',
  'icon',
  'color',
  'priority',
);

/**
 * The functions through which plug-ins extend content, orders, accounts and the station. Each stores what it is given
 * as it is; what the entries of a registry mean stands with its type.
 */
export const registrations = {
  // Start
  kesto_register_station_login: byKey('$KESTO_REGISTER_STATION_LOGIN'),
  kesto_register_qrcode_unique_identifier: byKey('$KESTO_REGISTER_QRCODE_UNIQUE_IDENTIFIER'),
  kesto_register_uri_parameter(names: string | string[], match: unknown, callback: (value?: any) => void): void {
    registry('$KESTO_REGISTER_URI_PARAMETER')[String(names)] = { match, callback };
  },
  /** Without a function the earlier one stays. */
  kesto_register_poll_dependency(fn?: () => boolean): void {
    if (fn) window.$KESTO_REGISTER_POLL_DEPENDENCY = fn;
  },

  // Content and screens
  kesto_register_entity(
    scope: string,
    entity?: string,
    alias?: string,
    condition?: ContentEntity['condition'] | Unset,
    callback?: ContentEntity['callback'] | Unset,
    notJson?: unknown,
  ): void {
    const entry = { alias, scope: scope || 'localCache', entity, condition, callback, not_json: isOn(notJson) };
    registry('$KESTO_REGISTER_ENTITY')[`${scope}$$${entity}$$${alias}`] = entry;
  },
  /** Runs at once when content is there already. */
  kesto_register_on_first_content_shown(key: string, fn: () => void): void {
    if (globalThis.$ContentIsShown === true) fn();
    else registry('$KESTO_REGISTER_ON_FIRST_CONTENT_SHOWN')[key] = fn;
  },
  kesto_register_menu_click: byKey('$KESTO_REGISTER_MENU_CLICK'),
  kesto_register_search_bar_exclude: toList('$KESTO_REGISTER_SEARCH_BAR_EXCLUDE'),

  // Basket
  /** The app itself only asks for the steps of the platform "mobile_article". */
  kesto_register_article_step(platform: string, key: string, fn: ArticleStep['fn'], types?: string[]): void {
    registry(`$KESTO_REGISTER_${platform.toUpperCase()}_STEP`)[key] = { fn, types };
  },
  kesto_extend_item_price_calculator: byKey('$KESTO_EXTEND_ITEM_PRICE_CALCULATOR'),
  kesto_extend_basket_meta_price_calculator: byKey('$KESTO_EXTEND_BASKET_META_PRICE_CALCULATOR'),
  kesto_extend_basket_popup: byKey('$KESTO_EXTEND_BASKET_POPUP'),
  kesto_register_on_basket_click: byKey('$KESTO_REGISTER_ON_BASKET_CLICK'),
  kesto_register_on_basket_add_function: toList('$KESTO_REGISTER_ON_BASKET_ADD_FUNCTION'),

  // Sending an order
  kesto_register_order_basket_function: byKey('$KESTO_REGISTER_ORDER_BASKET_FUNCTION'),
  kesto_register_order_sending_message: byKey('$KESTO_REGISTER_ORDER_SENDING_MESSAGE', 'condition', 'title', 'icon'),
  /** Of several messages the one with the highest priority shows. */
  kesto_register_order_sent_message(
    ...[name, condition, title, icon, color, priority]: Parameters<typeof registerSentMessage>
  ): void {
    registerSentMessage(name, condition, title, icon, color, isUnset(priority) ? 1 : priority);
  },
  kesto_register_order_message(
    fn: Registries['$KESTO_ORDER_MESSAGE'],
    disableCondition?: Registries['$KESTO_ORDER_MESSAGE_DISABLE_CONDITION'],
  ): void {
    window.$KESTO_ORDER_MESSAGE = fn;
    window.$KESTO_ORDER_MESSAGE_DISABLE_CONDITION = disableCondition;
  },
  kesto_register_order_catchable_error(
    errorId: Id,
    fn: Registries['$KESTO_REGISTER_ORDER_CATCHABLE_ERROR'][string],
  ): void {
    registry('$KESTO_REGISTER_ORDER_CATCHABLE_ERROR')[`catchable_error_${errorId}`] = fn;
  },
  kesto_register_on_order_sent: byKey('$KESTO_REGISTER_ON_ORDER_SENT'),
  kesto_register_on_next_order_callback: byKey('$KESTO_REGISTER_ON_NEXT_ORDER_CALLBACK'),
  kesto_register_on_orders_changed: byKey('$KESTO_REGISTER_ON_ORDERS_CHANGED'),
  kesto_register_order_user_data_change(id: string, attribute: string, fn: (...args: any[]) => void): void {
    registry('$KESTO_REGISTER_ORDER_USER_DATA_CHANGE', attribute)[id] = fn;
  },

  // Order rules and payment
  kesto_register_order_rule: byKey(
    '$KESTO_REGISTER_ORDER_RULE',
    'buyable',
    'title',
    'text',
    'btnClass',
    'icon',
    'fn',
    'onLoad',
    'modify',
    'condition',
  ),
  kesto_register_order_rule_modification: byKey('$KESTO_REGISTER_ORDER_RULE_MODIFICATION', 'fn', 'condition'),
  kesto_register_order_payment_rule(name: string, isStoredInPayments: unknown, shortName: string): void {
    registry('$KESTO_REGISTER_ORDER_PAYMENT_RULE')[name] = { payments: isOn(isStoredInPayments), shortName };
  },
  kesto_register_credit_card_method: byKey('$KESTO_REGISTER_CREDIT_CARD_METHOD', 'provider', 'creditCardForm', 'fn'),
  kesto_register_payment_physical_flow: byKey('$KESTO_REGISTER_PAYMENT_PHYSICAL_FLOW'),
  /** Serves the next order that waits for its payment, and only that one. */
  kesto_register_on_pending_payment(fn: PendingPayment): void {
    window.$KESTO_REGISTER_ON_PENDING_PAYMENT = fn;
  },
  kesto_call_on_pending_payment(...args: Parameters<PendingPayment>): void {
    try {
      window.$KESTO_REGISTER_ON_PENDING_PAYMENT?.(...args);
    } finally {
      delete window.$KESTO_REGISTER_ON_PENDING_PAYMENT;
    }
  },

  // Accounts
  kesto_register_login_action: byKey('$KESTO_REGISTER_LOGIN_ACTION'),
  kesto_register_own_register_form: byKey('$KESTO_REGISTER_OWN_REGISTER_FORM', 'fn', 'condition'),
  kesto_register_bottom_bar_register_form: byKey('$KESTO_REGISTER_BOTTOM_BAR_REGISTER_FORM', 'fn', 'collectFn'),
  kesto_register_bottom_bar_after_register_action: byKey('$KESTO_REGISTER_BOTTOM_BAR_AFTER_REGISTER_ACTION'),
  kesto_register_edit_profile_condition: byKey('$KESTO_REGISTER_EDIT_PROFILE_CONDITION'),

  // Station
  kesto_register_station_rule_display: byKey('$KESTO_REGISTER_STATION_RULE_DISPLAY'),
  kesto_register_station_settings_button: byKey('$KESTO_REGISTER_STATION_SETTINGS_BUTTON'),
  kesto_register_station_on_load_order: byKey('$KESTO_REGISTER_STATION_ON_LOAD_ORDER'),
  kesto_register_station_workflow_callback: byKey('$KESTO_REGISTER_STATION_WORKFLOW_CALLBACK'),
  /** The side menu shows the link to whoever holds the permission. */
  kesto_register_station_sidebar_link(permission: string, values: { link: string; icon: string }): void {
    vrel.platforms.station.permissions[permission] = values;
  },
  kesto_register_auto_update_station(fn?: () => unknown): void {
    window.$KESTO_REGISTER_AUTO_UPDATE = true;
    window.$KESTO_REGISTER_AUTO_UPDATE_FUNCTION = fn || undefined;
  },
  kesto_register_day_end_closing_entity: byKey('$KESTO_REGISTER_DAY_END_CLOSING_ENTITY', 'title', 'getName'),
  kesto_register_day_end_closing_filter: byKey('$KESTO_REGISTER_DAY_END_CLOSING_FILTERS'),
  kesto_register_day_end_closing_action: byKey(
    '$KESTO_REGISTER_DAY_END_CLOSING_ACTIONS',
    'btnClass',
    'btnTitle',
    'btnIcon',
    'condition',
    'clickFunction',
  ),
  kesto_register_day_end_closing_content: byKey('$KESTO_REGISTER_DAY_END_CLOSING_CONTENT'),
  kesto_register_day_end_closing_print_task: byKey('$KESTO_REGISTER_DAY_END_CLOSING_PRINT_TASK'),
};
