// The names that our scripts put on the page. Scripts reach each other, and modules what lies above them, only through these.

type Defaults = typeof import('../state/defaults').defaults;
type Started<Name extends keyof Defaults> = ReturnType<Defaults[Name]>;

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
declare var expectedDigest: typeof import('../state/digests').expectedDigest;
declare var icon: typeof import('../pure/icons').icon;
declare var sounds: typeof import('../state/sounds').sounds;

// Script "options"
declare var protocol: typeof import('../state/options').protocol;
declare var options: typeof import('../state/options').options;
declare var qk_options: typeof import('../state/options').qk_options;

// Script "index"
declare var isDeviceApp: boolean;

// Script "basic"
declare var contains: typeof import('../pure/text-search').contains;
declare var ImgCache: typeof import('../basic/image-cache').ImgCache;
declare var getDomain: typeof import('../basic/identity').getDomain;
declare var getUUID: typeof import('../basic/identity').getUUID;
declare var kesto_allow_reload: typeof import('../basic/unsaved-changes').kesto_allow_reload;
declare var kesto_check_for_unsaved_changes: typeof import('../basic/unsaved-changes').kesto_check_for_unsaved_changes;
declare var kesto_delete_unsaved_changes: typeof import('../basic/unsaved-changes').kesto_delete_unsaved_changes;
declare var kesto_enter_fullscreen: typeof import('../basic/full-screen').kesto_enter_fullscreen;
declare var kesto_prevent_reload: typeof import('../basic/unsaved-changes').kesto_prevent_reload;
declare var kesto_set_unsaved_changes: typeof import('../basic/unsaved-changes').kesto_set_unsaved_changes;
declare var kesto_show_fullscreen_message: typeof import('../basic/full-screen').kesto_show_fullscreen_message;
declare var label: typeof import('../basic/label').label;
declare var label_this: typeof import('../basic/label-this').label_this;
declare var locale: typeof import('../basic/locale').locale;
declare var lang_unsetted: boolean;
declare var language: typeof import('../basic/language').language;
declare var loader: typeof import('../basic/loader').loader;
declare var time: typeof import('../basic/time').time;
declare var getUrlParameter: typeof import('../pure/url-parameter').getUrlParameter;
declare var ajax_qk: typeof import('../basic/ajax-qk').ajax_qk;
declare var picture: typeof import('../basic/picture').picture;
declare var kesto_change_offline_tasks: typeof import('../basic/offline').kesto_change_offline_tasks;
declare var kesto_connectivity_test: typeof import('../basic/offline').kesto_connectivity_test;
declare var kesto_create_offline_interval: typeof import('../basic/offline').kesto_create_offline_interval;
declare var kesto_forget_offline_replies: typeof import('../basic/offline').kesto_forget_offline_replies;
declare var kesto_get_offline_capability: typeof import('../basic/offline').kesto_get_offline_capability;
declare var kesto_get_offline_tasks: typeof import('../basic/offline').kesto_get_offline_tasks;
declare var kesto_get_offline_upload: typeof import('../basic/offline').kesto_get_offline_upload;
declare var kesto_handle_offline: typeof import('../basic/offline').kesto_handle_offline;
declare var kesto_is_offline: typeof import('../basic/offline').kesto_is_offline;
declare var kesto_is_online: typeof import('../basic/offline').kesto_is_online;
declare var kesto_is_own_task: typeof import('../basic/offline').kesto_is_own_task;
declare var kesto_prepare_for_offline: typeof import('../basic/offline').kesto_prepare_for_offline;
declare var kesto_update_offline_cache: typeof import('../basic/offline').kesto_update_offline_cache;
declare var kesto_we_are_offline: typeof import('../basic/offline').kesto_we_are_offline;
declare var kesto_we_are_online: typeof import('../basic/offline').kesto_we_are_online;

