// The page's names. Scripts reach each other, and modules what lies above them, only through these.

type Defaults = typeof import('./state/defaults').defaults;
type Started<Name extends keyof Defaults> = ReturnType<Defaults[Name]>;

type Hooks = typeof import('./basic/hooks').hooks & typeof import('./library/hooks').hooks;
type Hook<Name extends keyof Hooks> = Hooks[Name];

/** Read as `window.$KESTO_...`. */
type PluginRegistries = Partial<import('./types/registries').Registries>;

/** The code version of this build. */
declare const __VERSION__: string;
/** The digests of the deferred scripts, by name. */
declare const __DEFERRED__: Record<string, string>;
/** What the page says when it has no library, by language. */
declare const __FAILURE_WORDS__: Record<string, [message: string, reload: string]>;
/** A style sheet as text. */
declare module '*.css?inline' {
  const text: string;
  export default text;
}

/** Turns a page name like "vrel.plugins.popover" into members inside each other. */
type At<Name, Value> = Name extends `${infer First}.${infer Rest}`
  ? { [Key in First]: At<Rest, Value> }
  : { [Key in Name & string]: Value };
type AllOf<Union> = (Union extends unknown ? (one: Union) => void : never) extends (all: infer All) => void
  ? All
  : never;
type DeferredNames = typeof import('./deferred').members & typeof import('./deferred/tools').members;
type DeferredMembers = AllOf<{ [Name in keyof DeferredNames]: At<Name, DeferredNames[Name]> }[keyof DeferredNames]>;

// Set by whoever serves or configures the page
declare var $ADDRESSES: Partial<import('./types/addresses').Addresses> | undefined;
/** The record of the web app's domain. */
declare var $WEB_APP: Record<string, any>;
/** Answers that the page's head has asked for, by address. */
declare var $EARLY: Map<string, { answer: Promise<any>; controller: AbortController }> | undefined;
declare var $QK_REGISTER_DOMAIN: string | undefined;
declare var $Links: Record<string, string> | undefined;
/** A developer's page: imported files are loaded anew each time. */
declare var DEV: boolean | undefined;
/** The platform's web site switches parts of its menu off. */
declare var no_logo_click: boolean | undefined;
declare var no_pricing: boolean | undefined;
declare var $isLoggedIn: boolean | undefined;
/** Taken out of the mail addresses that people see. */
declare var $DOMAIN: string | undefined;
/** How the last lock of a movable element was left. */
declare var $draggableUnlocked: boolean | undefined;

/** What local storage has refused. Only `pure/plain-store.ts` touches it. */
declare var $UNSTORED: Map<string, string> | undefined;

// Script "vars"
declare var global_settings: Started<'global_settings'>;
declare var group_global_settings: Started<'group_global_settings'>;
declare var device: Started<'device'>;
declare var whitelabel: Started<'whitelabel'>;
declare var fqdn: string;
declare var qk_languages: string;
declare var languages: Started<'languages'>;
declare var qk_disabledLangs: Started<'qk_disabledLangs'>;
declare var qk_startLang: string;
declare var qk_currency: string;
declare var qk_currency_asterikstext: string;
declare var qk_cacheVersion: string;
declare var timezone: string;
declare var platform: Started<'platform'>;
declare var my_player_id: Started<'my_player_id'>;
declare var basket: Started<'basket'>;
declare var basket_object: Started<'basket_object'>;
/** While it is true, a further order is dropped. */
declare var $PENDING_ORDER: boolean | undefined;
declare var orders: Started<'orders'>;
declare var localCache: Started<'localCache'>;
declare var localForms: Started<'localForms'>;
declare var loc: Started<'loc'>;
declare var pics: Started<'pics'>;
declare var docs: Started<'docs'>;
declare var videos: Started<'videos'>;
declare var locales: Started<'locales'>;
declare var room: string;
declare var username: string;
declare var hotel: string;
declare var app: Started<'app'>;
/** The content area of the newest page, which screens are drawn into. */
declare var container: Started<'container'>;
declare var $OP: string | null;
declare var $basedir: string;
declare var window_width: number;
declare var expectedDigest: typeof import('./state/library-loader').expectedDigest;
declare var icon: typeof import('./state/icon').icon;
declare var sounds: typeof import('./state/sounds').sounds;

