// State that plug-ins and the app's scripts share. Most of it is missing until somebody sets it: read it as `globalThis.name`.

// Texts may name these
declare var currency: string | undefined;
declare var support_email: string | undefined;
declare var $localeLanguage: string | undefined;
declare var $bestCurrency: string | undefined;
/** Codes of the app's own languages, where a plug-in chooses them. */
declare var langs: string[] | undefined;
/** Further currencies of the app, by name. */
declare var qk_currency_cats: Record<string, unknown> | undefined;

// What guests see
/** Whether a start language was chosen for views that name none. */
declare var lang_asked: boolean | undefined;
/** Stands in for the app's own logo. */
declare var temporaryLogo: string | undefined;
/** In a browser there is no way back out of another app's view. */
declare var $BACK_DISABLED: unknown;
/** Goes back once, in place of the app. */
declare var $BACK_FUNCTION: (() => void) | undefined;
/** Whether a customer has seen content. */
declare var $ContentIsShown: boolean | undefined;
/** The customer comes back from another app: no intro slides. */
declare var $NoSlides: boolean | undefined;
/** The content by place. */
declare var $CONTENT_INDEX: import('../library/customer/content/content-index').ContentIndex | undefined;
/** Views of other apps may be opened too. */
declare var $KESTO_ALLOW_OTHER_APPS: boolean | undefined;
/** Names of an icon font by the weather service's conditions. */
declare var weatherIcons: Record<string, { icon: string }> | undefined;
/** The parameters with which a view was opened. They win over those of the address. */
declare var $PARAMETERS: Record<string, any> | undefined;
declare var $PARAMETERS_KEEP: Record<string, unknown> | undefined;

// The app whose content is shown, which in a group app is not the one that was started
declare var pApi_uid: string | undefined;
declare var pApi_fqdn: string | undefined;
declare var pApi_serverToken: string | undefined;
declare var pApi_currentData: Record<string, any> | undefined;

// Accounts
/** The customer has to sign in before going on. */
declare var loginDisableCancel: boolean | undefined;
/** Stands in for the titles of login and registration until the account's dialog closes. */
declare var loginShowTitle: import('../types/content').Text | undefined;
/** Plug-ins that offer to save a card set it to stay quiet once. Each registration clears it. */
declare var $DontAskCC: boolean | undefined;
/** Whether a temporary user's orders are on their way into an account. */
declare var $pendingMigration: boolean | undefined;
/** Raised for plug-ins by the login dialog of a previewer. */
declare var $keepSignInOpen: boolean | undefined;
/** Whether the app follows turns of the phone. */
declare var orientationChange_binded: boolean | undefined;
/** The phone asks its user for a permission. */
declare var $isDisturbing: boolean | undefined;

// The station
/** The record of the station's user. */
declare var $usermeta: Record<string, any> | undefined;
/** The roles of the signed-in user, where the platform tells them. */
declare var $roles: string[] | undefined;
/** What the header shows, when nobody hands it anything else. */
declare var $header: import('../library/content/block-header/configured').HeaderDescription | undefined;
/** What the station's menu shows, when nobody hands it anything else. */
declare var $sidebar: import('../deferred/station/sidebar/entry').SidebarData | undefined;
/** The ids of the entries that this user may see, as a list or as its member `sidebar`. */
declare var $sidebar_permissions: any;
declare var $sidebar_classes: string | undefined;
declare var $sidebar_onload: (() => void) | undefined;
declare var $sidebar_title: string | undefined;
/** What the entry that was chosen last was given for the module that it opens. */
declare var $SidebarParameters: any;
declare var $KESTO_SIDEBAR_PREVENT_DOUBLE_CLICK: boolean | undefined;
declare var $KESTO_SIDEBAR_PREVENT_HISTORY: boolean | undefined;
declare var $KESTO_SIDEBAR_POPPING_STATE: boolean | undefined;
/** The way back that an open module offers. */
declare var $KESTO_REGISTER_MODULE_BACK_FUNCTION: (() => void) | undefined;
/** The station's modules whose counters run. */
declare var $StationDashboardGetters: Record<string, boolean> | undefined;
/** Key of the basket that the station's staff fills. */
declare var $activeBasket: string | undefined;

// Forms, tables and modules
/** The classes of each group of icons that a form has asked for. */
declare var $KestoFormIconsResults: Record<string, string[]> | undefined;
/** Colours that owners have picked, by number. */
declare var $KESTO_COLOR_PICKER_INDEX: Record<string, string> | undefined;
/** The renderer that formats single values. */
declare var $KESTO_GET_DATA_QABLE_CONSTRUCTOR: import('../deferred/tables/renderer').Renderer | undefined;
/** The store whose content is being edited. */
declare var $active_cms_store: number | string | undefined;
/** Copies of content tables that plug-ins keep for each store: by store, table and id. */
declare var $localCache: Record<string, Record<string, any>> | undefined;
declare var $KESTO_UNSAVED_CHANGES: true | undefined;
declare var $KESTO_FLOW_REALTIME: ((change: import('../deferred/modules/rows').RowChange) => void) | undefined;

// Widgets and imports
/** Timers of the actions that wait for a burst of calls to stop. */
declare var $didStopSameAction: Record<string, number> | undefined;
/** A first click waits for a second one. */
declare var $doubleClicked: boolean | undefined;
declare var $allowSingleClick: boolean | undefined;
/** Ids of the sections of a navigation that are open. */
declare var $openedToggleNavs: Record<string, true>;
/** Functions that run in place of an import. */
declare var $KESTO_EXPORTED: Record<string, (done?: () => void) => void> | undefined;
/** A plug-in loads the script of the maps service by itself. */
declare var isGoogleLoading: boolean | undefined;
/** How the last lock of a movable element was left. */
declare var $draggableUnlocked: boolean | undefined;

// Requests and stores
declare var $KESTO_NO_AJAX_ERROR: boolean | undefined;
declare var $KESTO_ERROR_HANDLER_PREVENT: boolean | undefined;
declare var $KESTO_OFFLINE_INTERVAL_RUNNING: boolean | undefined;
/** What local storage has refused. Only `pure/plain-store.ts` touches it. */
declare var $UNSTORED: Map<string, string> | undefined;
/** Answers that the page's head has asked for, by address. */
declare var $EARLY: Map<string, { answer: Promise<any>; controller: AbortController }> | undefined;
declare namespace JQuery.Ajax {
  interface AjaxSettingsBase<TContext> {
    /** The caller deals with a failure itself: nothing is shown of it. */
    errorCallbackSet?: boolean;
  }
}
