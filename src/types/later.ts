// What the app calls already and a later part will bring, as that part describes it: page names as `declare var`,
// members of `vrel` as one-line additions to `LaterVrel`. Whoever builds a thing deletes its line here; the real type
// then comes from `globals.d.ts` or the library's namespace.

declare var $isDisturbing: boolean | undefined;
declare var pApi_fqdn: string | undefined;
declare var pApi_serverToken: string | undefined;

interface LaterVrel { app: LaterApp }
interface LaterApp { userTypeIsRunning(): void }
interface LaterApp { backend_user_types: { init(offline: boolean, polled: boolean): void; auth: { skipAuthentication(): void }; getContent(polled?: boolean, silent?: boolean, newCacheVersion?: string, callback?: () => void, noPopup?: boolean): void } }
interface LaterVrel { header: { active_header?: JQuery } }
interface LaterVrel { platforms: LaterPlatforms; public: { set_pApi_settings(settings: object, uid: string, final?: boolean): void } }
interface LaterPlatforms { mobile: { helpers: { refresh(): void }; modules: { app_view: LaterAppView; content: { show(view?: object): void } } }; groupapp: { helpers: { isGroupApp(): boolean } } }
interface LaterAppView { getActiveAppView(uid: string, partOfGroupApp?: boolean, callback?: (view: any) => void): void; load: { public_view(link: string): unknown } }
interface LaterPlatforms { station: { permissions: Record<string, { link: string; icon: string }>; modules: Record<string, any> } }
interface LaterVrel { places?: { currentPlace?: object } }
interface LaterVrel { play: LaterPlay }
interface LaterPlay { styles(): void; methods: LaterMethods }
interface LaterMethods { bars: { _all: { setActive(name: string): void }; profile: { click_profile(onClose?: () => void): void; resetPassword(): void; confirmEmail(): void } } }
interface LaterVrel { plugins: LaterPlugins }
interface LaterPlugins { imgCache(callback: () => void): void }
interface LaterPlugins { fileOpener2(title: string, link: string): void }
interface LaterVrel { firebase: { auth: LaterAuth } }
interface LaterAuth { authenticate(provider: string, args: object, successCallback?: (() => void) | null, errorCallback?: ((failure?: unknown) => void) | null, no_verify_email?: boolean, dontCreateAccount?: boolean, createUserOnly?: boolean): void }
interface LaterAuth { getData(): void }
interface LaterVrel { rules?: { isArticleBuyable(articleId: number | string): boolean } }
interface LaterVrel { beta(): void }
interface LaterVrel { form: new (title: string, fields: Record<string, object>) => { container: JQuery; collect(callback: (values: Record<string, any>) => void): void } }
interface LaterVrel { user: { verifyPassword(confirmed: () => void): void } }
interface LaterPlugins { animatedBorder(element: JQuery, previous?: JQuery | null, remove?: boolean): JQuery | undefined }