// Script "options"
declare var protocol: typeof import('./state/options').protocol;
declare var options: typeof import('./state/options').options;
declare var qk_options: typeof import('./state/options').qk_options;

// Script "index"
declare var isDeviceApp: boolean;
/** A plug-in loads the script of the maps service by itself. */
declare var isGoogleLoading: boolean | undefined;

// Script "basic"
declare var contains: typeof import('./pure/text-search').contains;
declare var ImgCache: typeof import('./basic/image-cache').ImgCache;
declare var getDomain: typeof import('./basic/identity').getDomain;
declare var getUUID: typeof import('./basic/identity').getUUID;
declare var kesto_allow_reload: typeof import('./basic/unsaved-changes').kesto_allow_reload;
declare var kesto_check_for_unsaved_changes: typeof import('./basic/unsaved-changes').kesto_check_for_unsaved_changes;
declare var kesto_delete_unsaved_changes: typeof import('./basic/unsaved-changes').kesto_delete_unsaved_changes;
declare var kesto_enter_fullscreen: typeof import('./basic/full-screen').kesto_enter_fullscreen;
declare var kesto_prevent_reload: typeof import('./basic/unsaved-changes').kesto_prevent_reload;
declare var kesto_set_unsaved_changes: typeof import('./basic/unsaved-changes').kesto_set_unsaved_changes;
declare var kesto_show_fullscreen_message: typeof import('./basic/full-screen').kesto_show_fullscreen_message;
declare var label: typeof import('./basic/label').label;
declare var label_this: typeof import('./basic/label-this').label_this;
declare var locale: typeof import('./basic/locale').locale;
declare var lang_unsetted: boolean;
declare var language: typeof import('./basic/language').language;
declare var loader: typeof import('./basic/loader').loader;
declare var time: typeof import('./basic/time').time;
declare var getUrlParameter: typeof import('./pure/url-parameter').getUrlParameter;
declare var ajax_qk: typeof import('./basic/ajax-qk').ajax_qk;
declare var picture: typeof import('./basic/picture').picture;
declare var kesto_connectivity_test: typeof import('./basic/offline').kesto_connectivity_test;
declare var kesto_create_offline_interval: typeof import('./basic/offline').kesto_create_offline_interval;
declare var kesto_get_offline_capability: typeof import('./basic/offline').kesto_get_offline_capability;
declare var kesto_get_offline_upload: typeof import('./basic/offline').kesto_get_offline_upload;
declare var kesto_handle_offline: typeof import('./basic/offline').kesto_handle_offline;
declare var kesto_is_offline: typeof import('./basic/offline').kesto_is_offline;
declare var kesto_is_online: typeof import('./basic/offline').kesto_is_online;
declare var kesto_prepare_for_offline: typeof import('./basic/offline').kesto_prepare_for_offline;
declare var kesto_update_offline_cache: typeof import('./basic/offline').kesto_update_offline_cache;
declare var kesto_we_are_offline: typeof import('./basic/offline').kesto_we_are_offline;
declare var kesto_we_are_online: typeof import('./basic/offline').kesto_we_are_online;

