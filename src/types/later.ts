// What the app calls already and a later part will bring, as that part describes it: page names as `declare var`,
// members of `vrel` as one-line additions to `LaterVrel`. Whoever builds a thing deletes its line here; the real type
// then comes from `globals.d.ts` or the library's namespace.

declare var $isDisturbing: boolean | undefined;
declare var $KESTO_EXPORTED: Record<string, (done?: () => void) => void> | undefined;
declare var pApi_fqdn: string | undefined;
declare var kesto_is_offline: { (): boolean; (check: true, callback: (isReachable: boolean) => void, markOffline?: boolean): void };
declare var kesto_handle_offline: (requestId: string, method: object, success?: () => void, error?: () => void) => void;
declare var kesto_get_offline_upload: (requestId: string, image?: any, callback?: (record: any) => void) => void;
declare var pApi_serverToken: string | undefined;
declare var sidebar: { set(_unused?: boolean): void; clear(): void };

interface LaterVrel { errorHandler: { log(type: string, file: unknown, line: unknown, message: unknown, sendEmail?: boolean): void } }
interface LaterVrel { app: LaterApp }
interface LaterApp { userTypeIsRunning(): void }
interface LaterApp { backend_user_types: { init(offline: boolean, polled: boolean): void; auth: { skipAuthentication(): void }; getContent(polled?: boolean, silent?: boolean, newCacheVersion?: string, callback?: () => void, noPopup?: boolean): void } }
interface LaterVrel { ele: { iconText(icon: string, title: string): JQuery } }
interface LaterVrel { modal: { templates: { alert(style: string, title: string, text: string, buttons: JQuery[], notCancellable?: boolean, icon?: string): JQuery } } }
interface LaterVrel { modal: { templates: LaterTemplates } }
interface LaterTemplates { alert(style: string, title: string, text: string, buttons: JQuery[], notCancellable?: boolean, icon?: string): JQuery }
interface LaterTemplates { unknown_error(): void }
interface LaterTemplates { imgZoom(source: string, caption?: string): void }
interface LaterVrel { platforms: LaterPlatforms; public: { set_pApi_settings(settings: object, uid: string, final?: boolean): void } }
interface LaterPlatforms { mobile: { helpers: { refresh(): void }; modules: { app_view: LaterAppView } }; groupapp: { helpers: { isGroupApp(): boolean } } }
interface LaterAppView { getActiveAppView(uid: string, partOfGroupApp?: boolean, callback?: (view: any) => void): void; load: { public_view(link: string): unknown } }
interface LaterPlatforms { station: { permissions: Record<string, { link: string; icon: string }>; modules: Record<string, any> } }
interface LaterVrel { places?: { currentPlace?: object } }
interface LaterVrel { play: LaterPlay }
interface LaterPlay { getCurrentDesignSize(): string | false; designScale: Record<string, number> }
interface LaterPlay { styles(): void; methods: LaterMethods; temp: { header_instance: { setState(minimised: boolean): void } } }
interface LaterVrel { platforms: LaterPlatforms }
interface LaterPlatforms { mobile: { helpers: { refresh(): void } } }
interface LaterPlatforms { station: { permissions: Record<string, { link: string; icon: string }> } }
interface LaterPlatforms { groupapp: { helpers: { isGroupApp(): boolean } } }
interface LaterVrel { play: { styles(): void; methods: LaterMethods; temp: { header_instance: { setState(minimised: boolean): void } } } }
interface LaterMethods { _all: { requiresAuth(rules: string, strict?: boolean): boolean }; headers: { _all: { getLogo(): string } } }
interface LaterMethods { bars: { _all: { setActive(name: string): void }; profile: { click_profile(onClose?: () => void): void; resetPassword(): void; confirmEmail(): void } } }
interface LaterMethods { articles: { _all: { getPricingOutput(price: any, special: any, enabled: any, start: any, end: any, asFlag?: boolean): any } } }
interface LaterVrel { plugins: LaterPlugins }
interface LaterPlugins { popover: { tip(element: JQuery, side: string, content?: unknown, settings?: object, minWidth?: number): JQuery; show(element: JQuery): void } }
interface LaterPlugins { swipe: { verticalDraggableToBottom(element: JQuery, scroller: JQuery, onClose: () => void, unused?: unknown, fromTop?: boolean, noFollow?: boolean): void; horizontalDraggableEdgeToRight(element: JQuery, onMove: (distance: number) => void, onClose: () => void): void } }
interface LaterPlugins { customScrollbar(target: string, wheelSpeed?: number, onlyFirefox?: boolean): void }
interface LaterPlugins { imgCache(callback: () => void): void; connectToMobileAppWithQrCode: { readQrCode(code: string): void } }
interface LaterPlugins { rightClick: { openMenu(target: JQuery, items: JQuery[], event: JQuery.TriggeredEvent, withOverlay?: boolean): JQuery } }
interface LaterPlugins { fileOpener2(title: string, link: string): void }
interface LaterPlugins { swiper: { new: (attributes: Record<string, unknown>) => void; ele(force?: boolean): void; delete_all(createFirst?: boolean): void; delete_all_from_here(): void; getActive(): any } }
interface LaterVrel { firebase: LaterFirebase }
interface LaterFirebase { auth: LaterAuth }
interface LaterAuth { loggedInCallbacks: Record<string, () => void>; user?: { uid: string; email: string } | null; isRealUser(): boolean }
interface LaterAuth { getToken(callback: (token: string) => void, errorCallback?: (failure: unknown) => void): void }
// Deletes the server token that was refused and exchanges a new one. Fails for a temporary user of the platform: that token can't be had again, and stays.
interface LaterAuth { renewToken(callback: (token: string) => void, errorCallback: (failure: unknown) => void): void }
interface LaterFirebase { database: new () => { expose(): { get(path: string, mode: 'once' | 'on', event: string, callback: (key: string, value: any) => void): void; update(path: string, data: object, done?: () => void): void } } }
interface LaterFirebase { auth: { isRealUser(): boolean } }
interface LaterVrel { request(target: string, fields: object, method: string, success: (reply: any) => void, failure?: () => void): void }
interface LaterFirebase { auth: { isRealUser(): boolean } }
interface LaterVrel { helpers: { getText(text: any, asLabel?: unknown): any; category: { getAllParentCategoriesOfCategory(id: any, includeSelf?: unknown): any[] } } }
interface LaterVrel { tokenizer: { createRandomId(): string } }
