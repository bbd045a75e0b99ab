// What the app calls already and a later part will bring, as that part describes it: page names as `declare var`,
// members of `vrel` as one-line additions to `LaterVrel`. Whoever builds a thing deletes its line here; the real type
// then comes from `globals.d.ts` or the library's namespace.

declare var kesto_get_editLang: () => string;
declare var login: { isLoggedIn(): boolean; loggin_in?: boolean };
declare var time: { seconds: { toClock(seconds: number): string } };
declare var $isDisturbing: boolean | undefined;
declare var $KESTO_EXPORTED: Record<string, (done?: () => void) => void> | undefined;
declare var sidebar: { set(_unused?: boolean): void };

interface LaterVrel { localizations: Record<string, Record<string, string>> }
interface LaterVrel { errorHandler: { log(type: string, file: unknown, line: unknown, message: unknown, sendEmail?: boolean): void } }
interface LaterVrel { app: LaterApp }
interface LaterApp { isPublicViewActive(): boolean; isWhiteLabelActive(): boolean }
interface LaterApp { backend_user_types: { getContent(polled?: boolean, silent?: boolean, newCacheVersion?: string, callback?: () => void, noPopup?: boolean): void } }
interface LaterVrel { ele: { iconText(icon: string, title: string): JQuery } }
interface LaterVrel { modal: { templates: LaterDialogs } }
interface LaterDialogs { alert(style: string, title: string, text: string, buttons: JQuery[], notCancellable?: boolean, icon?: string): JQuery }
interface LaterDialogs { imgZoom(src: string, caption?: string): void }
interface LaterVrel { platforms: LaterPlatforms }
interface LaterPlatforms { mobile: LaterMobile }
interface LaterMobile { helpers: { refresh(): void } }
interface LaterMobile { modules: { content: { show(view?: object): void } } }
interface LaterPlatforms { groupapp: { helpers: { isGroupApp(): boolean } } }
interface LaterVrel { active: { hotel(): string | number } }
interface LaterVrel { play: { methods: { headers: { _all: { getLogo(): string } }; bars: { profile: { click_profile(onClose?: () => void): void } } }; temp: { header_instance: { setState(minimised: boolean): void } } } }
interface LaterVrel { firebase: { auth: { loggedInCallbacks: Record<string, () => void> } } }
interface LaterVrel { helpers: { getText(text: Record<string, string>): string; scale(selector: string): { scale: number; scaleString: string } } }