// Flags of the request layers
declare var $KESTO_NO_AJAX_ERROR: boolean | undefined;
declare var $KESTO_ERROR_HANDLER_PREVENT: boolean | undefined;
declare var $KESTO_OFFLINE_INTERVAL_RUNNING: boolean | undefined;
declare namespace JQuery.Ajax {
  interface AjaxSettingsBase<TContext> {
    /** The caller deals with a failure itself: nothing is shown of it. */
    errorCallbackSet?: boolean;
  }
}
/** Names browser, system and device of a user agent. */
declare var getFqdn: typeof import('./basic/address').getFqdn;
declare var fixEmailDomain: typeof import('./basic/address').fixEmailDomain;
declare var removeUrlParameter: typeof import('./basic/address').removeUrlParameter;
declare var replaceUrlParameter: typeof import('./basic/address').replaceUrlParameter;
declare var putUrlParameter: typeof import('./basic/address').putUrlParameter;
declare var animation_end: typeof import('./basic/browser').animation_end;
declare var isMobileSize: typeof import('./basic/browser').isMobileSize;
declare var isTabletSize: typeof import('./basic/browser').isTabletSize;
declare var isDesktop: typeof import('./basic/browser').isDesktop;
declare var isIEold: typeof import('./basic/browser').isIEold;
declare var isIEnew: typeof import('./basic/browser').isIEnew;
declare var isInternetExplorer: typeof import('./basic/browser').isInternetExplorer;
declare var isFirefox: typeof import('./basic/browser').isFirefox;
declare var isEdge: typeof import('./basic/browser').isEdge;
declare var isMobileSafari: typeof import('./basic/browser').isMobileSafari;
declare var isMobileAppIOS: typeof import('./basic/browser').isMobileAppIOS;
declare var getMobileOS: typeof import('./basic/browser').getMobileOS;
declare var denc: typeof import('./basic/markup').denc;
declare var clean: typeof import('./basic/markup').clean;
declare var stripScripts: typeof import('./basic/markup').stripScripts;
declare var resizeBase64Img: typeof import('./basic/pictures').resizeBase64Img;
declare var getUriFromImage: typeof import('./basic/pictures').getUriFromImage;
declare var capitalize: typeof import('./basic/text').capitalize;
declare var firstIsUppercase: typeof import('./basic/text').firstIsUppercase;
declare var stripSpecialCharacters: typeof import('./basic/text').stripSpecialCharacters;
declare var stripSpaces: typeof import('./basic/text').stripSpaces;
declare var stripAlphabetical: typeof import('./basic/text').stripAlphabetical;
declare var contains_number: typeof import('./basic/text').contains_number;
declare var contains_alphabetical: typeof import('./basic/text').contains_alphabetical;
declare var contains_alphabetical_or_numbers: typeof import('./basic/text').contains_alphabetical_or_numbers;
declare var isNumber: typeof import('./basic/text').isNumber;
declare var enc: typeof import('./basic/text').enc;
declare var random: typeof import('./basic/random').random;
declare var format: typeof import('./basic/format').format;
declare var sidebar: typeof import('./basic/sidebar').sidebar;
declare var tools: typeof import('./basic/tools').tools;
/** Browsers have an old member `external` of this type; ours takes its place. */
interface External extends OpenLink {}
type OpenLink = typeof import('./basic/external').external;
declare var disturbing: typeof import('./basic/disturbing').disturbing;
declare var onStopDisturbing: typeof import('./basic/disturbing').onStopDisturbing;
declare var isHidden: typeof import('./basic/element-methods').isHidden;
declare var isCyclic: typeof import('./basic/is-cyclic').isCyclic;
declare var abort: typeof import('./basic/abort').abort;

// Script "login"
declare var login: typeof import('./login/session').login;

// Script "relhaven"
declare var vrel: typeof import('./library/namespace').vrel & DeferredMembers['vrel'] & ScriptsVrel;
type AdminTools = import('./deferred/forms/fields/admin-tools').AdminTools;
/** What plug-ins and scripts of the servers put there. */
interface ScriptsVrel extends AdminTools {
  places?: { currentPlace?: object };
  modules?: Record<string, import('./deferred/tables/filters/module-filters').TableModule>;
  /** A module that is kept outside the page, to be shown again. */
  savedModule?: { saveHTML?: unknown };
}
declare var design: 479 | 480 | 1024;
declare var building: number | string;
/** The colour that the servers name for a session. */
declare var header_color: string | undefined;
/** The slider of the pages, and where a reload of the library finds it again. */
declare var mySwiper: import('swiper').Swiper | null;
declare var $KESTO_SWIPER: import('swiper').Swiper | undefined;
declare var view: { readme(): true; header?: () => void };

