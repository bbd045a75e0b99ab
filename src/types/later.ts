// What the app calls already and a later part will bring, as that part describes it: page names as `declare var`,
// members of `vrel` as one-line additions to `LaterVrel`. Whoever builds a thing deletes its line here; the real type
// then comes from `globals.d.ts` or the library's namespace.

declare var $isDisturbing: boolean | undefined;

interface LaterVrel { app: LaterApp }
interface LaterApp { userTypeIsRunning(): void }
interface LaterApp { backend_user_types: { init(offline: boolean, polled: boolean): void; auth: { skipAuthentication(): void }; getContent(polled?: boolean, silent?: boolean, newCacheVersion?: string, callback?: () => void, noPopup?: boolean): void } }
interface LaterVrel { modal: { templates: LaterTemplates } }
interface LaterTemplates { alert(style: string, title: string, text: string, buttons: JQuery[], notCancellable?: boolean, icon?: string): JQuery }
interface LaterTemplates { unknown_error(): void }
interface LaterTemplates { imgZoom(source: string, caption?: string): void }
interface LaterVrel { platforms: LaterPlatforms }
interface LaterPlatforms { station: { permissions: Record<string, { link: string; icon: string }>; modules: Record<string, any> } }
interface LaterVrel { places?: { currentPlace?: object } }
interface LaterVrel { play: LaterPlay }
interface LaterPlay { methods: LaterMethods }
interface LaterMethods { bars: { profile: { click_profile(onClose?: () => void): void; resetPassword(): void; confirmEmail(): void } } }
interface LaterVrel { rules?: { isArticleBuyable(articleId: number | string): boolean } }
interface LaterVrel { plugins: LaterPlugins }
interface LaterPlugins { connectToMobileAppWithQrCode: { readQrCode(code: string): void } }
interface LaterPlugins { fileOpener2(title: string, link: string): void }
interface LaterPlugins { animatedBorder(element: JQuery, previous?: JQuery | null, remove?: boolean): JQuery | undefined }
interface LaterVrel { firebase: LaterFirebase }
interface LaterFirebase { auth: LaterAuth }
interface LaterAuth { loggedInCallbacks: Record<string, () => void>; isRealUser(): boolean; isLoggedIn(yes: () => void, no: () => void): void }
interface LaterAuth { logout(done?: () => void, failed?: () => void): void }
interface LaterAuth { getToken(callback: (token: string) => void, errorCallback?: (failure: unknown) => void): void }
// Deletes the server token that was refused and exchanges a new one. Fails for a temporary user of the platform: that token can't be had again, and stays.
interface LaterAuth { renewToken(callback: (token: string) => void, errorCallback: (failure: unknown) => void): void }
interface LaterVrel { tokenizer: { createRandomId(): string } }
interface LaterVrel { beta(): void }
interface LaterVrel { form: new (title: string, fields: Record<string, object>) => { container: JQuery; collect(callback: (values: Record<string, any>) => void): void } }
interface LaterVrel { user: { verifyPassword(confirmed: () => void): void } }
interface LaterVrel { ele: LaterElements }
interface LaterElements { iconText(icon: string, title: string): JQuery; box(icon: string, title?: string, text?: string, onClick?: () => void): JQuery }
interface LaterElements { alert(classes: string, content?: unknown, icon?: string | null): JQuery; progressBar(percent: number, classes?: string): string }
