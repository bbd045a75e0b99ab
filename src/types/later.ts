// What the app calls already and a later part will bring, as that part describes it: page names as `declare var`,
// members of `vrel` as one-line additions to `LaterVrel`. Whoever builds a thing deletes its line here; the real type
// then comes from `globals.d.ts` or the library's namespace.

declare var login: { isLoggedIn(): boolean; loggin_in?: boolean };
declare var time: { seconds: { toClock(seconds: number): string } };
declare var container: JQuery;
declare var $isDisturbing: boolean | undefined;
declare var $KESTO_EXPORTED: Record<string, (done?: () => void) => void> | undefined;
declare var sidebar: { set(_unused?: boolean): void };

interface LaterVrel { errorHandler: { log(type: string, file: unknown, line: unknown, message: unknown, sendEmail?: boolean): void } }
interface LaterVrel { app: LaterApp }
interface LaterApp { isPublicViewActive(): boolean; isWhiteLabelActive(): boolean }
interface LaterApp { backend_user_types: { getContent(polled?: boolean, silent?: boolean, newCacheVersion?: string, callback?: () => void, noPopup?: boolean): void } }
interface LaterVrel { ele: { iconText(icon: string, title: string): JQuery } }
interface LaterVrel { modal: { templates: { alert(style: string, title: string, text: string, buttons: JQuery[], notCancellable?: boolean, icon?: string): JQuery } } }
interface LaterVrel { platforms: { mobile: { helpers: { refresh(): void } }; station: { permissions: Record<string, { link: string; icon: string }> } } }
interface LaterVrel { play: { styles(): void; methods: LaterMethods } }
interface LaterMethods { _all: { requiresAuth(rules: string, strict?: boolean): boolean }; headers: { _all: { getLogo(): string } } }
interface LaterMethods { bars: { _all: { setActive(name: string): void }; profile: { click_profile(onClose?: () => void): void } } }
interface LaterVrel { plugins: LaterPlugins }
interface LaterPlugins { popover: { tip(element: JQuery, side: string, content?: unknown, settings?: object, minWidth?: number): JQuery; show(element: JQuery): void } }
interface LaterPlugins { swipe: { verticalDraggableToBottom(element: JQuery, scroller: JQuery, onClose: () => void, unused?: unknown, fromTop?: boolean, noFollow?: boolean): void; horizontalDraggableEdgeToRight(element: JQuery, onMove: (distance: number) => void, onClose: () => void): void } }
interface LaterPlugins { swiper: { new: (attributes: Record<string, unknown>) => void; delete_all(): void; delete_all_from_here(): void; getActive(): any } }
interface LaterVrel { firebase: LaterFirebase }
interface LaterFirebase { auth: { loggedInCallbacks: Record<string, () => void>; user?: { uid: string; email: string }; isRealUser(): boolean } }
interface LaterFirebase { database: new () => { expose(): { update(path: string, data: object, done?: () => void): void } } }
interface LaterVrel { helpers: { getText(text: any, asLabel?: unknown): any; category: { getAllParentCategoriesOfCategory(id: any, includeSelf?: unknown): any[] } } }