// Deferred scripts
/** Those that have arrived, each as a function that runs it and returns what it exports. */
declare var $DEFERRED: Record<string, () => unknown> | undefined;
/** The modules that later scripts import from earlier ones, by path. */
declare var $SHARED: Record<string, unknown>;
declare var getLanguage: typeof import('./basic/language-names').getLanguage;
declare var isoLangs: typeof import('./deferred/texts/tables').isoLangs;
declare var getCountryName: typeof import('./deferred/texts/tables').getCountryName;
declare var getContinent: typeof import('./deferred/texts/tables').getContinent;
declare var getContinentCustom: typeof import('./deferred/texts/tables').getContinentCustom;
declare var getContinents: typeof import('./deferred/texts/tables').getContinents;
declare var getPhoneCodes: typeof import('./deferred/texts/tables').getPhoneCodes;
declare var getCurrency: typeof import('./deferred/texts/tables').getCurrency;
declare var getCurrencyName: typeof import('./deferred/texts/tables').getCurrencyName;
declare var qrCode: DeferredNames['qrCode'];
declare var kesto_engine_foreach_expression: DeferredNames['kesto_engine_foreach_expression'];
declare var kesto_engine_get_expression: DeferredNames['kesto_engine_get_expression'];

// Hooks for plug-ins: the general half comes with the script "basic", the other with "relhaven"
declare var kesto_register_function: Hook<'kesto_register_function'>;
declare var kesto_call_function: Hook<'kesto_call_function'>;
declare var kesto_function_exists: Hook<'kesto_function_exists'>;
declare var kesto_register_orm_before_function: Hook<'kesto_register_orm_before_function'>;
declare var kesto_register_content_set_onEdit_function: Hook<'kesto_register_content_set_onEdit_function'>;
declare var kesto_register_content_set_forLocalCache_function: Hook<'kesto_register_content_set_forLocalCache_function'>;
declare var kesto_register_content_set_success_function: Hook<'kesto_register_content_set_success_function'>;
declare var kesto_register_global_variable: Hook<'kesto_register_global_variable'>;
declare var kesto_get_global_variable: Hook<'kesto_get_global_variable'>;
declare var kesto_reset_global_variable: Hook<'kesto_reset_global_variable'>;
declare var kesto_register_variable: Hook<'kesto_register_variable'>;
declare var kesto_get_variable: Hook<'kesto_get_variable'>;
declare var kesto_register_content_ready: Hook<'kesto_register_content_ready'>;
declare var kesto_register_device_ready: Hook<'kesto_register_device_ready'>;
declare var kesto_create_global_interval: Hook<'kesto_create_global_interval'>;
declare var kesto_register_qable_type: Hook<'kesto_register_qable_type'>;
declare var kesto_register_qable_statistic: Hook<'kesto_register_qable_statistic'>;
declare var kesto_register_form_validation: Hook<'kesto_register_form_validation'>;
declare var kesto_register_bottom_bar_home_counter: Hook<'kesto_register_bottom_bar_home_counter'>;
declare var kesto_register_form_type: Hook<'kesto_register_form_type'>;
declare var kesto_unregister_category_play: Hook<'kesto_unregister_category_play'>;
declare var kesto_unregister_font_for_station: Hook<'kesto_unregister_font_for_station'>;
declare var kesto_enable_user_debug_mode: Hook<'kesto_enable_user_debug_mode'>;
declare var kesto_disable_user_debug_mode: Hook<'kesto_disable_user_debug_mode'>;
declare var kesto_is_user_debug_mode_enabled: Hook<'kesto_is_user_debug_mode_enabled'>;
declare var kesto_get_localCache: Hook<'kesto_get_localCache'>;
declare var kesto_get_custom_text: Hook<'kesto_get_custom_text'>;
declare var kesto_get_custom_value: Hook<'kesto_get_custom_value'>;
declare var kesto_get_editLang: Hook<'kesto_get_editLang'>;
declare var kesto_get_currency: Hook<'kesto_get_currency'>;
declare var kesto_get_basket: Hook<'kesto_get_basket'>;
declare var kesto_is_designer_running: Hook<'kesto_is_designer_running'>;
declare var kesto_foreach_expression: Hook<'kesto_foreach_expression'>;
declare var kesto_register_station_login: Hook<'kesto_register_station_login'>;
declare var kesto_register_qrcode_unique_identifier: Hook<'kesto_register_qrcode_unique_identifier'>;
declare var kesto_register_uri_parameter: Hook<'kesto_register_uri_parameter'>;
declare var kesto_register_poll_dependency: Hook<'kesto_register_poll_dependency'>;
declare var kesto_register_entity: Hook<'kesto_register_entity'>;
declare var kesto_register_on_first_content_shown: Hook<'kesto_register_on_first_content_shown'>;
declare var kesto_register_menu_click: Hook<'kesto_register_menu_click'>;
declare var kesto_register_search_bar_exclude: Hook<'kesto_register_search_bar_exclude'>;
declare var kesto_register_article_step: Hook<'kesto_register_article_step'>;
declare var kesto_extend_item_price_calculator: Hook<'kesto_extend_item_price_calculator'>;
declare var kesto_extend_basket_meta_price_calculator: Hook<'kesto_extend_basket_meta_price_calculator'>;
declare var kesto_extend_basket_popup: Hook<'kesto_extend_basket_popup'>;
declare var kesto_register_on_basket_click: Hook<'kesto_register_on_basket_click'>;
declare var kesto_register_on_basket_add_function: Hook<'kesto_register_on_basket_add_function'>;
declare var kesto_register_order_basket_function: Hook<'kesto_register_order_basket_function'>;
declare var kesto_register_order_sending_message: Hook<'kesto_register_order_sending_message'>;
declare var kesto_register_order_sent_message: Hook<'kesto_register_order_sent_message'>;
declare var kesto_register_order_message: Hook<'kesto_register_order_message'>;
declare var kesto_register_order_catchable_error: Hook<'kesto_register_order_catchable_error'>;
declare var kesto_register_on_order_sent: Hook<'kesto_register_on_order_sent'>;
declare var kesto_register_on_next_order_callback: Hook<'kesto_register_on_next_order_callback'>;
declare var kesto_register_on_orders_changed: Hook<'kesto_register_on_orders_changed'>;
declare var kesto_register_order_user_data_change: Hook<'kesto_register_order_user_data_change'>;
declare var kesto_register_order_rule: Hook<'kesto_register_order_rule'>;
declare var kesto_register_order_rule_modification: Hook<'kesto_register_order_rule_modification'>;
declare var kesto_register_order_payment_rule: Hook<'kesto_register_order_payment_rule'>;
declare var kesto_register_credit_card_method: Hook<'kesto_register_credit_card_method'>;
declare var kesto_register_payment_physical_flow: Hook<'kesto_register_payment_physical_flow'>;
declare var kesto_register_on_pending_payment: Hook<'kesto_register_on_pending_payment'>;
declare var kesto_call_on_pending_payment: Hook<'kesto_call_on_pending_payment'>;
declare var kesto_register_login_action: Hook<'kesto_register_login_action'>;
declare var kesto_register_own_register_form: Hook<'kesto_register_own_register_form'>;
declare var kesto_register_bottom_bar_register_form: Hook<'kesto_register_bottom_bar_register_form'>;
declare var kesto_register_bottom_bar_after_register_action: Hook<'kesto_register_bottom_bar_after_register_action'>;
declare var kesto_register_edit_profile_condition: Hook<'kesto_register_edit_profile_condition'>;
declare var kesto_register_station_rule_display: Hook<'kesto_register_station_rule_display'>;
declare var kesto_register_station_settings_button: Hook<'kesto_register_station_settings_button'>;
declare var kesto_register_station_on_load_order: Hook<'kesto_register_station_on_load_order'>;
declare var kesto_register_station_workflow_callback: Hook<'kesto_register_station_workflow_callback'>;
declare var kesto_register_station_sidebar_link: Hook<'kesto_register_station_sidebar_link'>;
declare var kesto_register_auto_update_station: Hook<'kesto_register_auto_update_station'>;
declare var kesto_register_day_end_closing_entity: Hook<'kesto_register_day_end_closing_entity'>;
declare var kesto_register_day_end_closing_filter: Hook<'kesto_register_day_end_closing_filter'>;
declare var kesto_register_day_end_closing_action: Hook<'kesto_register_day_end_closing_action'>;
declare var kesto_register_day_end_closing_content: Hook<'kesto_register_day_end_closing_content'>;
declare var kesto_register_day_end_closing_print_task: Hook<'kesto_register_day_end_closing_print_task'>;
declare var kesto_get_static_setting: Hook<'kesto_get_static_setting'>;
declare var kesto_is_profile_edit_allowed: Hook<'kesto_is_profile_edit_allowed'>;
declare var kesto_unbind_links: Hook<'kesto_unbind_links'>;
declare var kesto_extend_template: Hook<'kesto_extend_template'>;
declare var kesto_call_templates: Hook<'kesto_call_templates'>;
declare var kesto_extend_play: Hook<'kesto_extend_play'>;
declare var kesto_extend_profile_page: Hook<'kesto_extend_profile_page'>;
declare var kesto_register_custom_color: Hook<'kesto_register_custom_color'>;
declare var kesto_extend_bottom_top_profile: Hook<'kesto_extend_bottom_top_profile'>;
declare var kesto_save_state: Hook<'kesto_save_state'>;
declare var kesto_catch_state: Hook<'kesto_catch_state'>;
declare var kesto_check_state: Hook<'kesto_check_state'>;
declare var kesto_delete_state: Hook<'kesto_delete_state'>;
declare var kesto_send_message: Hook<'kesto_send_message'>;
declare var kesto_listen_on_message: Hook<'kesto_listen_on_message'>;