declare var getFqdn: typeof import('../basic/address').getFqdn;
declare var fixEmailDomain: typeof import('../basic/address').fixEmailDomain;
declare var removeUrlParameter: typeof import('../basic/address').removeUrlParameter;
declare var replaceUrlParameter: typeof import('../basic/address').replaceUrlParameter;
declare var putUrlParameter: typeof import('../basic/address').putUrlParameter;
declare var animation_end: typeof import('../basic/browser').animation_end;
declare var isMobileSize: typeof import('../basic/browser').isMobileSize;
declare var isTabletSize: typeof import('../basic/browser').isTabletSize;
declare var isDesktop: typeof import('../basic/browser').isDesktop;
declare var isIEold: typeof import('../basic/browser').isIEold;
declare var isIEnew: typeof import('../basic/browser').isIEnew;
declare var isInternetExplorer: typeof import('../basic/browser').isInternetExplorer;
declare var isFirefox: typeof import('../basic/browser').isFirefox;
declare var isEdge: typeof import('../basic/browser').isEdge;
declare var isMobileSafari: typeof import('../basic/browser').isMobileSafari;
declare var isMobileAppIOS: typeof import('../basic/browser').isMobileAppIOS;
declare var getMobileOS: typeof import('../basic/browser').getMobileOS;
declare var denc: typeof import('../basic/markup').denc;
declare var clean: typeof import('../basic/markup').clean;
declare var stripScripts: typeof import('../basic/markup').stripScripts;
declare var resizeBase64Img: typeof import('../basic/pictures').resizeBase64Img;
declare var getUriFromImage: typeof import('../basic/pictures').getUriFromImage;
declare var capitalize: typeof import('../basic/text').capitalize;
declare var firstIsUppercase: typeof import('../basic/text').firstIsUppercase;
declare var stripSpecialCharacters: typeof import('../basic/text').stripSpecialCharacters;
declare var stripSpaces: typeof import('../basic/text').stripSpaces;
declare var stripAlphabetical: typeof import('../basic/text').stripAlphabetical;
declare var contains_number: typeof import('../basic/text').contains_number;
declare var contains_alphabetical: typeof import('../basic/text').contains_alphabetical;
declare var contains_alphabetical_or_numbers: typeof import('../basic/text').contains_alphabetical_or_numbers;
declare var isNumber: typeof import('../basic/text').isNumber;
declare var enc: typeof import('../basic/text').enc;
declare var random: typeof import('../basic/random').random;
declare var format: typeof import('../basic/format').format;
declare var sidebar: typeof import('../basic/sidebar').sidebar;
declare var tools: typeof import('../basic/tools').tools;
/** Browsers have an old member `external` of this type; ours takes its place. */
interface External extends OpenLink {}
type OpenLink = typeof import('../basic/external').external;
declare var disturbing: typeof import('../basic/disturbing').disturbing;
declare var onStopDisturbing: typeof import('../basic/disturbing').onStopDisturbing;
declare var isHidden: typeof import('../basic/element-methods').isHidden;
declare var isCyclic: typeof import('../basic/is-cyclic').isCyclic;
declare var getLanguage: typeof import('../basic/language-names').getLanguage;
declare var abort: typeof import('../basic/abort').abort;

// Script "login"
declare var login: typeof import('../login/session').login;

// Script "relhaven"
/** Turns a page name like "vrel.plugins.popover" into members inside each other. */
type At<Name, Value> = Name extends `${infer First}.${infer Rest}`
  ? { [Key in First]: At<Rest, Value> }
  : { [Key in Name & string]: Value };
type AllOf<Union> = (Union extends unknown ? (one: Union) => void : never) extends (all: infer All) => void
  ? All
  : never;
type DeferredNames = typeof import('../deferred').members & typeof import('../deferred/tools').members;
type DeferredMembers = AllOf<{ [Name in keyof DeferredNames]: At<Name, DeferredNames[Name]> }[keyof DeferredNames]>;

declare var vrel: typeof import('../library/namespace').vrel & DeferredMembers['vrel'] & ScriptsVrel;
type AdminTools = import('../deferred/forms/fields/admin-tools').AdminTools;
/** What plug-ins and scripts of the servers put there. */
interface ScriptsVrel extends AdminTools {
  places?: { currentPlace?: object };
  modules: Record<string, import('../deferred/tables/filters/module-filters').TableModule>;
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
/** What each of `src/files/deferred/` exports. */
interface DeferredScripts {
  deferred: typeof import('../files/deferred/deferred');
  tools: typeof import('../files/deferred/tools');
  client: typeof import('../files/deferred/client');
  sanitizer: typeof import('../files/deferred/sanitizer');
  structure: typeof import('../files/deferred/structure');
  [texts: `texts_${string}`]: typeof import('../files/deferred/texts_de');
}
/** Those that have arrived, each as a function that runs it and returns what it exports. */
declare var $DEFERRED: Record<string, () => unknown> | undefined;
/** The modules that later scripts import from earlier ones, by path. */
declare var $SHARED: Record<string, unknown>;
declare var isoLangs: typeof import('../deferred/texts/tables').isoLangs;
declare var getCountryName: typeof import('../deferred/texts/tables').getCountryName;
declare var getContinent: typeof import('../deferred/texts/tables').getContinent;
declare var getContinentCustom: typeof import('../deferred/texts/tables').getContinentCustom;
declare var getContinents: typeof import('../deferred/texts/tables').getContinents;
declare var getPhoneCodes: typeof import('../deferred/texts/tables').getPhoneCodes;
declare var getCurrency: typeof import('../deferred/texts/tables').getCurrency;
declare var getCurrencyName: typeof import('../deferred/texts/tables').getCurrencyName;
declare var qrCode: DeferredNames['qrCode'];
declare var kesto_engine_foreach_expression: DeferredNames['kesto_engine_foreach_expression'];
declare var kesto_engine_get_expression: DeferredNames['kesto_engine_get_expression'];

// Scripts on demand
/** What each of `src/files/on-demand/` exports, which the page then has by these names. */
interface OnDemandScripts {
  'colour-picker': typeof import('../files/on-demand/colour-picker');
  'code-editor': typeof import('../files/on-demand/code-editor');
  'design-handles': typeof import('../files/on-demand/design-handles');
  'drag-sorting': typeof import('../files/on-demand/drag-sorting');
  'picture-tools': typeof import('../files/on-demand/picture-tools');
  'rich-text': typeof import('../files/on-demand/rich-text');
  'screenshot-tool': typeof import('../files/on-demand/screenshot-tool');
  'sheet-writer': typeof import('../files/on-demand/sheet-writer');
  'signature-pad': typeof import('../files/on-demand/signature-pad');
  'user-agent': typeof import('../files/on-demand/user-agent');
}
