// What the app calls already and a later part will bring, as that part describes it: page names as `declare var`,
// members of `vrel` as one-line additions to `LaterVrel`. Whoever builds a thing deletes its line here; the real type
// then comes from `globals.d.ts` or the library's namespace.

declare var kesto_get_editLang: () => string;
declare var time: { seconds: { toClock(seconds: number): string }; timestamp: { UTC(): number }; output: { default(seconds: number, noSeconds?: unknown, timeOnly?: unknown, usDate?: unknown, humanMonth?: unknown): string } };
declare var pApi_fqdn: string | undefined;
declare var pApi_serverToken: string | undefined;
declare var $KESTO_GLOBALS: Record<string, object> | undefined;
declare var kesto_register_global_variable: (name: string, values?: object) => void;
declare var kesto_call_function: (plugin: string, name: string, args?: unknown) => any;
declare var login: { isLoggedIn(): boolean; loggin_in?: boolean };
declare var $isDisturbing: boolean | undefined;
declare var $KESTO_EXPORTED: Record<string, (done?: () => void) => void> | undefined;
declare var sidebar: { set(_unused?: boolean): void };

interface LaterVrel { localizations: Record<string, Record<string, string>> }
interface LaterVrel { errorHandler: { log(type: string, file: unknown, line: unknown, message: unknown, sendEmail?: boolean): void } }
interface LaterVrel { app: LaterApp }
interface LaterApp { isPublicViewActive(): boolean; isWhiteLabelActive(): boolean }
interface LaterApp { backend_user_types: { getContent(polled?: boolean, silent?: boolean, newCacheVersion?: string, callback?: () => void, noPopup?: boolean): void } }
interface LaterVrel { ele: { iconText(icon: string, title: string): JQuery } }
interface LaterVrel { modal: { templates: { alert(style: string, title: string, text: string, buttons: JQuery[], notCancellable?: boolean, icon?: string): JQuery } } }
interface LaterVrel { platforms: LaterPlatforms }
interface LaterPlatforms { mobile: { helpers: { refresh(): void } } }
interface LaterPlatforms { groupapp: { helpers: { isGroupApp(): boolean } } }
interface LaterVrel { play: { methods: { headers: { _all: { getLogo(): string } }; bars: { profile: { click_profile(onClose?: () => void): void } } }; temp: { header_instance: { setState(minimised: boolean): void } } } }
interface LaterVrel { plugins: LaterPlugins }
interface LaterPlugins { popover: { tip(element: JQuery, side: string, content?: unknown, settings?: object, minWidth?: number): JQuery; show(element: JQuery): void } }
interface LaterPlugins { swipe: { verticalDraggableToBottom(element: JQuery, scroller: JQuery, onClose: () => void, unused?: unknown, fromTop?: boolean, noFollow?: boolean): void; horizontalDraggableEdgeToRight(element: JQuery, onMove: (distance: number) => void, onClose: () => void): void } }
interface LaterVrel { firebase: { auth: LaterAuth } }
interface LaterAuth { loggedInCallbacks: Record<string, () => void> }
interface LaterVrel { helpers: { getText(text: Record<string, string> | string): string } }
interface LaterVrel { active: { hotel(): string | number } }
interface LaterVrel { tokenizer: { createRandomId(): string } }
interface LaterAuth { user: { uid: string; email: string } | null; isRealUser(): boolean }
interface LaterAuth { getToken(callback: (token: string) => void, errorCallback?: (failure: unknown) => void): void }
// Deletes the server token that was refused and exchanges a new one; fails for a temporary user of the platform, whose token can't be had again and stays.
interface LaterAuth { renewToken(callback: (token: string) => void, errorCallback: (failure: unknown) => void): void }
interface LaterPlugins { swiper: { new: (attributes: Record<string, unknown>) => void; delete_all(): void; delete_all_from_here(): void; getActive(): any } }