// Texts may name these; plug-ins set them
declare var currency: string | undefined;
declare var support_email: string | undefined;
declare var $localeLanguage: string | undefined;
declare var $bestCurrency: string | undefined;
/** Stands in for the app's own logo. */
declare var temporaryLogo: string | undefined;
/** In a browser there is no way back out of another app's view. */
declare var $BACK_DISABLED: unknown;
/** Goes back once, in place of the app. */
declare var $BACK_FUNCTION: (() => void) | undefined;
/** The customer has to sign in before going on. */
declare var loginDisableCancel: boolean | undefined;
/** Stands in for the titles of login and registration until the account's dialog closes. */
declare var loginShowTitle: import('./types/content').Text | undefined;
/** Plug-ins that offer to save a card set it to stay quiet once. Each registration clears it. */
declare var $DontAskCC: boolean | undefined;
/** Whether a temporary user's orders are on their way into an account. */
declare var $pendingMigration: boolean | undefined;
/** Raised for plug-ins by the login dialog of a previewer. */
declare var $keepSignInOpen: boolean | undefined;
/** Colours that owners have picked, by number. */
/** The classes of each group of icons that a form has asked for. */
declare var $KestoFormIconsResults: Record<string, string[]> | undefined;
declare var $KESTO_COLOR_PICKER_INDEX: Record<string, string> | undefined;
/** What the header shows, when nobody hands it anything else. */
declare var $header: import('./library/content/block-header/configured').HeaderDescription | undefined;
/** The record of the station's user. */
declare var $usermeta: Record<string, any> | undefined;
/** The roles of the signed-in user, where the platform tells them. */
declare var $roles: string[] | undefined;

