/**
 * What the app calls already and a later part will bring, as that part describes it. Whoever builds a thing deletes its
 * line here and types the real one in `globals.d.ts` (page names) or in the library's namespace (members of `vrel`).
 */
declare global {
  var random: { string(length?: number): string };
  var kesto_get_editLang: () => string;
  var getLanguage: (code: string) => [name?: string, sameName?: string];
  var login: { isLoggedIn(): boolean };
  var sidebar: { set(_unused?: boolean): void };
}

export interface LaterVrel {
  /** The dictionaries: language code -> key -> text. */
  localizations: Record<string, Record<string, string>>;
  app: {
    isPublicViewActive(): boolean;
    isWhiteLabelActive(): boolean;
    backend_user_types: {
      getContent(
        polled?: boolean,
        silent?: boolean,
        newCacheVersion?: string,
        callback?: () => void,
        noPopup?: boolean,
      ): void;
    };
  };
  ele: {
    btn(classes: string, content: any, onClick?: (event: any) => void): JQuery;
    div(classes: string, content?: any, attributes?: Record<string, any>): JQuery;
    icon(classes: string): string;
    iconText(icon: string, title: string): JQuery;
  };
  icons: Record<string, string>;
  modal: {
    'new'(title: string, content: any, cancellable?: boolean): JQuery;
    close(modal: any): void;
    templates: {
      alert(
        style: string,
        title: string,
        text: string,
        buttons: JQuery[],
        notCancellable?: boolean,
        icon?: string,
      ): JQuery;
    };
  };
  platforms: { mobile: { helpers: { refresh(): void } } };
  plugins: { swiper: { delete_all(): void } };
  toast: {
    'new'(content: any, icon?: string | null, type?: string, position?: string, milliseconds?: number): JQuery;
    closeAll(): void;
  };
}
// What the app calls already and a later part will bring, as that part describes it: page names as `declare var`,
// members of `vrel` as one-line additions to `LaterVrel`. Whoever builds a thing deletes its line here; the real type
// then comes from `globals.d.ts` or the library's namespace.

declare var random: { string(length?: number): string };
declare var kesto_get_editLang: () => string;

interface LaterVrel { localizations: Record<string, Record<string, string>> }
interface LaterVrel { helpers: { getText(text: Record<string, string>): string } }
interface LaterVrel { plugins: LaterPlugins }
interface LaterPlugins { popover: { tip(element: JQuery, side: string, content?: unknown, settings?: object, minWidth?: number): JQuery; show(element: JQuery): void } }
interface LaterPlugins { swipe: { verticalDraggableToBottom(element: JQuery, scroller: JQuery, onClose: () => void, unused?: unknown, fromTop?: boolean, noFollow?: boolean): void; horizontalDraggableEdgeToRight(element: JQuery, onMove: (distance: number) => void, onClose: () => void): void } }
interface LaterVrel { play: { methods: { headers: { _all: { getLogo(): string } } } } }