/** Names of an icon font by the weather service's conditions. */
declare var weatherIcons: Record<string, { icon: string }> | undefined;

// State that plug-ins and the app share
/** The renderer that formats single values. */
declare var $KESTO_GET_DATA_QABLE_CONSTRUCTOR: import('./deferred/tables/renderer').Renderer | undefined;
/** Timers of the actions that wait for a burst of calls to stop. */
declare var $didStopSameAction: Record<string, number> | undefined;
/** A first click waits for a second one. */
declare var $doubleClicked: boolean | undefined;
declare var $allowSingleClick: boolean | undefined;
/** Functions that run in place of an import. */
declare var $KESTO_EXPORTED: Record<string, (done?: () => void) => void> | undefined;
/** What the station's menu shows, when nobody hands it anything else. */
declare var $sidebar: import('./deferred/station/sidebar/entry').SidebarData | undefined;
/** The ids of the entries that this user may see, as a list or as its member `sidebar`. */
declare var $sidebar_permissions: any;
declare var $sidebar_classes: string | undefined;
declare var $sidebar_onload: (() => void) | undefined;
declare var $sidebar_title: string | undefined;
/** The station's modules whose counters run. */
declare var $StationDashboardGetters: Record<string, boolean> | undefined;
/** What the entry that was chosen last was given for the module that it opens. */
declare var $SidebarParameters: any;
declare var $KESTO_SIDEBAR_PREVENT_DOUBLE_CLICK: boolean | undefined;
declare var $KESTO_SIDEBAR_PREVENT_HISTORY: boolean | undefined;
declare var $KESTO_SIDEBAR_POPPING_STATE: boolean | undefined;
/** The way back that an open module offers. */
declare var $KESTO_REGISTER_MODULE_BACK_FUNCTION: (() => void) | undefined;
/** Codes of the app's own languages, where a plug-in chooses them. */
declare var langs: string[] | undefined;
/** Ids of the sections of a navigation that are open. */
declare var $openedToggleNavs: Record<string, true>;
/** Whether a customer has seen content. */
declare var $ContentIsShown: boolean | undefined;
/** The customer comes back from another app: no intro slides. */
declare var $NoSlides: boolean | undefined;
/** The content by place. */
declare var $CONTENT_INDEX: import('./library/customer/content/content-index').ContentIndex | undefined;
/** Views of other apps may be opened too. */
declare var $KESTO_ALLOW_OTHER_APPS: boolean | undefined;
/** Key of the basket that the station's staff fills. */
declare var $activeBasket: string | undefined;
/** The store whose content is being edited. */
declare var $active_cms_store: number | string | undefined;
/** Copies of content tables that plug-ins keep for each store: by store, table and id. */
declare var $localCache: Record<string, Record<string, any>> | undefined;
/** Further currencies of the app, by name. */
declare var qk_currency_cats: Record<string, unknown> | undefined;
// Plug-ins set and fill these
declare var $KESTO_UNSAVED_CHANGES: true | undefined;

// The app whose content is shown, which in a group app is not the one that was started
declare var pApi_fqdn: string | undefined;
declare var pApi_serverToken: string | undefined;
declare var pApi_currentData: Record<string, any> | undefined;

// Views that were opened with parameters
declare var $PARAMETERS: Record<string, any> | undefined;
declare var $PARAMETERS_KEEP: Record<string, unknown> | undefined;
declare var $KESTO_FLOW_REALTIME: ((change: import('./deferred/modules/rows').RowChange) => void) | undefined;

// The shell of the installed app
declare var cordova: import('./types/shell').Shell;
declare var BuildInfo: { packageName: string };
/** The shell has started its push plug-in. */
declare var OneSignalLoaded: boolean | undefined;
/** The phone asks its user for a permission. */
declare var $isDisturbing: boolean | undefined;
declare class Media {
  constructor(file: string, done?: () => void, failed?: () => void);
  play(): void;
}
declare class FileTransfer {
  onprogress: (event: { loaded: number; total: number }) => void;
  download(link: string, target: string, success: (file: any) => void, failure: (error: any) => void): void;
}
interface Window extends PluginRegistries {
  TEMPORARY: number;
  PERSISTENT: number;
  requestFileSystem(kind: number, quota: number, success: (system: any) => void, failure: (error: any) => void): void;
  plugins?: { OneSignal?: import('./types/shell').PushService };
  WkWebView?: { convertFilePath?(url: string): string };
}
